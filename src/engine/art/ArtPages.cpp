/*
 * Packs pictures into a few large textures, so that many can be drawn from the same one. add()
 * puts a border around a picture, has shelf() find a row with space or start one, perhaps on a new
 * page, and copies the pixels there. A shelf only fills from left to right, and space comes back
 * only when remove() or clear() destroys whole pages.
 */
#include "engine/art/ArtPages.h"

#include <SDL.h>

#include <algorithm>

namespace {
// Repeats the outermost pixels around each picture, so that its neighbours don't show when it is drawn
// between two pixels.
constexpr int border = 1;
// One white pixel with a border on each side, so 3. The white area is 3 x 3 pixels, but the whole
// rows stay free of pictures.
constexpr int whiteRows = 1 + 2 * border;

// Turns colours multiplied by alpha back into plain ones, rounding to the nearest: 64 with alpha
// 128 becomes (64 * 255 + 64) / 128 = 128. Alpha 0 is left out because it can't be divided by.
uint32 divided(uint32 pixel) {
  uint32 alpha = pixel >> 24;
  if (alpha == 0 || alpha == 255) return pixel;
  auto part = [&](int shift) {
    return std::min(255u, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha) << shift;
  };
  return alpha << 24 | part(16) | part(8) | part(0);
}
}  // namespace

bool ArtPages::multiplied(SDL_Renderer* renderer) {
  SDL_RendererInfo info;
  // SDL's software renderer doesn't support custom blend modes. It gets plain colours and the
  // usual blending instead, as does a renderer that can't be queried.
  return SDL_GetRendererInfo(renderer, &info) == 0 && !(info.flags & SDL_RENDERER_SOFTWARE);
}

ArtPages::ArtPages(SDL_Renderer* renderer, int size)
    : renderer_(renderer), size_(size), multiplied_(multiplied(renderer)) {}

void ArtPages::clear() {
  for (const Page& page : pages_) SDL_DestroyTexture(page.texture);
  pages_.clear();
  shelves_.clear();
}

void ArtPages::remove(SDL_Texture* texture) {
  // The shelves must go with the page, or shelf() could still choose one on the destroyed texture.
  // Places on this page are invalid afterwards, so the caller must forget them.
  std::erase_if(shelves_, [&](const Shelf& shelf) { return shelf.page == texture; });
  std::erase_if(pages_, [&](const Page& page) { return page.texture == texture; });
  SDL_DestroyTexture(texture);
}

std::size_t ArtPages::pixels() const {
  std::size_t sum = 0;
  for (const Page& page : pages_) sum += static_cast<std::size_t>(page.width * page.height);
  return sum;
}

void ArtPages::addPage(int width, int height) {
  SDL_Texture* texture =
      SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, width, height);
  SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
  // The colours already contain their alpha, so the source is added with factor 1 and only what
  // lies below is weakened by 1 - alpha.
  SDL_BlendMode multipliedBlend = SDL_ComposeCustomBlendMode(
      SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
      SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
  SDL_SetTextureBlendMode(texture, multiplied_ ? multipliedBlend : SDL_BLENDMODE_BLEND);
  // Each page needs its own white pixels, for drawing plain areas. They are written directly, because shelf()
  // could choose another page for them.
  constexpr SDL_Rect corner{0, 0, whiteRows, whiteRows};
  const std::vector<uint32> white(whiteRows * whiteRows, 0xffffffff);
  SDL_UpdateTexture(texture, &corner, white.data(), whiteRows * 4);
  // `used` starts below the white rows, so that no shelf covers them.
  pages_.push_back({texture, width, height, whiteRows});
}

// Returns the lowest shelf (a row of pictures on a page) that the picture fits into. If that would waste too
// much space, makes a new shelf.
ArtPages::Shelf& ArtPages::shelf(int width, int height) {
  Shelf* best = nullptr;
  // A shelf may be at most a quarter plus 4 pixels higher than needed: a height of 100 accepts
  // shelves from 100 to 129.
  for (Shelf& shelf : shelves_)
    if (shelf.height >= height && shelf.height <= height * 5 / 4 + 4 &&
        shelf.used + width <= shelf.pageWidth && (!best || shelf.height < best->height))
      best = &shelf;
  if (best) return *best;
  auto fits = [&](const Page& page) { return page.used + height <= page.height && width <= page.width; };
  auto page = std::find_if(pages_.begin(), pages_.end(), fits);
  if (page == pages_.end()) {
    // A picture that is larger than the usual size gets a page of its own size, with the white
    // rows added to the height.
    addPage(std::max(size_, width), std::max(size_, height + whiteRows));
    page = pages_.end() - 1;
  }
  shelves_.push_back({page->texture, page->width, page->height, page->used, height, 0});
  page->used += height;
  return shelves_.back();
}

PagePlace ArtPages::add(const Pixels& picture) {
  int width = picture.width + 2 * border, height = picture.height + 2 * border;
  // Returns an empty place for an empty picture or one that no page can hold.
  if (picture.argb.empty() || width > largestSize || height > largestSize - whiteRows) return {};
  std::vector<uint32> framed(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
  for (int y = 0; y < height; ++y) {
    // The clamped row repeats the first and last rows in the border: y = 0 and y = 1 both read the
    // picture's row 0.
    const uint32* from =
        &picture.argb[static_cast<std::size_t>(std::clamp(y - border, 0, picture.height - 1)) *
                      static_cast<std::size_t>(picture.width)];
    uint32* row = &framed[static_cast<std::size_t>(y) * static_cast<std::size_t>(width)];
    row[0] = from[0];
    std::copy(from, from + picture.width, row + border);
    row[width - 1] = from[picture.width - 1];
    if (!multiplied_) std::transform(row, row + width, row, divided);
  }

  Shelf& at = shelf(width, height);
  SDL_Rect area{at.used, at.top, width, height};
  at.used += width;
  SDL_UpdateTexture(at.page, &area, framed.data(), width * 4);
  auto part = [](int pixels, int whole) { return static_cast<float>(pixels) / static_cast<float>(whole); };
  // The place leaves out the border and is given in fractions of the page. A picture 30 pixels
  // wide that is put at x = 100 on a page 1024 wide starts at 101/1024 and is 30/1024 wide.
  return {at.page,
          {part(area.x + border, at.pageWidth), part(area.y + border, at.pageHeight),
           part(picture.width, at.pageWidth), part(picture.height, at.pageHeight)}};
}
