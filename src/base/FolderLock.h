// Reserves a folder for one program, until the lock is destroyed or the program has ended.
//
//   FolderLock lock(folder);  // throws FolderLock::Taken if another program has reserved it
#pragma once

#include <filesystem>
#include <stdexcept>

class FolderLock {
 public:
  struct Taken : std::runtime_error {
    using runtime_error::runtime_error;
  };

  // Creates the folder if needed, and closes it to other users of the computer. Throws std::runtime_error if
  // nothing can be written there.
  explicit FolderLock(const std::filesystem::path& folder);
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;

 private:
  int folder_;
};
