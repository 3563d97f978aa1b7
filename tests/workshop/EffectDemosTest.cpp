#include <gtest/gtest.h>

#include "engine/motion/Effect.h"
#include "support/Stage.h"

TEST(EffectDemos, showTheirTemplatesInTurnAndLeaveNothingBehind) {
  Stage stage;
  Effects effects("assets/effects", &stage.art);
  stage.engine.effects = &effects;
  Node& test = stage.make("<group class='ClickController' size='1000,1000' effects='Demo/Hit Demo/Coins'/>");
  Node& field = *test.children().front();
  for (float x : {-100.f, 100.f, 700.f, 200.f}) {
    stage.engine.input.press({x, 0});
    stage.engine.input.release({x, 0});
  }
  std::string shown;
  for (Node* copy : field.children())
    shown += fmt::format("{} {} {}, ", copy->name, copy->position.x, copy->scale.x);
  EXPECT_EQ(shown, "Demo/Hit -100 -1, Demo/Coins 100 1, Demo/Hit 200 1, ");
  stage.frames(150);
  EXPECT_TRUE(field.children().empty());
  test.destroy();
}
