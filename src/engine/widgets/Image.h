// Shows a picture of an atlas in its node's rectangle. An image without a sprite is invisible, but still
// takes touches.
#pragma once

#include <string>

#include "engine/Node.h"
#include "engine/art/Sprite.h"

class Image : public Component {
 public:
  enum class Fill { Right, Left, Up, Down, Clock };  // the direction in which a partly shown picture grows

  void setSprite(std::string_view atlas, std::string_view name);
  void setSprite(std::string_view path);  // "atlas/name"
  void setSprite(const Sprite* sprite) { sprite_ = sprite; }
  const Sprite* sprite() const { return sprite_; }
  void useNativeSize();

  Color tint;
  float amount = 1;  // the visible part, from 0 to 1
  Fill fill = Fill::Right;
  bool keepsShape = false;  // fits into the rectangle instead of being stretched

  void draw(Painter& painter, const Placement& at, float opacity) override;
  bool takesTouch() const override { return true; }
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  const Sprite* sprite_ = nullptr;
};

// A rectangle of one colour.
class ColorBox : public Component {
 public:
  Color color;
  void draw(Painter& painter, const Placement& at, float opacity) override;
  bool takesTouch() const override { return true; }
  bool set(std::string_view attribute, std::string_view value) override;
};
