/*
 * Runs recipes through Synth and plays the result through Audio, with no sound device to be had.
 * The first test writes the sounds as WAV files into a folder, where Audio finds them by name. The
 * second counts waves in the samples themselves and needs no Audio.
 */
#include <SDL.h>
#include <gtest/gtest.h>

#include "base/Files.h"
#include "base/Log.h"
#include "engine/sound/Audio.h"
#include "engine/sound/Synth.h"
#include "support/TestFolder.h"

namespace {

// The sounds made from recipes can be played, also on a machine without a sound device.
TEST(Audio, playsWhatTheSynthesiserMade) {
  // Has to come before Audio is made: SDL knows no driver of this name, so no device can be
  // opened.
  SDL_setenv("SDL_AUDIODRIVER", "there is none", 1);
  TestFolder folder{"vorn-sounds"};
  std::filesystem::create_directories(folder);
  auto recipe = folder / "recipe.xml";
  ASSERT_TRUE(writeFile(recipe, R"(<sounds>
    <voice name="beep"><sine sustain="1" fade="0"/><saw ratio="2" low="900" decay=".05"/></voice>
    <sound name="short"><play voice="beep" notes="A4*.1"/></sound>
    <sound name="loop" tempo="120" loop="1"><play voice="beep" notes="A4*4"/></sound>
  </sounds>)"));
  Synth synth;
  for (const SynthSound& sound : synth.make(recipe))
    ASSERT_TRUE(Synth::write(sound, folder / (sound.name + ".wav")));

  int complaints = 0;
  LogCapture capture([&](LogLevel level, std::string_view) { complaints += level == LogLevel::Warning; });
  Audio audio(folder);
  EXPECT_NEAR(audio.seconds("short"), 0.1, 0.01);
  // Four units last 0.5 s, so at tempo 120 a unit is 0.125 s, a quarter of a beat.
  EXPECT_NEAR(audio.seconds("loop"), 0.5, 0.01);
  uint32 first = audio.play("short", 0.3f), second = audio.play("short");
  EXPECT_TRUE(audio.isPlaying(first) && audio.isPlaying(second));
  audio.stop(first);
  EXPECT_FALSE(audio.isPlaying(first));
  EXPECT_TRUE(audio.isPlaying(second));
  // A looping sound doesn't end by itself, so later ones find room by ending older ones, `second`
  // among them.
  for (int i = 0; i < 100; ++i) EXPECT_NE(audio.play("loop"), 0u) << "the oldest makes room";
  EXPECT_FALSE(audio.isPlaying(second));
  EXPECT_EQ(complaints, 0);

  EXPECT_TRUE(audio.playMusic("loop"));
  EXPECT_FALSE(audio.playMusic("nothing"));
  EXPECT_TRUE(audio.isMusicPlaying()) << "music that isn't there leaves the old one on";
  audio.stopMusic();
  EXPECT_FALSE(audio.isMusicPlaying());
  EXPECT_EQ(audio.play("nothing"), 0u);
  EXPECT_EQ(audio.play("nothing"), 0u);
  EXPECT_EQ(audio.seconds("nothing"), 0);
  EXPECT_FALSE(audio.isPlaying(0));
  // Four requests for the missing name, one of them for music, add two warnings to the zero
  // counted above.
  EXPECT_EQ(complaints, 2) << "a missing sound is told once";
  unsetenv("SDL_AUDIODRIVER");
}

TEST(Synth, patternsFollowTheChordsOfAPieceAndAWrongTuneIsTold) {
  const std::filesystem::path recipe = testing::TempDir() + "piece-" + std::to_string(getpid()) + ".xml";
  ASSERT_TRUE(writeFile(recipe, R"(<music>
    <voice name="tone"><sine sustain="1" fade="0"/></voice>
    <band name="third"><play voice="tone" octave="4" pattern="3"/></band>
    <band name="singer"><play voice="tone" shift="12"/></band>
    <theme name="a" chords="F F#m Am">A3*3</theme>
    <theme name="short" chords="C C">C4</theme>
    <sound name="piece" bar="1"><section theme="a" bands="third"/><section theme="a" bands="singer"/></sound>
    <sound name="wrong" bar="1"><section theme="short" bands="singer"/></sound>
  </music>)"));
  int complaints = 0;
  LogCapture capture([&](LogLevel, std::string_view) { ++complaints; });
  const std::vector<float> piece = Synth().make(recipe).at(0).left;
  std::filesystem::remove(recipe);
  // Two chords fill two bars, but the tune C4 fills one: that is the single complaint.
  EXPECT_EQ(complaints, 1);

  ASSERT_EQ(piece.size(), 6u * Synth::rate);
  // The third of F and of F#m is A, that of Am is C: 440, 440, 523 Hz. The singer's A3 goes up 12
  // semitones to 440 Hz for the last three seconds.
  const int hertz[] = {440, 440, 523, 440, 440, 440};
  for (std::size_t second = 0; second < std::size(hertz); ++second) {
    int waves = 0;
    // Counts the rises through zero, one a wave. Starting one sample late keeps i - 1 within the
    // same second.
    for (std::size_t i = second * Synth::rate + 1; i < (second + 1) * Synth::rate; ++i)
      waves += piece[i - 1] < 0 && piece[i] >= 0;
    EXPECT_NEAR(waves, hertz[second], 2) << second;
  }
}

}  // namespace
