#include "base/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <thread>

#include "base/Files.h"

FolderLock::FolderLock(const std::filesystem::path& folder) {
  if (!makePrivateFolder(folder) || access(folder.c_str(), W_OK) != 0)
    throw std::runtime_error("can't write into the folder " + folder.string());
  folder_ = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);

  // Waits up to a second for a program that is just ending. On file systems without locks the folder counts
  // as free.
  constexpr int tries = 20;
  for (int tried = 1; flock(folder_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK; ++tried) {
    if (tried == tries) {
      close(folder_);
      throw Taken("another program uses " + folder.string());
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(1000 / tries));
  }
}

FolderLock::~FolderLock() { close(folder_); }
