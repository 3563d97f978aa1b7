// Runs the engine: with a window or without, at 30 frames a second or as fast as possible. It also measures
// the frames.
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
  std::filesystem::path sounds;  // as the build has made them
  std::filesystem::path cache;   // for finished pictures; empty: nothing is saved
  Window::Screen screen = Window::Screen::Shown;
  Vec2 pixels;
  bool fast = false;           // no pause between frames; each is 1/30 s of game time
  bool fixedDate = false;      // a fast run always starts at noon of the same date
  double seconds = 0;          // game time to run; 0: until quit
  std::filesystem::path shot;  // the last frame, as a PNG
  bool onlyShots = false;      // only draws frames that are saved as pictures
  bool hasty = false;          // a long fast run only redraws its screens six times per second of game time
};

struct FrameReport {
  int64 frames = 0;         // frames that were drawn
  FrameTimes update, draw;  // in the current scene; drawing includes redrawn screens and layout
  double memoryMegabytes = 0;
};

class Shell {
 public:
  explicit Shell(ShellOptions options);

  // Runs frames until the time is over or quit() is called.
  void run();
  void run(double seconds);  // runs this long from now on, and measures only that
  void frame();
  void beginDrawing();  // call this before drawing without frame()
  void quit() { quitting_ = true; }
  bool quitting() const { return quitting_; }
  bool isOver() const { return quitting_ || (options_.seconds > 0 && played_ >= options_.seconds); }
  double played() const { return played_; }  // seconds of game time
  // Saves the screen as a PNG file. Waits for pictures that aren't ready yet.
  bool shot(const std::filesystem::path& file);

  // In a fast run, game time stands still while other threads work for the game (`works`), however slow the
  // machine is. It also stands still for some seconds while an answer is expected that may never come
  // (`waits`).
  std::function<bool()> works, waits;
  // While game time stands still in a fast run and this returns true, a frame only handles the network, input
  // and redraws. How many such frames there are depends on the machine, and must not change how the game goes
  // on.
  std::function<bool()> onlyListens;
  // The clock for times and dates. It shows the system's time, or in a fast run the time of the frames.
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
  Engine engine;  // destroyed before the members above, which its components use

 private:
  Fingers fingers_{engine.input};
};
