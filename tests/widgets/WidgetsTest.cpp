#include <gtest/gtest.h>

#include <algorithm>

#include "engine/motion/Effect.h"
#include "engine/motion/Figure.h"
#include "engine/text/Markup.h"
#include "support/PlayerFixture.h"
#include "support/Stage.h"
#include "widgets/Countdown.h"
#include "widgets/Counter.h"
#include "widgets/LockCover.h"
#include "widgets/MaterialCounter.h"
#include "widgets/PriceButton.h"
#include "widgets/RankingLine.h"
#include "widgets/RedDot.h"
#include "widgets/TabStrip.h"
#include "widgets/UIButton.h"
#include "widgets/UIDragZoom.h"
#include "widgets/UIOnlyOneEvent.h"

namespace {

std::string textOf(const Node& node) { return node.below<Label>()->text(); }

TEST(Kit, everyTemplateCanBeBuilt) {
  std::string complaints;
  LogCapture capture([&](LogLevel level, std::string_view line) {
    if (level != LogLevel::Info) complaints.append(line) += '\n';
  });
  Stage stage;
  Templates kit;
  kit.load("assets/templates/kit");
  for (const std::string& name : kit.names()) {
    if (name == "TabStrip") continue;  // needs its tabs from another template
    stage.templates.make(name, stage.engine.scene());
    stage.frames(1);
    stage.engine.scene().clear();
  }
  EXPECT_EQ(complaints, "");
}

TEST(UIButton, actsMoreAndMoreWhileItIsHeld) {
  struct Case {
    const char* what;
    bool booster;
    double frame, seconds;
    std::vector<int> counts;  // the counts that the action gets, without repeats
    int calls;
  };
  for (const Case& each : std::initializer_list<Case>{
           {"a tap", false, 1.0 / 60, 0.3, {1}, 1},
           {"the first repeat", false, 1.0 / 60, 0.51, {1}, 2},
           {"five steps at most", false, 1.0 / 60, 6, {1, 2, 3, 4, 5}, 112},
           {"faster", true, 1.0 / 60, 11.5, {1, 6, 11, 16, 21, 26, 31, 36, 41, 46, 51}, 222},
           {"slow frames", false, 0.1, 5, {1}, 47},
       }) {
    SCOPED_TRACE(each.what);
    Stage stage;
    Node& node = *stage.make("<HoldButton name='hold'/>").child("hold");
    std::vector<int> counts;
    int calls = 0;
    node.get<UIButton>()->SetAction(
        [&](int count) {
          ++calls;
          if (counts.empty() || counts.back() != count) counts.push_back(count);
        },
        each.booster);
    for (const char* hold : {"first hold", "second hold"}) {
      counts.clear(), calls = 0;
      stage.engine.input.press({});
      stage.frames(static_cast<int>(each.seconds / each.frame), each.frame);
      stage.engine.input.release({});
      stage.frames(60);
      EXPECT_EQ(counts, each.counts) << hold;
      EXPECT_NEAR(calls, each.calls, 1) << hold;
    }
  }
}

TEST(UIButton, goesOnWhenTheFingerLeavesAndWaitsWhileItCantBePressed) {
  Stage stage;
  Node& node = *stage.make("<HoldButton name='hold'/>").child("hold");
  auto& button = *node.get<UIButton>();
  int calls = 0, effects = 0;
  button.SetAction([&](int) { ++calls; });
  button.SetEffect([&] { ++effects; });
  button.setInteractable(false);
  stage.engine.input.press({});
  stage.frames(30);
  EXPECT_TRUE(button.isHeld());
  EXPECT_GT(node.squeeze, 1);
  EXPECT_EQ(calls + effects + stage.sounds, 0);

  button.setInteractable(true);
  stage.engine.input.move({0, 800});
  EXPECT_EQ(node.squeeze, 1);
  stage.frames(30);  // 20 actions, at most one effect each 0.1 s and one sound each 0.2 s
  EXPECT_NEAR(calls, 20, 1);
  EXPECT_LE(effects, 10);
  EXPECT_LE(stage.sounds, 5);
  EXPECT_GT(stage.sounds, 2);

  node.setActive(false);
  node.setActive(true);
  int before = calls;
  stage.frames(30);
  EXPECT_EQ(calls, before);
}

TEST(UIButton, endsItsHoldBelowAWindowButNotBelowAToast) {
  Stage stage;
  stage.templates.read(
      "<templates><template name='Window' is='image' class='StackPopup' size='1080,1920'/></templates>",
      "window.xml");
  Node& button = *stage.make("<HoldButton name='hold' size='1080,1920'/>").child("hold");
  int calls = 0;
  button.get<UIButton>()->SetAction([&](int) { ++calls; });
  ObjectPool::Instance->CreatePool("Notify", 1);
  Popup::ShowNotification("Sold", 10);
  const Node& toast = *PopupManager::Instance->canvas(PopupManager::CanvasType::Top).find("Text");
  stage.engine.input.press(toast.canvasPosition());
  stage.frames(30);
  EXPECT_GT(calls, 5);

  PopupManager::Instance->ShowPopup<StackPopup>("Window");
  const int before = calls;
  stage.frames(30);
  PopupManager::Instance->ClosePopup();
  stage.frames(30);
  EXPECT_EQ(calls, before) << "it doesn't go on when the window has closed";
}

TEST(UIButton, endsItsHoldWithoutATapWhenItsReleaseIsLost) {
  Stage stage;
  Node& node = stage.make("<HoldButton name='hold'/><GoldButton name='gold' at='0,400'/>");
  int calls = 0, taps = 0;
  node.child("hold")->get<UIButton>()->SetAction([&](int) { ++calls; });
  node.child("gold")->get<Button>()->clicked = [&] { ++taps; };
  Input& input = stage.engine.input;
  input.press({});
  stage.frames(30);
  input.release(input.point(), false);
  const int before = calls;
  stage.frames(30);
  EXPECT_EQ(calls, before);

  input.press({0, 400});
  input.release(input.point(), false);
  EXPECT_EQ(taps, 0);
  EXPECT_FALSE(input.isPressed());
}

TEST(UIButton, letsAListScrollWhileItIsHeld) {
  Stage stage;
  Node& test = stage.make(
      "<ScrollList name='list' size='1000,400'><column name='rows'>"
      "<HoldButton/><group size='10,900'/></column></ScrollList>");
  Node& button = *test.child("list/rows")->children()[0];
  int calls = 0;
  button.get<UIButton>()->SetAction([&](int) { ++calls; });
  Vec2 start = button.canvasPosition();
  stage.engine.input.press(start);
  for (float way = 20; way <= 100; way += 20) stage.engine.input.move(start + Vec2{0, way});
  EXPECT_NEAR(button.canvasPosition().y, start.y + 100, 21);
  stage.frames(30);
  stage.engine.input.release(start + Vec2{0, 100});
  EXPECT_GT(calls, 5);
}

TEST(LockCover, letsNoTouchThroughNotEvenToTheButtonThatItStandsIn) {
  Stage stage;
  Node& row =
      *stage
           .make("<button name='row' size='1000,170'><Button name='inner'/><LockCover name='lock'/></button>")
           .child("row");
  int taps = 0;
  row.get<Button>()->clicked = row.child("inner")->get<Button>()->clicked = [&] { ++taps; };
  auto& cover = *row.child("lock")->get<LockCover>();
  cover.lock("Later");
  EXPECT_EQ(row.child("lock")->size(), row.size());
  stage.engine.input.tap(*row.child("inner"));
  EXPECT_EQ(taps, 0);
  cover.open();
  stage.frames(30);  // a second tap at once would still be meant for the lock
  stage.engine.input.tap(*row.child("inner"));
  EXPECT_EQ(taps, 1);
}

TEST(UIOnlyOneEvent, leavesOneNodeForTouchesUntilItIsHidden) {
  Stage stage;
  Node& steps = *stage
                     .make(
                         "<group name='steps' class='UIOnlyOneEvent'><button name='a' size='50,50'/>"
                         "<group><button name='b' at='100,0' size='50,50'/></group></group>")
                     .child("steps");
  std::string taps;
  for (const char* name : {"a", "b"})
    steps.find(name)->get<Button>()->clicked = [&taps, name] { taps += name; };
  auto tapBoth = [&] {
    taps.clear();
    for (const char* name : {"a", "b"}) stage.engine.input.tap(*steps.find(name));
    return taps;
  };
  auto& filter = *steps.get<UIOnlyOneEvent>();
  filter.Init(nullptr);
  EXPECT_EQ(tapBoth(), "ab");
  filter.Init(steps.find("b"));
  EXPECT_EQ(tapBoth(), "b");
  steps.setActive(false);
  steps.setActive(true);
  EXPECT_EQ(tapBoth(), "ab");
}

TEST(TabStrip, showsTheFrameOfTheChosenTab) {
  Stage stage;
  Node& test = stage.make(
      R"(<TabStrip name="tabs" frames="frames"><Tab text="A"/><Tab text="B"/><Tab text="C"/></TabStrip>
    <group name="frames"><group/><group/><group/></group>)");
  auto& strip = *test.child("tabs")->get<TabStrip>();
  auto& frames = test.child("frames")->children();
  auto tap = [&](std::size_t tab) { stage.engine.input.tap(strip.tabs[tab].node()); };
  std::vector<int> chosen;
  strip.chosen = [&](int tab) { chosen.push_back(tab); };
  strip.mayChoose = [](int tab) { return tab != 2; };
  EXPECT_TRUE(frames[0]->active() && !frames[1]->active());
  EXPECT_FALSE(strip.tabs[0].node().child("Notify")->active()) << "a tab without flags has no red dot";
  tap(1);
  tap(1);
  tap(2);
  EXPECT_EQ(chosen, std::vector{1});
  EXPECT_TRUE(frames[1]->active() && !frames[0]->active());
  strip.choose(2);
  EXPECT_TRUE(frames[2]->active());
  EXPECT_EQ(chosen.size(), 1u);
}

using RedDots = PlayerFixture;

TEST_F(RedDots, areSeenWhileOneOfTheirFlagsIsUp) {
  begin();
  templates.read(
      "<templates><template name='Dots'>"
      "<image name='a' class='RedDot' flags='HERO_SP_REMAINED MAIL_REMAINED'/>"
      "<image name='b' class='RedDot' flags='MAIL_REMAINED..NEW_CHATTING'/>"
      "<image name='c' class='RedDot' flags='HERO_SP_REMAINED' unless='MAIL_REMAINED'/>"
      "</template></templates>",
      "test");
  Node& dots = *templates.make("Dots", engine.scene());
  auto seen = [&] {
    View::allDirty();
    frames();
    std::string names;
    for (const Node* dot : dots.children())
      if (dot->opacity > 0) names += dot->name;
    return names;
  };
  EXPECT_EQ(seen(), "");
  store().GetHeroStatus(CreatureType::KNIGHT)->StatPoint = 1;
  EXPECT_EQ(seen(), "ac");
  store().AddMail(std::make_shared<MailProperty>());
  EXPECT_EQ(seen(), "ab");
}

TEST(Numbers, areWrittenAsTheyChange) {
  Stage stage;
  Node& test =
      stage.make(R"(<CurrencyPill name="gold" class="Counter"/><CurrencyPill name="left" class="Countdown"/>
    <MaterialCounter name="stones"/><PriceButton name="price"/>)");
  double gold = 99'999'999, left = 3661.2;
  int ended = 0;
  test.child("gold")->get<Counter>()->value = [&] { return gold; };
  auto& countdown = *test.child("left")->get<Countdown>();
  countdown.left = [&] { return left; };
  countdown.over = [&] { ++ended; };
  auto& stones = *test.child("stones")->get<MaterialCounter>();
  stones.show(ItemType::DIAMOND, 0, 100);
  stones.have = [] { return 99; };
  stage.frames(1);
  EXPECT_EQ(textOf(*test.child("gold")), "99,999,999");
  EXPECT_EQ(textOf(*test.child("left")), "01:01:02");
  EXPECT_EQ(textOf(*test.child("stones")), "<color=#ff7a80>99</color> / 100");
  gold = 1e8, left = -5;
  stage.frames(3);
  EXPECT_EQ(textOf(*test.child("gold")), "100B");
  EXPECT_EQ(textOf(*test.child("left")), "00:00:00");
  EXPECT_EQ(ended, 1);

  auto& price = *test.child("price")->get<PriceButton>();
  price.setPrice({ItemType::DIAMOND, 0, 1350});
  EXPECT_EQ(price.value->text(), "1,350");
  EXPECT_NE(price.icon->sprite(), nullptr);
}

TEST(RankingLine, takesNamesAsTheyAreWritten) {
  Stage stage;
  Node& node = *stage.make("<RankingLine name='line'/>").child("line");
  auto& line = *node.get<RankingLine>();
  line.show({.rank = 2, .name = "<b>Kim</b>", .score = "5"});
  EXPECT_TRUE(node.child("Icon_Medal")->active());
  EXPECT_EQ(Markup(textOf(*node.child("Text_Name"))).text, "<b>Kim</b>");
  line.show({.rank = 4, .name = "Mira", .score = "3"});
  EXPECT_FALSE(node.child("Icon_Medal")->active());
  EXPECT_EQ(textOf(*node.child("Text_Rank")), "4");
}

TEST(UIDragZoom, staysWithinARadiusThatGrowsWithTheZoom) {
  Stage stage;
  Node& node =
      *stage.make("<group name='zoom' class='UIDragZoom' size='1000,1000'><group name='map'/></group>")
           .child("zoom");
  auto& zoom = *node.get<UIDragZoom>();
  Node& map = *node.child("map");
  zoom.dragged({600, 800}, {});
  EXPECT_EQ(map.position, (Vec2{300, 400}));
  zoom.pinched(-50, {});
  EXPECT_EQ(map.scale.x, 0.5f);
  EXPECT_FLOAT_EQ(map.position.length(), 31.25f);
  zoom.pinched(100, {});
  EXPECT_EQ(map.scale.x, 1.5f);
  for (int tap = 0; tap < 5; ++tap) zoom.ZoomIn(2.5f);
  EXPECT_EQ(map.scale.x, 2.5f);
  zoom.ZoomOut(-2.5f);
  EXPECT_EQ(map.scale.x, 2.25f);
  zoom.dragged({1e6f, 0}, {});
  for (int tap = 0; tap < 7; ++tap) zoom.ZoomOut(-2.5f);
  EXPECT_FLOAT_EQ(map.position.x, 31.25f) << "the map is left in a corner";
}

TEST(Motions, goWhereTheirTemplatesSay) {
  Stage stage;
  Node& test = stage.make(R"(<group name="there" class="UIPositionTween" from="0,0" to="100,0"/>
    <group name="large" class="UIScaleTween" to="2" children="keep"><group name="child"/></group>
    <text name="pop" class="UISizeScale" from="40" to="60" text="1"/>
    <group name="floats" class="UIFloatObj" way="10"/>)");
  stage.frames(14);  // half a second, with the frame in `make`
  EXPECT_NEAR(test.child("there")->position.x, 100, 4);
  EXPECT_NEAR(test.child("large")->scale.x, 2, 0.05);
  EXPECT_NEAR(test.child("large/child")->scale.x, 0.5, 0.02);
  stage.frames(14);
  EXPECT_NEAR(test.child("there")->position.x, 7, 1);

  Node& pop = *test.child("pop");
  EXPECT_FALSE(pop.active());
  pop.setActive(true);
  stage.frames(4, 0.02);
  EXPECT_NEAR(pop.get<Label>()->fontSize(), 60, 0.1);
  EXPECT_EQ(pop.opacity, 1);
  stage.frames(30, 0.02);
  EXPECT_FALSE(pop.active());

  Node& floats = *test.child("floats");
  for (int opened = 0; opened < 20; ++opened) {
    floats.setActive(false);
    floats.setActive(true);
    stage.frames(5);
  }
  EXPECT_LE(floats.position.y, 10) << "each time, it starts from the same place";
}

TEST(UIRichTextSize, followsTheLanguage) {
  Stage stage;
  Label& label = *stage.make("<text class='UIRichTextSize' font='40' sizes='30 0 28'/>").below<Label>();
  for (auto [language, size] :
       {std::pair(Language::KOREAN, 30), {Language::ENGLISH, 40}, {Language::GERMAN, 28}}) {
    DataGame::Instance->TryLanguage(language);
    stage.frames(1);
    EXPECT_EQ(label.fontSize(), size);
  }
}

TEST(Label, hasTheFontOfTheLanguageFromTheStart) {
  Stage stage;
  DataGame::Instance->TryLanguage(Language::JAPANESE);
  DataGame::Instance->Load();
  EXPECT_EQ(stage.engine.font, "Noto Sans CJK JP");
  DataGame::Instance->TryLanguage(Language::GERMAN);
  EXPECT_EQ(stage.engine.font, "Noto Sans");
}

TEST(PlayPrologueSkeleton, hardlyEverPlaysTheSameTwice) {
  Stage stage;
  Rigs rigs("assets/rigs", &stage.art);
  stage.engine.rigs = &rigs;
  Node& hero = stage.make("<figure class='PlayPrologueSkeleton' rig='hero' clips='idle win attack1'/>");
  auto& skeleton = hero.below<Figure>()->skeleton();
  std::vector<std::string> played;
  auto heard = skeleton.happened.subscribe([&](const SkeletonEvent& event) {
    if (event.completed()) played.emplace_back(event.clip);
  });
  stage.frames(900);
  EXPECT_GT(played.size(), 10u);
  EXPECT_EQ(std::ranges::adjacent_find(played), played.end());
  hero.destroy();
}

}  // namespace
