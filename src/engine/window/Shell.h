// Runs the engine: window or none, frames by the clock or as fast as they come, and what was measured.
#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "base/Clock.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/art/Art.h"
#include "engine/input/Fingers.h"
#include "engine/motion/Effect.h"
#include "engine/motion/Rig.h"
#include "engine/sound/Audio.h"
#include "engine/window/FrameTimes.h"
#include "engine/window/Window.h"

struct ShellOptions {
  std::string title;
  std::filesystem::path assets;  // templates, art, rigs, effects
  std::filesystem::path sounds;  // as built
  std::filesystem::path cache;   // for finished pictures; empty keeps none
  Window::Screen screen = Window::Screen::Shown;
  Vec2 pixels;
  bool fast = false;           // frames follow one another, each 1/30 s of game time
  bool fixedDate = false;      // a fast run begins at the same noon, whatever the day
  double seconds = 0;          // game time to run; 0: until quit
  std::filesystem::path shot;  // the last frame, as a PNG
  bool onlyShots = false;      // nobody sees the other frames
  bool hasty = false;          // a long fast run redraws and lays out its screens a few times a second only
};

struct FrameReport {
  int64 frames = 0;         // that were drawn
  FrameTimes update, draw;  // in the present scene; drawing includes redrawn screens and layout
  double memoryMegabytes = 0;
};

class Shell {
 public:
  explicit Shell(ShellOptions options);

  // Frames until the time is over or somebody quits.
  void run();
  void run(double seconds);  // that long from now on, measured on its own
  void frame();
  void beginDrawing();  // for whoever steps the engine himself
  void quit() { quitting_ = true; }
  bool quitting() const { return quitting_; }
  bool isOver() const { return quitting_ || (options_.seconds > 0 && played_ >= options_.seconds); }
  double played() const { return played_; }  // seconds of game time
  // Draws what is there into a PNG file, with the pictures that are still in the making.
  bool shot(const std::filesystem::path& file);

  // In a fast run game time stands still while other threads work for the game, however slow the machine is,
  // and for some seconds while an answer is due that may never come.
  std::function<bool()> works, waits;
  // Such frames are as many as the machine makes them. While this holds, only the network has its turn in
  // them.
  std::function<bool()> onlyListens;
  // Steady time and dates: the system's, or in a fast run the time of the frames.
  Clock& clock() { return *clock_; }

  FrameReport report() const;

 private:
  void takeEvents();
  void pace();
  double nextSeconds();
  bool wantsDrawing(double seconds) const;

  ShellOptions options_;
  std::unique_ptr<Clock> clock_;
  SteppedClock* stepped_ = nullptr;
  bool quitting_ = false;
  double lastFrame_ = 0, played_ = 0, waited_ = 0;
  int frames_ = 0;
  FrameReport measured_;
  std::string measuredScene_;

 public:
  Window window;
  Art art;
  Rigs rigs;
  Effects effects;
  Audio audio;
  Templates templates;
  Engine engine;  // after them: what hangs on its nodes uses the rest

 private:
  Fingers fingers_{engine.input};
};
