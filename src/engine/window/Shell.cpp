#include "engine/window/Shell.h"

#include <SDL.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>
#include <thread>
#include <utility>

#include "base/PlainText.h"
#include "engine/widgets/TextInput.h"
#include "engine/window/Painter.h"

namespace {
// `patience`: how many real seconds a fast run waits for an answer. A frame counts as at most `longestTurn`,
// because a busy machine delays the answer as well as the frame.
constexpr double patience = 15, longestTurn = 0.01;
constexpr int framesOfGlance = 5;  // a hasty run updates its widgets only every fifth frame

double steadySeconds() { return SystemClock().seconds(); }
std::unique_ptr<Clock> clockFor(const ShellOptions& options) {
  if (!options.fast) return std::make_unique<SystemClock>();
  if (options.fixedDate) return std::make_unique<SteppedClock>();
  return std::make_unique<SteppedClock>(SystemClock().localTime(), SystemClock().zone());
}

// Returns what the player has copied, in the game or elsewhere, as one line.
std::string copiedText() {
  constexpr int64 longest = 1000;
  const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
  return text ? plainText(text.get(), longest) : "";
}

std::string composed(const Input& input) { return input.focused() ? input.focused()->composed() : ""; }

// Types what an input method is composing, because the player sees it as written. Returns whether there was
// anything.
bool keepComposed(Input& input) {
  // In the queue, the press is before the texts that an input method has sent for earlier keys of the frame.
  if (composed(input).empty() && !SDL_HasEvent(SDL_TEXTEDITING)) return false;
  SDL_Event event;
  while (SDL_PeepEvents(&event, 1, SDL_GETEVENT, SDL_TEXTEDITING, SDL_TEXTINPUT) > 0)
    if (event.type == SDL_TEXTINPUT)
      input.typed(event.text.text);
    else
      input.composing(event.edit.text);
  const std::string text = composed(input);
  if (!text.empty()) input.typed(text);
  return !text.empty();
}

// Korean input methods send a syllable after the key that ends it. This types it before the key, after any
// syllables that were finished earlier in the same frame.
void typeEndedSyllables(Input& input) {
  if (composed(input).empty()) return;
  struct Ended {
    std::string text;
    bool afterSyllable = false, isComplete = false;
  } ended;
  auto isOther = [](void* found, SDL_Event* event) -> int {
    auto& [text, afterSyllable, isComplete] = *static_cast<Ended*>(found);
    // Nothing is composed after the syllable that the key has ended.
    isComplete |= afterSyllable && event->type == SDL_TEXTEDITING && event->edit.text[0] == '\0';
    // The text of the key itself, such as a space, is ASCII.
    const bool isSyllable = event->type == SDL_TEXTINPUT && (event->text.text[0] & 0x80) != 0;
    afterSyllable = isSyllable && !isComplete;
    if (afterSyllable) text += event->text.text;
    return !afterSyllable;
  };
  SDL_FilterEvents(isOther, &ended);
  if (!ended.text.empty()) input.typed(ended.text);
}
}  // namespace

Shell::Shell(ShellOptions options)
    : options_(std::move(options)),
      clock_(clockFor(options_)),
      stepped_(dynamic_cast<SteppedClock*>(clock_.get())),
      window(options_.screen, options_.title, options_.pixels),
      art(options_.assets / "art", options_.cache, window.renderer(), window.unit()),
      rigs(options_.assets / "rigs", &art),
      effects(options_.assets / "effects", &art),
      audio(options_.sounds) {
  engine.art = &art;
  engine.rigs = &rigs;
  engine.effects = &effects;
  engine.templates = &templates;
  engine.audio = &audio;
  engine.setCanvasSize(window.canvas());
  window.setIcon(options_.assets / "icon.svg");
  templates.load(options_.assets / "templates");
}

void Shell::run(double seconds) {
  options_.seconds = played_ + seconds;
  measured_ = {};
  run();
}

void Shell::run() {
  while (!isOver()) frame();
  if (!options_.shot.empty() && !shot(options_.shot))
    throw std::runtime_error("the picture can't be written");
}

bool Shell::shot(const std::filesystem::path& file) {
  if (!window.painter()) return false;
  for (int pass = 0; pass < 2; ++pass) {  // the first pass requests the pictures
    art.finish();
    beginDrawing();
    engine.finish(window.painter());
  }
  return window.shot(file);
}

