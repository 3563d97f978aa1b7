/*
 * Plays effects without drawing them. The first test goes through the game's own effect files and
 * their variants and lets each run for its stated time; the second feeds in a faulty file and a
 * missing effect. Both collect the log, which must stay empty for the game's files and name the
 * place of each mistake in the faulty one.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/motion/Particles.h"
#include "support/TestFolder.h"

namespace {

// Every effect of the game can be read, and ends when its file says, unless it repeats.
TEST(Particles, everyEffectEndsInItsTime) {
  std::vector<std::string> log;
  LogCapture capture([&](LogLevel, std::string_view line) { log.emplace_back(line); });
  Effects effects("assets/effects", nullptr);
  Random show;
  for (const auto& entry : std::filesystem::directory_iterator("assets/effects")) {
    std::string name = entry.path().stem();
    // Holds shapes for the effects and is no effect itself.
    if (name == "shapes") continue;
    std::vector<std::string> all{name};
    AssetXml file(entry.path());
    // A variant is found as the name of its file, a slash and its own name.
    for (pugi::xml_node variant : file.root().children("variant"))
      all.push_back(name + "/" + variant.attribute("name").value());
    for (const std::string& each : all) {
      const Effect* effect = effects.find(each);
      ASSERT_TRUE(effect) << each;
      Particles particles(effect, show);
      EXPECT_FALSE(particles.running());
      particles.play();
      EXPECT_TRUE(particles.running());
      // Goes 0.1 s, three steps, past the end, so that rounding can't leave a finished effect
      // running.
      for (float time = 0; time < effect->seconds() + 0.1f; time += 1 / 30.f) particles.update(1 / 30.f);
      EXPECT_EQ(particles.running(), effect->loops()) << each;
      // clear() must end an effect in mid-play, also one that repeats.
      particles.play();
      particles.clear();
      EXPECT_FALSE(particles.running());
    }
  }
  EXPECT_EQ(log, std::vector<std::string>());
}

TEST(Particles, mistakesAreNamedAndNothingPlaysWithoutAnEffect) {
  TestFolder folder{"vorn-effects"};
  std::filesystem::create_directories(folder);
  // An empty file, as each line in the log has to name odd.xml.
  std::ofstream(folder / "shapes.xml") << "<shapes/>";
  std::ofstream(folder / "odd.xml")
      << "<effect>\n<emit count=\"many\" shape=\"star\"/>\n<effect name=\"odd\"/></effect>";
  int complaints = 0;
  {
    LogCapture capture([&](LogLevel, std::string_view line) {
      ++complaints;
      EXPECT_NE(line.find("odd.xml:"), line.npos) << line;
    });
    Effects effects(folder, nullptr);
    EXPECT_TRUE(effects.find("odd"));
  }
  // A count that is no number, a shape that doesn't exist, and an effect that contains itself.
  EXPECT_GE(complaints, 3);

  Random show;
  Particles nothing(nullptr, show);
  nothing.play();
  nothing.update(1);
  EXPECT_FALSE(nothing.running());
}

}  // namespace
