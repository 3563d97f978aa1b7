// A game for one test: an engine whose time the test sets, the test's own templates, an empty folder for the
// player, and the managers that the test adds. Its destructor removes everything.
//
//   SmallGame game("<template name='Coin'/>");
//   game.add<ObjectPool>();
//   game.frames(2);
#pragma once

#include <string>

#include "app/Application.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "support/TestFolder.h"

struct SmallGame {
  explicit SmallGame(const std::string& xml = {}, Settings settings = {}) {
    engine.templates = &templates;
    templates.read("<templates>" + xml + "</templates>", "test");
    if (settings.data.empty()) settings.data = data;
    if (settings.language.empty()) settings.language = "en";
    settings.tables = data / "tables";
    addManager<Application>(engine, "Application", settings, clock, [this] { left = true; });
  }

  template <class T, class... Args>
  T& add(Args&&... args) {
    return addManager<T>(engine, "Manager", std::forward<Args>(args)...);
  }
  void frames(int count = 1) {
    for (int i = 0; i < count; ++i) {
      clock.step(1.0 / 30);
      engine.update(1.0 / 30);
      engine.finish(nullptr);
    }
  }

  const TestFolder data{"vorn-test"};
  SteppedClock clock;
  Templates templates;
  bool left = false;  // the game has asked to end
  Engine engine;
};
