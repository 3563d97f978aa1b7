/*
 * Draws a sprite, or the part of it that `amount` leaves visible, and plain rectangles.
 * Image::draw() first fits the box to the sprite's shape if asked, then hands a full picture to
 * the painter as a sprite. A partial one takes one of three ways: a fan of triangles for the
 * clock, a shortened sprite for a bar with end slices, or a rectangle cut out of the picture.
 */
#include "engine/widgets/Image.h"

#include <algorithm>

#include "engine/Attributes.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/art/Art.h"
#include "engine/window/Painter.h"

namespace {

// Draws a fan of triangles around the middle of a picture, clockwise from the top. It has a corner at each
// eighth of the circle, and one where `amount` ends. `corner` takes a place in the picture, as shares of its
// size.
void drawClock(Painter& painter, SDL_Texture* page, const Placement& at, float amount, auto corner) {
  // Corner 0 is the middle, and each further one forms a triangle with the one before. With an
  // amount of 0.3, the edge corners lie at 0, 0.125, 0.25 and 0.3 of the turn, which gives three
  // triangles.
  std::vector<Painter::Corner> fan{corner(0.5f, 0.5f)};
  std::vector<int> triangles;
  for (int eighth = 0; eighth <= 8; ++eighth) {
    float part = std::min(static_cast<float>(eighth) / 8, amount);
    float angle = part * 2 * std::numbers::pi_v<float>;
    Vec2 way{std::sin(angle), std::cos(angle)};
    // Stretches the direction until its larger part is 0.5, which puts it on the picture's edge.
    // At one eighth, (0.71, 0.71) becomes (0.5, 0.5), the top right corner; without a point there,
    // the fan would cut that corner off.
    Vec2 edge = way / (2 * std::max(std::abs(way.x), std::abs(way.y)));
    fan.push_back(corner(0.5f + edge.x, 0.5f + edge.y));
    if (eighth > 0) triangles.insert(triangles.end(), {0, eighth, eighth + 1});
    if (part >= amount) break;
  }
  painter.shape(page, at, fan, triangles);
}

}  // namespace

void Image::setSprite(std::string_view atlas, std::string_view name) {
  sprite_ = engine().art ? engine().art->find(atlas, name, placeOf(node())) : nullptr;
}
void Image::setSprite(std::string_view path) {
  // Splits at the first slash: "a/b/c" is the name "b/c" in the atlas "a". A path without a slash
  // removes the sprite.
  std::size_t slash = path.find('/');
  if (slash == path.npos)
    sprite_ = nullptr;
  else
    setSprite(path.substr(0, slash), path.substr(slash + 1));
}
void Image::useNativeSize() {
  if (sprite_) node().resize(sprite_->size);
}

void Image::draw(Painter& painter, const Placement& at, float opacity) {
  if (!sprite_ || amount <= 0) return;
  Rect box = node().box();
  if (keepsShape && sprite_->size.x > 0 && sprite_->size.y > 0) {
    // The smaller ratio makes both sides fit: a sprite of 200 by 100 in a box of 100 by 100 is
    // scaled by 0.5 to 100 by 50, and centred.
    float scale = std::min(box.w / sprite_->size.x, box.h / sprite_->size.y);
    Vec2 middle = box.center(), size = sprite_->size * scale;
    box = {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
  }
  Color color = tint.fade(opacity);
  if (amount >= 1) return painter.sprite(*sprite_, at, box, color);

  if (!sprite_->place) return;
  PagePlace place = sprite_->place();
  Rect uv = place.uv;
  auto corner = [&](float x, float y) {  // as shares of the rectangle, from the bottom left
    return Painter::Corner{
        {box.x + x * box.w, box.y + y * box.h}, {uv.x + x * uv.w, uv.y + (1 - y) * uv.h}, color};
  };
  if (fill == Fill::Clock) return drawClock(painter, place.page, at, amount, corner);
  float ends = sprite_->slices.left + sprite_->slices.right;
  if (ends > 0 && fill == Fill::Right) {  // a bar keeps its round ends
    // Never narrower than both ends together, unless the box itself is. With a width of 100, ends
    // of 40 and an amount of 0.2, the bar is 40 wide instead of 20.
    box.w = std::max(box.w * amount, std::min(box.w, ends));
    return painter.sprite(*sprite_, at, box, color);
  }
  // The edge opposite to the direction of growth stays in place. Fill::Left with 0.25 shows the
  // shares from 0.75 to 1, the right quarter. Position and texture are cut alike, so the picture
  // isn't squeezed.
  float left = fill == Fill::Left ? 1 - amount : 0, right = fill == Fill::Right ? amount : 1;
  float low = fill == Fill::Down ? 1 - amount : 0, high = fill == Fill::Up ? amount : 1;
  const Painter::Corner corners[] = {corner(left, low), corner(right, low), corner(right, high),
                                     corner(left, high)};
  const int triangles[] = {0, 1, 2, 0, 2, 3};
  painter.shape(place.page, at, corners, triangles);
}

bool Image::set(std::string_view attribute, std::string_view value) {
  if (attribute == "sprite") {
    setSprite(value);
    // Only a node that has no size yet takes that of the sprite; a size set earlier is kept.
    if (node().size() == Vec2{}) useNativeSize();
  } else if (attribute == "tint") {
    tint = colorOf(value);
  } else if (attribute == "amount") {
    amount = numberOf(value);
  } else if (attribute == "fill") {
    fill = value == "left"    ? Fill::Left
           : value == "up"    ? Fill::Up
           : value == "down"  ? Fill::Down
           : value == "clock" ? Fill::Clock
                              : Fill::Right;
  } else if (attribute == "shape") {
    keepsShape = value == "keep";
  } else {
    return false;
  }
  return true;
}

void ColorBox::draw(Painter& painter, const Placement& at, float opacity) {
  painter.fill(at, node().box(), color.fade(opacity));
}
bool ColorBox::set(std::string_view attribute, std::string_view value) {
  if (attribute != "color") return false;
  color = colorOf(value);
  return true;
}

TAG("image", Image)
TAG("box", ColorBox)
