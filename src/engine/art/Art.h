// All pictures of the game, by atlas and name. An atlas is a file of assets/art; drawings that several
// atlases share are in assets/art/parts. frames.xml there explains how both kinds of files are written.
//
// Pictures are made for the window's size, on other threads. A sprite of an atlas has its size at once, and
// becomes visible when its picture is ready. Pictures are kept compressed, and are on a texture page only
// from the time they are drawn until the space is needed for others.
#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/art/Sprite.h"

struct SDL_Renderer;

// The progress of loading a group. Pictures that can't be drawn are logged and count as done.
class ArtLoad {
 public:
  float progress() const;  // 0 to 1
  bool done() const { return progress() >= 1; }

 private:
  friend class Art;
  struct State {
    int wanted = 0, done = 0;
  };
  std::vector<std::shared_ptr<const State>> atlases_;
};

class Art {
 public:
  // `density` is the number of pixels per canvas unit. Without a renderer, sprites have sizes but no
  // pictures. Finished pictures of atlases are saved in the folder `cache` for the next start. If `cache` is
  // an empty path, nothing is saved.
  Art(std::filesystem::path folder, std::filesystem::path cache, SDL_Renderer* renderer, float density);
  ~Art();
  Art(const Art&) = delete;

  // Returns a sprite, and loads its atlas if needed. If there is no such sprite, logs that once and returns
  // null. The sprite's address never changes.
  const Sprite* find(std::string_view atlas, std::string_view name, std::string_view wantedAt = "art");

  // Returns a drawing that isn't in any atlas. `svg` contains SVG elements around the point (0, 0), and may
  // use the shared parts and named colours of frames.xml. One unit of the drawing is `scale` canvas units.
  // The same drawing is only made once. Its size is known when its picture is ready.
  const Sprite* picture(const std::string& svg, float scale = 1);

  // Starts to load all atlases of a group, or the atlas with that name.
  ArtLoad load(std::string_view group);

  // Takes over finished pictures from the other threads, for about `seconds`. Called in each frame before
  // drawing.
  void update(double seconds = 0.004);
  void finish();  // waits until everything that was requested is ready
  // Call this before each frame that is drawn. If the pages take too much memory, it removes those that
  // haven't been used for longest.
  void nextFrame();
  std::size_t bytesOnPages() const;

  // Sets the number of pixels per canvas unit. If it has changed, all loaded pictures are drawn again; the
  // old ones are used until then.
  void setDensity(float density);

  std::vector<std::string> atlases() const;
  std::vector<std::string> names(std::string_view atlas) const;

 private:
  struct Studio;
  std::unique_ptr<Studio> studio_;
};
