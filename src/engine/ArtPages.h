// Large textures that many pictures share. The first pixel of each is white: plain areas are drawn with it.
#pragma once

#include <vector>

#include "engine/Geometry.h"

struct SDL_Renderer;
struct SDL_Texture;

// A picture as Cairo draws it: rows from the top, colours already multiplied by their alpha.
struct Pixels {
  int width = 0, height = 0;
  std::vector<uint32> argb;
};

class ArtPages {
 public:
  ArtPages(SDL_Renderer* renderer, int size);
  ~ArtPages() { clear(); }
  ArtPages(const ArtPages&) = delete;

  struct Place {
    SDL_Texture* page = nullptr;
    Rect uv;  // of the picture in the page, 0 to 1, y down
  };
  // Nowhere when the picture is larger than a page.
  Place add(const Pixels& picture);
  int size() const { return size_; }
  std::size_t count() const { return pages_.size(); }
  void clear();  // gives all pages back

  // The software renderer can't blend colours that are multiplied by their alpha.
  static bool multiplied(SDL_Renderer* renderer);

 private:
  struct Shelf {
    SDL_Texture* page;
    int top, height, used;
  };
  struct Page {
    SDL_Texture* texture;
    int used;  // rows that have a shelf
  };
  Shelf& shelf(int width, int height);
  void addPage();

  SDL_Renderer* renderer_;
  int size_;
  bool multiplied_;
  std::vector<Page> pages_;
  std::vector<Shelf> shelves_;
};
