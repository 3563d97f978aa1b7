#include "engine/window/Window.h"

#include <SDL.h>
#include <cairo.h>
#include <malloc.h>

#include <stdexcept>

#include "base/Files.h"
#include "base/Log.h"
#include "engine/art/ArtRaster.h"

namespace {
constexpr Vec2 leastCanvas{1080, 1920};

[[noreturn]] void fail(const char* what) {
  throw std::runtime_error(fmt::format("{}: {}", what, SDL_GetError()));
}

// Returns the size of the canvas in pixels, or a smaller one of the same shape if the screen is too small.
Vec2 fittingSize() {
  SDL_Rect free;
  if (SDL_GetDisplayUsableBounds(0, &free) != 0) return leastCanvas;
  return leastCanvas * std::min({1.f, 0.92f * static_cast<float>(free.h) / leastCanvas.y,
                                 0.92f * static_cast<float>(free.w) / leastCanvas.x});
}
}  // namespace

Window::Window(Screen screen, const std::string& title, Vec2 pixels)
    : offscreen_(screen == Screen::Offscreen) {
#ifdef __GLIBC__
  // By default, each thread has its own heap, and can't use the memory that other threads have freed. With
  // fewer heaps, the game needs less memory.
  mallopt(M_ARENA_MAX, 2);
#endif
  if (screen == Screen::None) return;
#ifdef __GLIBC__
  // The software drivers of OpenGL allocate memory with each change of texture. These changes would be ten
  // times as slow if the memory went back to the system each time.
  mallopt(M_TRIM_THRESHOLD, 64 << 20);
  mallopt(M_TOP_PAD, 16 << 20);
  mallopt(M_MMAP_THRESHOLD, 4 << 20);
#endif
  if (screen == Screen::Offscreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // a click that focuses the window counts, too
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) fail("There is no screen to draw on");
  // In place of a missing screen, some versions of SDL take a picture that nobody sees.
  if (screen == Screen::Shown && SDL_GetCurrentVideoDriver() == std::string_view("offscreen"))
    logWarning("There is no screen to draw on, so nobody sees the game. Is DISPLAY set?");
  if (pixels.x <= 0 || pixels.y <= 0) pixels = screen == Screen::Shown ? fittingSize() : leastCanvas;
  window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                             static_cast<int>(pixels.x), static_cast<int>(pixels.y),
                             SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
  if (!window_) fail("The window can't be opened");
  SDL_SetWindowMinimumSize(window_, 270, 480);
  // Frames don't wait for the screen's refresh. While the window is covered or the screen is off, that can
  // take a second, and the hero would earn less.
  renderer_ = SDL_CreateRenderer(window_, -1, 0);
  if (!renderer_) fail("Nothing can be drawn in the window");
  painter_ = std::make_unique<Painter>(renderer_);
}

Window::~Window() {
  painter_.reset();
  if (renderer_) SDL_DestroyRenderer(renderer_);
  if (!window_) return;
  SDL_DestroyWindow(window_);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::setIcon(const std::filesystem::path& svg) {
  if (!window_ || offscreen_) return;
  constexpr int size = 128;
  std::string error;
  Pixels icon = rasterize(readFile(svg).value_or(""), size, size, error).pixels;
  if (icon.argb.empty()) return logWarning("{}: {}", svg.string(), error);
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon.argb.data(), icon.width, icon.height, 32,
                                                            icon.width * 4, SDL_PIXELFORMAT_ARGB8888);
  SDL_SetWindowIcon(window_, surface);
  SDL_FreeSurface(surface);
}

bool Window::isMinimised() const {
  return window_ && !offscreen_ && (SDL_GetWindowFlags(window_) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN));
}

Vec2 Window::pixels() const {
  int width = 0, height = 0;
  if (renderer_) SDL_GetRendererOutputSize(renderer_, &width, &height);
  return width > 0 && height > 0 ? Vec2{static_cast<float>(width), static_cast<float>(height)} : leastCanvas;
}

float Window::unit() const {
  Vec2 size = pixels();
  return std::min(size.x / leastCanvas.x, size.y / leastCanvas.y);
}

Vec2 Window::canvas() const { return pixels() / unit(); }

// Events also arrive without a window, for example when the system asks the program to end.
bool Window::poll(SDL_Event& event) { return SDL_PollEvent(&event); }

// Returns the window's size in points of the desktop, in which mouse events are measured. A point may be
// several pixels.
Vec2 Window::points() const {
  int width = 0, height = 0;
  if (window_) SDL_GetWindowSize(window_, &width, &height);
  return width > 0 && height > 0 ? Vec2{static_cast<float>(width), static_cast<float>(height)} : leastCanvas;
}

Vec2 Window::toCanvas(Vec2 point) const {
  Vec2 whole = points(), seen = canvas();
  return {(point.x / whole.x - 0.5f) * seen.x, (0.5f - point.y / whole.y) * seen.y};
}

void Window::begin() {
  if (!renderer_) return;
  SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 255);
  SDL_RenderClear(renderer_);
  Vec2 size = pixels();
  painter_->begin(static_cast<int>(size.x), static_cast<int>(size.y), unit());
}

void Window::present() {
  if (!renderer_) return;
  painter_->end();
  if (offscreen_) {
    // Reading one pixel waits until the frame is drawn. Without a window nothing else waits, and frames would
    // pile up in the driver.
    uint32 pixel = 0;
    constexpr SDL_Rect corner{0, 0, 1, 1};
    SDL_RenderReadPixels(renderer_, &corner, SDL_PIXELFORMAT_ARGB8888, &pixel, sizeof pixel);
  }
  SDL_RenderPresent(renderer_);
}

bool Window::shot(const std::filesystem::path& file) {
  if (!renderer_) return false;
  painter_->end();
  Vec2 size = pixels();
  cairo_surface_t* picture =
      cairo_image_surface_create(CAIRO_FORMAT_RGB24, static_cast<int>(size.x), static_cast<int>(size.y));
  bool written = SDL_RenderReadPixels(renderer_, nullptr, SDL_PIXELFORMAT_ARGB8888,
                                      cairo_image_surface_get_data(picture),
                                      cairo_image_surface_get_stride(picture)) == 0;
  cairo_surface_mark_dirty(picture);
  written = written && cairo_surface_write_to_png(picture, file.c_str()) == CAIRO_STATUS_SUCCESS;
  cairo_surface_destroy(picture);
  if (!written) logError("{}: the picture can't be written", file.string());
  return written;
}