double Shell::nextSeconds() {
  double seconds = Time::fixedStep;
  if (options_.fast) {
    bool working = works && works(), waiting = waits && waits();
    const double now = steadySeconds(), turn = now - std::exchange(lastFrame_, now);
    waited_ = waiting && !working ? waited_ + std::min(turn, longestTurn) : 0;
    if (working || (waiting && waited_ < patience)) {
      seconds = 0;
      std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    stepped_->step(seconds);
  } else {
    pace();
    double now = steadySeconds();
    if (lastFrame_ > 0)
      // After the computer has slept, the game goes on where it was.
      seconds = std::min(now - lastFrame_, 0.25);
    lastFrame_ = now;
  }
  return seconds;
}

// A fast run without a window only draws to be measured: in its first minute, and then one second of each
// half minute.
bool Shell::wantsDrawing(double seconds) const {
  if (options_.onlyShots || window.isMinimised()) return false;
  if (!options_.fast || options_.screen == Window::Screen::Shown) return true;
  return seconds > 0 && (played_ < 60 || std::fmod(played_, 30) < 1);
}

void Shell::beginDrawing() {
  art.nextFrame();
  window.begin();
}

void Shell::frame() {
  double seconds = nextSeconds();
  played_ += seconds;

  double start = steadySeconds();
  takeEvents();
  engine.setCanvasSize(window.canvas());
  art.setDensity(window.unit());
  art.update();
  if (seconds == 0 && onlyListens && onlyListens())
    engine.beforeSteps();
  else
    engine.update(seconds);
  double updated = steadySeconds();
  Painter* painter = wantsDrawing(seconds) ? window.painter() : nullptr;
  if (painter) beginDrawing();
  const bool isGlance = seconds > 0 && ++frames_ % framesOfGlance == 0;
  if (painter || isGlance || !options_.hasty) engine.finish(painter);
  if (painter) window.present();

  if (painter) ++measured_.frames;
  if (measuredScene_ != engine.scene().name) {
    measuredScene_ = engine.scene().name;
    measured_ = {.frames = measured_.frames};
  }
  if (seconds > 0) measured_.update.add((updated - start) * 1000);
  if (painter) measured_.draw.add((steadySeconds() - updated) * 1000);
}

void Shell::pace() {
  double next = lastFrame_ + Time::fixedStep, now = steadySeconds();
  if (lastFrame_ > 0 && next > now) std::this_thread::sleep_for(std::chrono::duration<double>(next - now));
}

void Shell::takeEvents() {
  Input& input = engine.input;
  auto point = [this](int x, int y) {
    return window.toCanvas({static_cast<float>(x), static_cast<float>(y)});
  };
  auto finger = [this](const SDL_TouchFingerEvent& touch) {
    Vec2 seen = window.canvas();
    return Vec2{(touch.x - 0.5f) * seen.x, (0.5f - touch.y) * seen.y};
  };
  bool kept = false;  // a press has ended what an input method was composing
  SDL_Event event;
  while (window.poll(event)) {
    switch (event.type) {
      case SDL_QUIT:
        quit();
        break;
      case SDL_WINDOWEVENT:
        // A window that is hidden or has lost the focus may not be told that the mouse button is released. A
        // held button would buy on and on.
        if (event.window.event == SDL_WINDOWEVENT_HIDDEN || event.window.event == SDL_WINDOWEVENT_MINIMIZED ||
            event.window.event == SDL_WINDOWEVENT_FOCUS_LOST)
          input.release(input.point(), false);
        break;
      case SDL_MOUSEBUTTONDOWN:
        if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT) {
          kept |= keepComposed(input);
          input.press(point(event.button.x, event.button.y));
        }
        break;
      case SDL_MOUSEMOTION:
        if (event.motion.which != SDL_TOUCH_MOUSEID) input.move(point(event.motion.x, event.motion.y));
        break;
      case SDL_MOUSEBUTTONUP:
        if (event.button.which != SDL_TOUCH_MOUSEID && event.button.button == SDL_BUTTON_LEFT)
          input.release(point(event.button.x, event.button.y));
        break;
      case SDL_MOUSEWHEEL: {
        int x = 0, y = 0;
        SDL_GetMouseState(&x, &y);
        input.wheel(static_cast<float>(event.wheel.y), point(x, y));
        break;
      }
      case SDL_FINGERDOWN:
        kept |= keepComposed(input);
        fingers_.down(event.tfinger.fingerId, finger(event.tfinger));
        break;
      case SDL_FINGERMOTION:
        fingers_.move(event.tfinger.fingerId, finger(event.tfinger));
        break;
      case SDL_FINGERUP:
        fingers_.up(event.tfinger.fingerId, finger(event.tfinger));
        break;
      case SDL_KEYDOWN:
        typeEndedSyllables(input);
        if (event.key.keysym.sym == SDLK_v && (event.key.keysym.mod & KMOD_CTRL) != 0)
          input.typed(copiedText());
        else
          input.keyDown(event.key.keysym.sym);
        break;
      case SDL_TEXTINPUT:
        input.typed(event.text.text);
        break;
      case SDL_TEXTEDITING:
        input.composing(event.edit.text);
        break;
    }
  }
  // Stopping resets the input method. It then sends what the field has already kept. SDL only delivers that
  // when typing starts again, and it is thrown away.
  const bool typing = input.focused() && !kept;
  if (typing && !SDL_IsTextInputActive()) {
    SDL_StartTextInput();
    SDL_PumpEvents();
    SDL_FlushEvents(SDL_TEXTEDITING, SDL_TEXTINPUT);
  }
  if (!typing && SDL_IsTextInputActive()) SDL_StopTextInput();
}

FrameReport Shell::report() const {
  FrameReport report = measured_;
  std::ifstream status("/proc/self/statm");
  double all = 0, resident = 0;
  if (status >> all >> resident)
    report.memoryMegabytes = resident * static_cast<double>(getpagesize()) / (1 << 20);
  return report;
}
