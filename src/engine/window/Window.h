// The window, or what stands in for it: a picture that nobody sees, or nothing at all.
//
// The canvas is measured in units of its own: at least 1080 x 1920 of them are seen, whatever the window's
// shape, with the origin in the middle and y up.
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

  // `pixels` of 0 lets the screen decide. Throws when there is no way to draw.
  Window(Screen screen, const std::string& title, Vec2 pixels = {});
  ~Window();
  Window(const Window&) = delete;

  // Null without a screen.
  Painter* painter() { return painter_.get(); }
  SDL_Renderer* renderer() const { return renderer_; }

  void setIcon(const std::filesystem::path& svg);
  bool isMinimised() const;

  Vec2 canvas() const;  // the size that is seen, in canvas units
  float unit() const;   // pixels of a canvas unit

  // The next thing that happened to the window, the keyboard, the mouse or the fingers; false when there is
  // none.
  bool poll(SDL_Event& event);
  // From the coordinates that events of the mouse come in.
  Vec2 toCanvas(Vec2 point) const;

  // A frame: an empty picture, the drawing, and out with it.
  void begin();
  void present();
  // Writes what has been drawn since `begin` into a PNG file; before `present`.
  bool shot(const std::filesystem::path& file);

 private:
  Vec2 pixels() const;
  Vec2 points() const;

  bool offscreen_;
  SDL_Window* window_ = nullptr;
  SDL_Renderer* renderer_ = nullptr;
  std::unique_ptr<Painter> painter_;
};
