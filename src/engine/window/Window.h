// The window that the game draws into. Instead of a window there can be a picture that nobody sees, or
// nothing at all.
//
// The canvas has units of its own: at least 1080 x 1920 of them are visible, whatever the window's shape. The
// origin is in the middle, and y grows upwards.
#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "engine/window/Painter.h"

struct SDL_Window;
union SDL_Event;

class Window {
 public:
  enum class Screen { Shown, Offscreen, None };

  // If `pixels` is 0, the window has the size of the canvas, or a smaller one that fits the screen. Throws if
  // drawing isn't possible.
  Window(Screen screen, const std::string& title, Vec2 pixels = {});
  ~Window();
  Window(const Window&) = delete;

  // Returns null if nothing is drawn, as with Screen::None.
  Painter* painter() { return painter_.get(); }
  SDL_Renderer* renderer() const { return renderer_; }

  void setIcon(const std::filesystem::path& svg);
  bool isMinimised() const;

  Vec2 canvas() const;  // the visible size, in canvas units
  float unit() const;   // pixels per canvas unit

  // Stores the next event of the window, the keyboard, the mouse or the fingers in `event`. Returns false if
  // there is none.
  bool poll(SDL_Event& event);
  // Converts a position of the mouse to canvas units.
  Vec2 toCanvas(Vec2 point) const;

  // A frame starts with an empty picture in begin(), and present() shows it.
  void begin();
  void present();
  // Saves what has been drawn since begin() as a PNG file. Call it before present().
  bool shot(const std::filesystem::path& file);

 private:
  Vec2 pixels() const;
  Vec2 points() const;

  bool offscreen_;
  SDL_Window* window_ = nullptr;
  SDL_Renderer* renderer_ = nullptr;
  std::unique_ptr<Painter> painter_;
};
