#include "base/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <fstream>

namespace fs = std::filesystem;

std::optional<std::string> readFile(const fs::path& path, std::size_t limit) {
  std::error_code error;
  auto size = fs::file_size(path, error);
  if (error || size > limit) return std::nullopt;
  std::ifstream file(path, std::ios::binary);
  std::string content(size, '\0');
  if (!file.read(content.data(), static_cast<std::streamsize>(size))) return std::nullopt;
  return content;
}

bool writeFile(const fs::path& path, std::string_view content) {
  fs::path beside = path;
  beside += ".new";
  int file = open(beside.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  if (file < 0) return false;
  bool good = true;
  while (good && !content.empty()) {
    ssize_t written = write(file, content.data(), content.size());
    if (written > 0)
      content.remove_prefix(static_cast<std::size_t>(written));
    else
      good = written < 0 && errno == EINTR;
  }
  good = fsync(file) == 0 && good;
  good = close(file) == 0 && good;
  if (good && rename(beside.c_str(), path.c_str()) == 0) return true;
  unlink(beside.c_str());
  return false;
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
