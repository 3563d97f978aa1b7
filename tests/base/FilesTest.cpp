#include <fcntl.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <thread>

#include "base/Files.h"
#include "base/Log.h"

TEST(Files, areWholeWhileSeveralWriteThem) {
  std::filesystem::path file = testing::TempDir() + "vorn-file-" + std::to_string(getpid());
  {
    std::vector<std::jthread> writers;
    for (std::size_t writer = 1; writer <= 4; ++writer)
      writers.emplace_back([&file, writer] {
        for (int i = 0; i < 20; ++i) {
          EXPECT_TRUE(writeFile(file, std::string(writer * 10000, static_cast<char>(writer))));
          std::string read = readFile(file).value_or("");
          ASSERT_FALSE(read.empty());
          EXPECT_TRUE(read == std::string(static_cast<std::size_t>(read[0]) * 10000, read[0]));
        }
      });
  }
  std::filesystem::remove(file);
}

TEST(Log, mayLieOnAFullDisk) {
  const int before = dup(STDERR_FILENO), full = open("/dev/full", O_WRONLY);
  dup2(full, STDERR_FILENO);
  EXPECT_NO_THROW(logWarning("this can't be written"));
  dup2(before, STDERR_FILENO);
  close(full);
  close(before);
}
