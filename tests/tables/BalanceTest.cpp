#include <fmt/format.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "base/Files.h"
#include "support/TestFolder.h"

// Runs the program that makes the tables from the sheets. It must end with an error, so that the build stops.
TEST(Balance, namesTheLineWithTheMistake) {
  const TestFolder folder{"vorn-balance"};
  std::filesystem::create_directories(folder);
  const std::filesystem::path program = builtFolder("tables").parent_path() / "balance";
  const std::filesystem::path sheet = folder / "sheet.txt", errors = folder / "errors";
  auto complaint = [&] {
    const std::string command = fmt::format("'{}' '{}' '{}' 2> '{}'", program.string(), folder.string(),
                                            sheet.string(), errors.string());
    const bool isMade = std::system(command.c_str()) == 0;
    return isMade ? "" : readFile(errors).value();
  };
  EXPECT_EQ(complaint(), sheet.string() + " can't be read\n");

  const std::pair<const char*, const char*> cells[] = {
      {"{max(1, 2)}", ""},
      {"\"two words\"", ""},
      {"{a}", "sheet.txt:6: \"a\" needs itself\n"},
      {"{endless(1)}", "sheet.txt:6: \"endless(x)\" needs itself\n"},
      {"\"abc", "sheet.txt:6: \"abc has no closing \"\n"},
      {"{'abc}", "sheet.txt:6: misses ' before \n"},
      {"{max(1, 2, 3)}", "sheet.txt:6: max has the wrong number of values\n"},
  };
  for (const auto& [cell, expected] : cells) {
    writeFile(
        sheet,
        fmt::format("let a = b\nlet b = a\nlet endless(x) = endless(x)\ntable t\ncolumns x\n{}\n", cell));
    EXPECT_EQ(complaint(), expected) << cell;
  }
}
