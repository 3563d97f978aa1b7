// Reserves a folder for one program, until the lock is destroyed or the program has ended.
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

  // Makes the folder if needed, for its owner alone. Throws std::runtime_error if nothing can be written
  // there.
  explicit FolderLock(const std::filesystem::path& folder);
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;

 private:
  int folder_;
};
