#include <gtest/gtest.h>

#include "engine/motion/Effect.h"
#include "support/Stage.h"
#include "widgets/AnimationController.h"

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

TEST(AnimationController, showsItsEffectsAndLastsAsLongAsTheLatest) {
  Stage stage;
  Effects effects("assets/effects", &stage.art);
  stage.engine.effects = &effects;
  Node& test = stage.make(
      "<group name='one' class='AnimationController'><effect effect='explosion'/></group>"
      "<group name='two' class='AnimationController'><effect effect='explosion' delay='2'/>"
      "<effect effect='explosion'/></group><group name='none' class='AnimationController'/>");
  auto controller = [&](const char* name) -> auto& { return *test.child(name)->get<AnimationController>(); };
  AnimationController& one = controller("one");
  EXPECT_GT(one.GetMaxLength(), 0);
  EXPECT_FLOAT_EQ(controller("two").GetMaxLength(), one.GetMaxLength() + 2);
  EXPECT_EQ(controller("none").GetMaxLength(), -1);

  const auto& effect = *one.node().below<EffectView>();
  one.SetVisible(false);
  one.Play();
  EXPECT_FALSE(effect.running());
  one.SetVisible(true);
  EXPECT_TRUE(effect.running());
}
