// All pictures that were drawn for the game, by atlas and name. An atlas is a file of assets/art; the files
// of assets/art/parts hold what several of them share, and frames.xml there tells how both are written.
//
// Pictures are made for the window's size, on other threads: a sprite is known at once, with its size, and is
// seen when its picture is there. It is kept packed, and lies on a page only from when it is drawn until the
// room is needed for others.
#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/art/Sprite.h"

struct SDL_Renderer;

// What of a group is there: pictures that can't be drawn count as done, with a line in the log.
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
  // `density` is the number of pixels of a canvas unit. Without a renderer there are sizes but no pictures.
  // Finished pictures are kept in the folder `cache` for the next start; an empty path keeps none.
  Art(std::filesystem::path folder, std::filesystem::path cache, SDL_Renderer* renderer, float density);
  ~Art();
  Art(const Art&) = delete;

  // Null when there is no such sprite, with a line in the log when it is first asked for. The sprite stays
  // where it is as long as Art lives. Its atlas is loaded if nobody did so before.
  const Sprite* find(std::string_view atlas, std::string_view name, std::string_view wantedAt = "art");

  // A drawing of its own: SVG elements around an origin, which may use parts and colours, with `scale` canvas
  // units for one of theirs. The same drawing is made once. How large it is shows when its picture is there.
  const Sprite* picture(const std::string& svg, float scale = 1);

  // Begins with all atlases of a group, or with the atlas of that name.
  ArtLoad load(std::string_view group);

  // Each frame, before drawing: takes over what the other threads have finished, for so many seconds at most.
  void update(double seconds = 0.004);
  void finish();  // waits until all is there that was asked for
  // Before each frame that is drawn: the only moment at which pictures leave their pages.
  void nextFrame();
  std::size_t bytesOnPages() const;

  // For another size of the window: what is there is drawn anew and stays in use until then.
  void setDensity(float density);

  std::vector<std::string> atlases() const;
  std::vector<std::string> names(std::string_view atlas) const;

 private:
  struct Studio;
  std::unique_ptr<Studio> studio_;
};
