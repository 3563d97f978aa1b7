#include <gtest/gtest.h>

#include "base/Log.h"
#include "support/SmallGame.h"

// Every template can be created: its attributes exist, and its component finds all its parts. Shared
// templates aren't tested alone, because they get some parts from the template that uses them.
TEST(Templates, allBindTheirParts) {
  std::vector<std::string> faults;
  LogCapture capture([&](LogLevel level, std::string_view line) {
    if (level == LogLevel::Error) faults.emplace_back(line);
  });
  SmallGame game;
  game.templates.load("assets/templates");
  for (const std::string& name : game.templates.names()) {
    auto blueprint = game.templates.find(name);
    const bool isShared = blueprint->place.starts_with("kit/") || blueprint->attribute("class") == "TabStrip";
    if (!isShared) build(game.engine.scene(), blueprint, true);
    game.engine.scene().clear();
    game.engine.finish(nullptr);
  }
  EXPECT_EQ(faults, std::vector<std::string>());
}
