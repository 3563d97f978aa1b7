#include <gtest/gtest.h>
#include <unistd.h>

#include <nlohmann/json.hpp>

#include "start/Game.h"

namespace {

// The scene that the game has come to after so many seconds.
std::string sceneAfter(const char* seconds, const std::string& folder) {
  std::vector<std::string> words{"vorn",   "--headless", "--fast",    "--language", "en",
                                 "--data", folder,       "--seconds", seconds};
  std::vector<char*> pointers;
  for (std::string& word : words) pointers.push_back(word.data());
  Options options = Options::read(static_cast<int>(pointers.size()), pointers.data());
  options.shell.cache.clear();
  Game game(options);
  game.run();
  return nlohmann::json::parse(game.report())["scene"];
}

// From the first start on, with a server of its own: an account is made, and the next start finds it.
TEST(Game, tellsItsStoryOnceToEachPlayer) {
  std::string folder = testing::TempDir() + "vorn-game-" + std::to_string(getpid());
  EXPECT_EQ(sceneAfter("10", folder), "Prologue");
  EXPECT_EQ(sceneAfter("10", folder), "Main");
  std::filesystem::remove_all(folder);
}

}  // namespace
