#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/View.h"
#include "engine/art/Art.h"
#include "engine/input/Fingers.h"
#include "engine/motion/EffectView.h"
#include "engine/motion/Figure.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"

namespace {

// A scene that shows the template "Screen".
struct Scene {
  explicit Scene(const std::string& templates) {
    engine.art = &art;
    engine.rigs = &rigs;
    engine.effects = &effects;
    read.read("<templates>" + templates + "</templates>", "test.xml");
    root = read.make("Screen", engine.scene());
    frames(2);
  }
  void frames(int count) {
    for (int i = 0; i < count; ++i) {
      engine.update(1.0 / 30);
      engine.finish(nullptr);
    }
  }
  Node& at(std::string_view path) { return *root->child(path); }
  void drag(const Node& from, Vec2 by) {
    Vec2 start = from.onCanvas()(from.box().center());
    engine.input.press(start);
    for (int step = 1; step <= 5; ++step) {
      engine.input.move(start + by * (static_cast<float>(step) / 5));
      frames(1);
    }
    frames(3);  // the finger stops before it lifts
    engine.input.release(start + by);
  }

  Art art{"assets/art", {}, nullptr, 1};
  Rigs rigs{"assets/rigs", &art};
  Effects effects{"assets/effects", &art};
  Engine engine;
  Templates read;
  Node* root = nullptr;
};

TEST(Templates, growToTheSizeThatTheyAreUsedIn) {
  Scene scene(R"(
    <template name="Frame" size="300,100">
      <group name="wide" anchor="wide" size="280,60"/>
      <group name="corner" at="140,40" anchor="top right" size="20,20"/>
      <group name="all" anchor="fill"/>
      <group name="Content" anchor="fill" size="260,80"/>
    </template>
    <template name="Named" is="Frame" size="400,200"><group name="own" at="180,80" anchor="top right"/></template>
    <template name="Screen" size="1080,1920" anchor="fill">
      <Frame name="a" size="500,300"><group name="inner" at="0,130" anchor="top" size="10,10"/></Frame>
      <Named name="b" size="600,200"/>
      <group name="edge" at="0,900" anchor="top" size="10,10"/>
    </template>)");
  EXPECT_EQ(scene.at("a/wide").size(), (Vec2{480, 60}));
  EXPECT_EQ(scene.at("a/corner").position, (Vec2{240, 140}));
  EXPECT_EQ(scene.at("a/all").size(), (Vec2{500, 300}));
  EXPECT_EQ(scene.at("a/Content").size(), (Vec2{460, 280}));
  EXPECT_EQ(scene.at("a/Content/inner").position, (Vec2{0, 130}));  // unchanged in the grown frame
  EXPECT_EQ(scene.at("b/Content/own").position, (Vec2{280, 80}));
  EXPECT_EQ(scene.at("b/wide").size(), (Vec2{580, 60}));

  scene.engine.setCanvasSize({2000, 1920});
  EXPECT_EQ(scene.root->size(), (Vec2{2000, 1920}));
  scene.engine.setCanvasSize({1080, 2400});
  EXPECT_EQ(scene.at("edge").position, (Vec2{0, 1140}));
  // A screen that is created after the canvas has changed its size fills it, too.
  Node* later = scene.read.make("Screen", scene.engine.scene());
  EXPECT_EQ(later->child("edge")->position, (Vec2{0, 1140}));
}

TEST(ScrollView, staysAtItsTopWhileRowsComeAndTakesDragsOfWhatLiesInIt) {
  Scene scene(R"(<template name="Screen"><scroll name="scroll" size="400,300">
    <image name="Bar" size="10,100"/>
    <column name="rows" size="400,0"><button name="row" size="400,100"><bar name="bar" size="300,40"/></button></column>
    </scroll></template>)");
  auto& scroll = *scene.at("scroll").get<ScrollView>();
  Node& rows = scene.at("scroll/rows");
  int taps = 0;
  auto* button = rows.children()[0]->get<Button>();
  button->clicked = [&] { ++taps; };
  EXPECT_FALSE(scene.at("scroll/Bar").active());
  for (int i = 0; i < 9; ++i) rows.children()[0]->clone();
  scene.frames(2);
  EXPECT_FLOAT_EQ(rows.children()[0]->canvasPosition().y, 100);  // the first row is still at the top
  EXPECT_TRUE(scene.at("scroll/Bar").active());
  EXPECT_EQ(scroll.position(), 1);

  // A progress bar inside a button belongs to the button, for taps and for drags.
  Node& bar = *rows.children()[0]->child("bar");
  scene.engine.input.tap(bar);
  EXPECT_EQ(taps, 1);
  scene.drag(bar, {0, 70});
  EXPECT_EQ(taps, 1);
  EXPECT_NEAR(rows.children()[0]->canvasPosition().y, 156, 1);  // scrolls once the finger has clearly moved
  scene.frames(30);
  EXPECT_NEAR(rows.children()[0]->canvasPosition().y, 156, 1);  // a finger that stops gives no momentum

  scroll.show(*rows.children()[9]);
  EXPECT_EQ(scroll.position(), 0);
}

// The exits of two windows are at the same place, so they can be tapped one right after the other.
TEST(Button, ignoresTheSecondTapOfADoubleTapOnTheButtonThatItHasReplaced) {
  Scene scene(
      R"(<template name="Screen"><button name="hire" size="90,90"/><button name="train" size="90,90" active="no"/>
    <group name="window" size="90,90" active="no"><button name="train" size="90,90"/></group></template>)");
  Node &hire = scene.at("hire"), &train = scene.at("train"), &window = scene.at("window");
  std::string done;
  hire.get<Button>()->clicked = [&] { done += "hired ", hire.setActive(false), train.setActive(true); };
  train.get<Button>()->clicked = [&] { done += "trained ", train.setActive(false), window.setActive(true); };
  window.child("train")->get<Button>()->clicked = [&] { done += "again"; };
  for (int tap = 0; tap < 2; ++tap) scene.engine.input.tap(hire);
  EXPECT_EQ(done, "hired ");
  scene.frames(20);
  for (int tap = 0; tap < 2; ++tap) scene.engine.input.tap(hire);
  EXPECT_EQ(done, "hired trained again");
}

TEST(Button, canRefuseTheSecondTapOfADoubleTap) {
  Scene scene(R"(<template name="Screen"><button name="refuse" size="200,90" doubleTap="no"/></template>)");
  int refused = 0;
  scene.at("refuse").get<Button>()->clicked = [&] { ++refused; };
  for (const float x : {-70.f, 70.f, 0.f}) {
    scene.engine.input.press({x, 0});
    scene.engine.input.release({x, 0});
  }
  EXPECT_EQ(refused, 1);
  scene.frames(20);
  scene.engine.input.tap(scene.at("refuse"));
  EXPECT_EQ(refused, 2);
}

TEST(Button, takesATapAfterAMissAndLeavesSwipesToTheList) {
  Scene scene(R"(<template name="Screen"><scroll name="list" size="400,300"><group size="400,600">
    <button name="buy" at="0,200" size="90,90" doubleTap="own"/></group></scroll></template>)");
  Node& list = scene.at("list");
  Node& buy = *list.find("buy");
  int bought = 0;
  buy.get<Button>()->clicked = [&] {
    ++bought;
    buy.setActive(false);
  };
  scene.engine.input.press({50, 50});  // beside the button
  scene.engine.input.release({50, 50});
  scene.engine.input.tap(buy);
  EXPECT_EQ(bought, 1);
  scene.drag(list, {0, 100});  // at once, where the button was
  EXPECT_LT(list.get<ScrollView>()->position(), 1);
}

TEST(Button, isNotTappedByASwipeDuringWhichAWindowOpens) {
  Scene scene(R"(<template name="Screen"><scroll name="list" size="400,300"><group size="400,600">
    <button name="buy" at="0,150" size="90,90"/></group></scroll>
    <image name="window" size="400,300" active="no"/></template>)");
  Node& list = scene.at("list");
  int bought = 0;
  list.find("buy")->get<Button>()->clicked = [&] { ++bought; };
  scene.engine.input.press({0, -20});
  scene.at("window").setActive(true);
  scene.engine.input.move({0, 20});
  scene.engine.input.release({0, 20});
  EXPECT_EQ(bought, 0);
  EXPECT_LT(list.get<ScrollView>()->position(), 1);
}

TEST(Toggle, ofAGroupOneIsOnAndSilenceIsForAll) {
  Scene scene(R"(<template name="Screen"><choice name="group">
    <toggle name="a" size="10,10" on="yes"/><toggle name="b" at="20,0" size="10,10"/></choice></template>)");
  std::string heard;
  auto& a = *scene.at("group/a").get<Toggle>();
  auto& b = *scene.at("group/b").get<Toggle>();
  a.changed = [&](bool on) { heard += on ? "+a" : "-a"; };
  b.changed = [&](bool on) { heard += on ? "+b" : "-b"; };
  scene.engine.input.tap(b.node());
  scene.engine.input.tap(b.node());
  EXPECT_EQ(heard, "-a+b");
  a.setOnSilently(true);
  EXPECT_FALSE(b.isOn());
  EXPECT_EQ(heard, "-a+b");
}

struct Drawn : View {
  int redraws = 0;
  void redraw() override { ++redraws; }
};
COMPONENT(Drawn)

TEST(View, isDrawnAnewEachTimeItAppears) {
  Scene scene(R"(<template name="Screen"><group name="view" class="Drawn"/></template>)");
  Node& node = scene.at("view");
  auto& view = *node.get<Drawn>();
  EXPECT_EQ(view.redraws, 1);
  node.setActive(false);
  view.dirty();
  scene.frames(2);
  EXPECT_EQ(view.redraws, 1);
  node.setActive(true);
  scene.frames(2);
  EXPECT_EQ(view.redraws, 2);
  node.setActive(false);
  node.setActive(true);
  scene.frames(1);
  EXPECT_EQ(view.redraws, 3);
}

TEST(Row, canShareItsWidth) {
  Scene scene(R"(<template name="Screen"><row name="row" size="310,50" gap="5" share="yes">
    <group size="1,50"/><group size="1,50"/><group size="1,50"/></row></template>)");
  Node& row = scene.at("row");
  EXPECT_EQ(row.children()[1]->size().x, 100);
  row.children()[0]->setActive(false);
  scene.frames(1);
  EXPECT_EQ(row.children()[1]->size().x, 152.5f);
  EXPECT_EQ(row.children()[1]->position.x, -78.75f);
}

TEST(Figure, carriesNodesOnItsBonesAndBeginsItsClipAnew) {
  Scene scene(
      R"(<template name="Screen" at="100,0"><figure name="hero" rig="hero" clip="attack1" loop="no" scale="2">
    <follower name="blade" bone="hand_r"/></figure>
    <figure name="walker" rig="hero" clip="walk"><follower name="hand" bone="hand_r"/></figure></template>)");
  auto& figure = *scene.at("hero").get<Figure>();
  Node &blade = scene.at("hero/blade"), &hand = scene.at("walker/hand");
  auto isOnBone = [&] {
    auto bone = figure.bone("hand_r");
    return bone && (blade.canvasPosition() - Vec2{bone->x, bone->y}).length() < 0.01f;
  };
  EXPECT_TRUE(isOnBone());
  Vec2 before = blade.canvasPosition();
  scene.frames(4);
  EXPECT_TRUE(isOnBone());
  EXPECT_NE(blade.canvasPosition(), before);

  scene.frames(60);
  Vec2 end = blade.canvasPosition(), swing = hand.canvasPosition();
  scene.frames(4);
  EXPECT_EQ(blade.canvasPosition(), end);
  EXPECT_NE(hand.canvasPosition(), swing) << "it repeats its clip";
  scene.at("hero").setActive(false);
  scene.at("hero").setActive(true);
  scene.frames(4);
  EXPECT_NE(blade.canvasPosition(), end);
}

TEST(EffectView, playsEachTimeItIsShown) {
  Scene scene(R"(<template name="Screen"><effect name="hit" effect="hit" delay=".2"/></template>)");
  auto& effect = *scene.at("hit").get<EffectView>();
  EXPECT_TRUE(effect.running());
  scene.frames(static_cast<int>(effect.seconds() * 30) + 10);
  EXPECT_FALSE(effect.running());
  scene.at("hit").setActive(false);
  scene.at("hit").setActive(true);
  EXPECT_TRUE(effect.running());
}

}  // namespace

