// The path of a folder for one test's files, which no other process uses. The test has to create the folder;
// it is deleted at the end.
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
  // Returns a folder in memory if possible, because a game that runs fast saves all the time.
  static path quickest() {
    constexpr const char* memory = "/dev/shm";
    return access(memory, W_OK) == 0 ? memory : testing::TempDir();
  }
};
