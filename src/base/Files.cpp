#include "base/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <fstream>

namespace fs = std::filesystem;

std::optional<std::string> readFile(const fs::path& path, std::size_t limit) {
  // Takes the size from the open file, not by its name: another file may get this name at any time.
  std::error_code error;
  if (!fs::is_regular_file(path, error)) return std::nullopt;
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  std::streamoff size = file.tellg();
  if (size < 0 || static_cast<std::size_t>(size) > limit) return std::nullopt;
  std::string content(static_cast<std::size_t>(size), '\0');
  if (!file.seekg(0).read(content.data(), size)) return std::nullopt;
  return content;
}

namespace {
// Opens, locks and empties the file. Returns a negative number if that fails. Tries again if the previous
// writer has renamed or deleted the file meanwhile.
int openAlone(const fs::path& path) {
  for (;;) {
    int file = open(path.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0600);
    if (file < 0) return file;
    while (flock(file, LOCK_EX) != 0 && errno == EINTR) {
    }
    struct stat opened {
    }, named{};
    bool same = fstat(file, &opened) == 0 && stat(path.c_str(), &named) == 0 && opened.st_ino == named.st_ino;
    if (same && ftruncate(file, 0) == 0) return file;
    close(file);
    if (same) return -1;
  }
}
}  // namespace

bool writeFile(const fs::path& path, std::string_view content) {
  fs::path beside = path;
  beside += ".new";
  int file = openAlone(beside);
  if (file < 0) return false;
  bool good = true;
  while (good && !content.empty()) {
    ssize_t written = write(file, content.data(), content.size());
    if (written > 0)
      content.remove_prefix(static_cast<std::size_t>(written));
    else
      good = written < 0 && errno == EINTR;
  }
  good = good && fsync(file) == 0 && rename(beside.c_str(), path.c_str()) == 0;
  if (!good) unlink(beside.c_str());
  close(file);
  return good;
}

bool makePrivateFolder(const fs::path& path) {
  std::error_code error;
  fs::create_directories(path, error);
  return chmod(path.c_str(), 0700) == 0;
}

fs::path builtFolder(std::string_view name) {
  fs::path place = fs::read_symlink("/proc/self/exe").parent_path();
  while (!fs::is_directory(place / name) && place.has_relative_path()) place = place.parent_path();
  return place / name;
}