TEST(Fingers, oneDragsAndExactlyTwoPinch) {
  struct Pad : DragArea {
    void dragged(Vec2 by, Vec2) override { way += by.x; }
    void pinched(float by, Vec2) override { wider += by; }
    float way = 0, wider = 0;
  };
  Scene scene("<template name='Screen' size='1080,1920'/>");
  Pad& pad = scene.root->add<Pad>();
  Fingers fingers(scene.engine.input);
  fingers.down(7, {0, 0});
  fingers.move(7, {-50, 0});
  fingers.down(8, {100, 0});
  fingers.move(8, {200, 0});
  fingers.move(7, {-70, 0});
  fingers.down(9, {0, 300});
  fingers.move(8, {400, 0});
  fingers.up(9, {0, 300});
  fingers.up(8, {400, 0});
  fingers.move(7, {-80, 0});
  fingers.down(8, {100, 0});
  fingers.up(7, {-80, 0});
  fingers.move(8, {300, 0});
  EXPECT_EQ(pad.way, -60);
  EXPECT_EQ(pad.wider, 120);
  EXPECT_FALSE(scene.engine.input.isPressed());
}

TEST(Templates, nameTheLineThatAsksForWhatIsMissing) {
  std::string lines;
  LogCapture capture([&](LogLevel, std::string_view line) { lines.append(line) += '\n'; });
  Scene scene(R"(<template name='Screen'>
      <image sprite='UI_Common/nothing'/>
      <figure rig='nobody' clip='idle'/>
      <effect effect='none'/></template>)");
  for (const char* line :
       {"test.xml:2: there is no picture", "test.xml:3: there is no rig", "test.xml:4: there is no effect"})
    EXPECT_NE(lines.find(line), lines.npos) << lines;
}
