// A folder for one test's files, which no other process uses. It is empty at first, and deleted at the end.
//
//   TestFolder folder{"vorn-sounds"};
//   std::filesystem::create_directories(folder / "music");
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <string>

struct TestFolder : std::filesystem::path {
  explicit TestFolder(const std::string& name) : path(quickest() / (name + "-" + std::to_string(getpid()))) {
    std::filesystem::remove_all(*this);
  }
  ~TestFolder() { std::filesystem::remove_all(*this); }

 private:
  // Prefers memory to the disk, because a game that plays fast saves all the time.
  static path quickest() {
    constexpr const char* memory = "/dev/shm";
    return access(memory, W_OK) == 0 ? memory : testing::TempDir();
  }
};
