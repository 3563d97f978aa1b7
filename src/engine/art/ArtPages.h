// Textures that many pictures share. The first pixel of each is white, for drawing plain areas.
#pragma once

#include <vector>

#include "engine/art/Sprite.h"

struct SDL_Renderer;

// A picture as Cairo draws it: rows from the top, colours multiplied by their alpha.
struct Pixels {
  int width = 0, height = 0;
  std::vector<uint32> argb;
};

class ArtPages {
 public:
  // Making a page takes about 3 ms per megabyte with a software driver, while switching between pages costs
  // almost nothing. So a page is only larger than usual if a picture needs it.
  static constexpr int usualSize = 1024, largestSize = 4096;

  explicit ArtPages(SDL_Renderer* renderer, int size = usualSize);
  ~ArtPages() { clear(); }
  ArtPages(const ArtPages&) = delete;

  // Copies the picture to a page and returns its place there. Makes a larger page than usual if the picture
  // needs it. Returns an empty place if even the largest page is too small.
  PagePlace add(const Pixels& picture);
  std::size_t count() const { return pages_.size(); }
  std::size_t pixels() const;  // of all pages together
  void remove(SDL_Texture* page);
  void clear();  // frees all pages

  // Whether this renderer draws colours that are multiplied by their alpha. The software renderer can't.
  static bool multiplied(SDL_Renderer* renderer);

 private:
  struct Page {
    SDL_Texture* texture;
    int width, height;
    int used;  // rows that are taken
  };
  struct Shelf {
    SDL_Texture* page;
    int pageWidth, pageHeight;
    int top, height;
    int used;  // columns that are taken
  };
  Shelf& shelf(int width, int height);
  void addPage(int width, int height);

  SDL_Renderer* renderer_;
  int size_;
  bool multiplied_;
  std::vector<Page> pages_;
  std::vector<Shelf> shelves_;
};
