/*
 * Writes rigs as XML into a temporary folder, loads them through Rigs and checks the looks, clips,
 * events and bones that come out. Skeleton plays the clips: play() and queue() choose them,
 * update() moves the time on and collects the events of that step. The tests share the fixture's
 * log, which must be empty for good rigs and name the lines of faulty ones. The last tests cover
 * the rigs of the game and the text form of Curve.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/art/Art.h"
#include "engine/motion/Skeleton.h"
#include "support/TestFolder.h"

namespace {

using Lines = std::vector<std::string>;

// A temporary folder of rigs, and the errors that they cause.
class RigTest : public testing::Test {
 protected:
  RigTest() { std::filesystem::create_directories(folder); }
  void write(const std::string& name, const std::string& content) {
    std::ofstream(folder / (name + ".xml")) << content;
  }

  TestFolder folder{"vorn-rigs"};
  Lines log;
  // Stands after the log it writes to and before the art and the rigs, so that it hears them from
  // their making on and ends before the log does.
  LogCapture capture{[this](LogLevel, std::string_view line) { log.emplace_back(line); }};
  Art art{"assets/art", {}, nullptr, 1};
  Rigs rigs{folder, &art};
};

// The file's y points down and its scale is 2: the hand rests at (10 + 5, -20 + 0), which is (30,
// 40) on the canvas.
constexpr const char* puppet = R"(<rig scale="2">
  <colors cloth="#ff0000"/>
  <bone name="root"><bone name="arm" at="10 -20"><bone name="hand" at="5 0"/></bone></bone>
  <slots><slot name="body" on="root" part="shirt"/><slot name="weapon" on="hand"/></slots>
  <part name="shirt"><rect width="9" height="9" fill="$cloth"/></part>
  <part name="sword"><rect width="2" height="9" fill="#fff"/></part>
  <skins slots="body"><skin name="blue" cloth="#0000ff"/></skins>
  <skins slots="weapon"><skin name="sword" weapon="sword"/><skin name="fists" weapon="none"/></skins>
  <clip name="wave" seconds="1"><arm turn="0 0, .5 -90 line, 1 0 line"/><event at=".5" name="hit" text="high" number="3"/></clip>
  <clip name="grab" seconds=".5"><weapon part=".1 sword, .4 own"/></clip>
  <clip name="rest" seconds=".25"/>
</rig>)";

Lines told(const Skeleton& skeleton) {
  Lines lines;
  // "wave:hit" is an event within the clip, "wave." the end of a round.
  for (const SkeletonEvent& event : skeleton.events())
    lines.push_back(fmt::format("{}{}{}", event.clip, event.completed() ? "." : ":", event.name));
  return lines;
}

TEST_F(RigTest, skinsCoverOneAnotherAndMissingOnesAreSkipped) {
  write("puppet", puppet);
  const Rig& rig = *rigs.find("puppet");
  // A look has one entry for each slot, followed by the drawings that clips put there. Later skins
  // win over earlier ones, and unknown names are skipped.
  auto look = [&](std::vector<std::string_view> skins) { return rig.look(skins); };
  const Rig::Look plain = look({}), all = look({"blue", "nobody", "sword"});
  ASSERT_EQ(plain.size(), 3u);  // the body, the weapon, and the sword of the clip "grab"
  EXPECT_NE(plain[0], all[0]);
  EXPECT_EQ(plain[1], nullptr);
  // The sword that is worn and the one that the clip "grab" draws are the same drawing.
  EXPECT_EQ(all[1], plain[2]);
  EXPECT_EQ(all[0], look({"blue"})[0]);
  EXPECT_EQ(all[1], look({"fists", "sword"})[1]);
  // Wearing nothing leaves the clip its sword, but "fists" says `none`, and that empties the
  // clip's entry too.
  EXPECT_EQ(look({"sword", "fists"})[2], nullptr) << "a clip arms whoever said that his hands are empty";
  EXPECT_EQ(log, Lines());
}

TEST_F(RigTest, aBeakBlinksAsABeak) {
  write("owl", R"(<rig>
  <bone name="head"/><slots><slot name="face" on="head" part="face"/></slots>
  <part name="face"><circle r="1"/></part><part name="face_blink"><circle r="2"/></part><part name="face_cry"><circle r="3"/></part>
  <part name="beak"><circle r="4"/></part><part name="beak_blink"><circle r="5"/></part>
  <skins><skin name="owl" face="beak"/></skins>
  <clip name="idle"><face part=".1 face_blink, .2 face_cry"/></clip>
</rig>)");
  const Rig& rig = *rigs.find("owl");
  std::string_view owl = "owl";
  // The entries are the face, its blink and its cry. The skin swaps `face` for `beak`, so
  // `face_blink` becomes `beak_blink`. There is no `beak_cry`, so the face's own stays.
  const Rig::Look plain = rig.look({}), beaked = rig.look({&owl, 1});
  EXPECT_NE(beaked[1], plain[1]);
  EXPECT_EQ(beaked[2], plain[2]) << "what it has no drawing of its own for";
}

TEST_F(RigTest, clipsTellWhatHappensInOrder) {
  write("puppet", puppet);
  Skeleton skeleton(rigs.find("puppet"));
  skeleton.play("wave", false);
  // Waits for the end of "wave" and then takes over within the same update.
  skeleton.queue("rest", true);
  skeleton.update(0);
  EXPECT_EQ(told(skeleton), Lines());
  skeleton.update(0.6f);
  EXPECT_EQ(told(skeleton), Lines({"wave:hit"}));
  EXPECT_EQ(skeleton.events()[0].text, "high");
  EXPECT_EQ(skeleton.events()[0].number, 3);
  // The 0.3 s left for "rest" hold one round of 0.25 s, so its end is told once.
  skeleton.update(0.7f);  // 0.4 to the end, one whole round of "rest" and a little more
  EXPECT_EQ(told(skeleton), Lines({"wave.", "rest."}));
  EXPECT_EQ(skeleton.current(), "rest");

  skeleton.play("wave", false, 2);
  // Twice the speed for the clip and half for the skeleton cancel out: 0.45 s stays short of the
  // event at 0.5, and 0.1 s more passes it.
  skeleton.speed = 0.5f;
  skeleton.update(0.45f);
  EXPECT_EQ(told(skeleton), Lines());
  skeleton.update(0.1f);
  EXPECT_EQ(told(skeleton), Lines({"wave:hit"}));
  skeleton.update(5);
  EXPECT_EQ(told(skeleton), Lines({"wave."}));
  // Each update starts with an empty list, so an end told before doesn't show up again.
  skeleton.update(5);
  EXPECT_EQ(told(skeleton), Lines()) << "a clip that isn't repeated ends once";
}

TEST_F(RigTest, anEndMayStartSomethingElse) {
  write("puppet", puppet);
  Skeleton skeleton(rigs.find("puppet"));
  // Calls play() while update() is still telling its events. The subscription has to be kept, or
  // the handler would be gone at once.
  Subscription subscription = skeleton.happened.subscribe([&](const SkeletonEvent& event) {
    if (event.completed()) skeleton.play("rest", true);
  });
  skeleton.play("wave", false);
  skeleton.update(1.1f);
  EXPECT_EQ(skeleton.current(), "rest");
  // The length of the new clip "rest", not that of the one that ended.
  EXPECT_FLOAT_EQ(skeleton.currentSeconds(), 0.25f);
}

TEST_F(RigTest, pointsFollowBones) {
  write("puppet", puppet);
  // Takes everything from the other rig and turns it to the left, which flips the sign of x and of
  // the angles.
  write("mirrored", R"(<rig from="puppet" faces="left"/>)");
  struct Case {
    const char* rig;
    float side;
  };
  for (auto [name, side] : {Case{"puppet", 1}, Case{"mirrored", -1}}) {
    Skeleton skeleton(rigs.find(name));
    Placement hand = *skeleton.bone("hand");
    EXPECT_NEAR(hand.x, side * 30, 1e-3) << name;
    EXPECT_NEAR(hand.y, 40, 1e-3);
    float before = angleOf(hand);
    skeleton.play("wave", false);
    // Halfway the arm is turned by -90 in the file, so the hand's offset (5, 0) becomes (0, -5).
    // That gives (10, -25), doubled and with y up (20, 50).
    skeleton.seek(0.5f);
    hand = *skeleton.bone("hand");  // the arm points up
    EXPECT_NEAR(hand.x, side * 20, 1e-3);
    EXPECT_NEAR(hand.y, 50, 1e-3);
    // The remainder brings the difference into -180 to 180, so a jump from 180 to -180 doesn't
    // matter.
    EXPECT_NEAR(std::remainder(angleOf(hand) - before, 360), side * 90, 1e-3);
    skeleton.restart();
    EXPECT_NEAR(skeleton.bone("hand")->x, side * 30, 1e-3);
    EXPECT_FALSE(skeleton.bone("tail"));
  }
}

TEST_F(RigTest, whatIsMissingIsPassedOver) {
  // A skeleton without a rig takes every call and answers with false, 0 or nothing, so its owner
  // needn't check.
  for (const Rig* rig : {rigs.find("nobody"), static_cast<const Rig*>(nullptr)}) {
    Skeleton skeleton(rig);
    skeleton.wear({"costume/01", "sword/01"});
    EXPECT_FALSE(skeleton.play("walk", true));
    EXPECT_FALSE(skeleton.queue("walk", true));
    skeleton.seek(1);
    skeleton.update(1);
    EXPECT_EQ(skeleton.seconds("walk"), 0);
    EXPECT_EQ(skeleton.current(), "");
    EXPECT_FALSE(skeleton.bone("hand"));
  }
  write("puppet", puppet);
  Skeleton skeleton(rigs.find("puppet"));
  skeleton.play("wave", true);
  // A clip that doesn't exist leaves the current one playing.
  EXPECT_FALSE(skeleton.play("fly", true));
  EXPECT_EQ(skeleton.current(), "wave");
  EXPECT_EQ(skeleton.seconds("fly"), 0);
}

TEST_F(RigTest, mistakesAreNamedWithTheirLineAndTheRestWorks) {
  write("faulty", R"(<rig>
  <bone name="root" at="here"/>
  <slots><slot name="body" on="rood"/><slot name="head" on="root" part="hat"/></slots>
  <skins><skin name="a" hat="top"/></skins>
  <clip name="walk" seconds="-1"><root turn="0 x"/><rood turn="0 1"/><root jump="0 1"/></clip>
  <clip name="run" like="crawl"/>
</rig>)");
  write("broken", "<rig>\n<bone\n</rig>");
  const Rig* rig = rigs.find("faulty");
  ASSERT_TRUE(rig);
  // The clip is kept in spite of its bad length and lines. The file that isn't well-formed gives
  // no rig at all.
  EXPECT_TRUE(rig->clip("walk"));
  EXPECT_EQ(rigs.find("broken"), nullptr);
  Lines places;
  // Cuts out the three signs after ".xml", such as ":5:", which is enough for line numbers of one
  // digit. Sorting makes the order of the reports irrelevant.
  for (const std::string& line : log) places.push_back(line.substr(line.find(".xml") + 4, 3));
  std::sort(places.begin(), places.end());
  EXPECT_EQ(places, Lines({":2:", ":3:", ":3:", ":3:", ":4:", ":5:", ":5:", ":5:", ":6:"}));
}

TEST_F(RigTest, rigsThatHoldEachOtherEnd) {
  write("a", R"(<rig from="b"/>)");
  write("b", R"(<rig from="a"/>)");
  // Each rig asks for the other, so the loading has to notice the circle to return at all.
  rigs.find("a");
  EXPECT_FALSE(log.empty());
}

// The battle and the screens use these clips of every figure by name.
TEST_F(RigTest, figuresOfTheGameHaveTheirClips) {
  Rigs game("assets/rigs", &art);
  const Lines monster = {"idle", "move", "appear", "damage", "attack1", "attack2", "die",
                         "win",  "cast", "walk",   "run",    "hit",     "dead"};
  const Lines hero = {"idle",         "idle_spear",       "walk",    "run",           "wait",
                      "win",          "defeat",           "attack1", "attack2",       "attack3",
                      "attack_spear", "attack_longsword", "hit",     "attack_dagger", "skill"};
  for (const auto& entry : std::filesystem::directory_iterator("assets/rigs")) {
    std::string name = entry.path().stem();
    const Rig* rig = game.find(name);
    ASSERT_TRUE(rig) << name;
    if (rig->skinNames().empty() || rig->clip("animation")) continue;  // parts for other rigs, or a scene
    // People are told from monsters by this skin, which decides the list of clips they need.
    bool person = rig->hasSkin("costume/01");
    for (const std::string& clip : person ? hero : monster)
      EXPECT_TRUE(rig->clip(clip)) << name << ": " << clip;
    EXPECT_TRUE(!person || (rig->hasSkin("sword/01") && rig->hasSkin("shield/01"))) << name;
    for (const std::string& skin : rig->skinNames()) {
      std::string_view one = skin;
      // The result isn't used: looking makes the rig resolve its skin, and a mistake there ends up
      // in the log.
      rig->look({&one, 1});
    }
  }
  EXPECT_EQ(log, Lines());
}

// The curve's text, a time in seconds and the value expected then.
struct CurveCase {
  const char* text;
  float time, value;
};
class CurveTest : public testing::TestWithParam<CurveCase> {};
TEST_P(CurveTest, reads) {
  auto [text, time, value] = GetParam();
  auto curve = Curve::read(text, 7, 2);  // rests at the value 7, and ends after 2 seconds
  ASSERT_TRUE(curve) << text;
  EXPECT_NEAR(curve->at(time), value, 1e-4) << text << " at " << time;
}
// "1 3 line" goes from the rest value 7 to 3 in one second, so it is 5 halfway. "1 3" is back at 7
// by the end. `hold` keeps the old value until its own time. Over two seconds `in` has made a
// quarter of the way at half time and `out` three quarters. A wave takes its height, then the
// phase, the rounds and the middle: "wave 2" swings once around 7 and reaches 9 after a quarter,
// at 0.5 s.
INSTANTIATE_TEST_SUITE_P(Motions, CurveTest,
                         testing::Values(CurveCase{"1 3 line", 0, 7}, CurveCase{"1 3 line", 0.5f, 5},
                                         CurveCase{"1 3 line", 1, 3}, CurveCase{"1 3", 2, 7},
                                         CurveCase{"0 1, 2 5", 1, 3}, CurveCase{"0 1, 2 5", 9, 5},
                                         CurveCase{"0 1, 1 5 hold, 2 5", 0.99f, 1},
                                         CurveCase{"0 1, 1 5 hold, 2 5", 1, 5},
                                         CurveCase{"0 0, 2 4 in", 1, 1}, CurveCase{"0 0, 2 4 out", 1, 3},
                                         CurveCase{"wave 2", 0.5f, 9}, CurveCase{"wave 2 .25 1 0", 0, 2},
                                         CurveCase{"wave 2 0 2 0", 0.25f, 2}));

// Among them are a time without a value, times that run backwards, a value that isn't finite, and
// a wave without a height.
TEST(CurveText, refusesNonsense) {
  for (const char* text :
       {"", "1", "a b", "0 1, x", "1 2 quickly", "1 0, 0 1", "wave", "wave x", "0 inf", "0 1 in 3"})
    EXPECT_FALSE(Curve::read(text, 0, 1)) << text;
}

}  // namespace
