// Tests the templates of all figures, grounds and effects that the battle takes from its pools.
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/art/Art.h"
#include "engine/motion/Effect.h"
#include "engine/motion/Figure.h"

TEST(Field, everyTemplateNamesWhatThereIs) {
  std::vector<std::string> log;
  LogCapture capture([&](LogLevel, std::string_view line) { log.emplace_back(line); });
  Art art("assets/art", {}, nullptr, 1);
  Rigs rigs("assets/rigs", &art);
  Effects effects("assets/effects", &art);
  Engine engine;
  engine.art = &art, engine.rigs = &rigs, engine.effects = &effects;
  Templates templates;
  templates.load("assets/templates/world");

  for (const std::string& name : templates.names()) {
    if (name.find('/') == name.npos) continue;  // a part of other templates
    Node& node = *templates.make(name, engine.scene());
    auto look = templates.find(name);
    if (std::string_view skin = look->attribute("skin"); !skin.empty()) {
      EXPECT_TRUE(node.get<Figure>()->skeleton().hasSkin(skin)) << name << ": " << skin;
    }
    node.destroy();
    engine.update(0.03);
    engine.finish(nullptr);
  }
  EXPECT_EQ(log, std::vector<std::string>());
}
