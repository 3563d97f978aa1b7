// Keeps a folder for one program at a time, until the lock or the program is gone.
//
//   FolderLock lock(folder);  // throws FolderLock::Taken while another one has it
#pragma once

#include <filesystem>
#include <stdexcept>

class FolderLock {
 public:
  struct Taken : std::runtime_error {
    using runtime_error::runtime_error;
  };

  // Makes the folder, for its owner alone. Throws std::runtime_error when nothing can be written there.
  explicit FolderLock(const std::filesystem::path& folder);
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;

 private:
  int folder_;
};
