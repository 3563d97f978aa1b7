#include "widgets/RisingNumber.h"

#include <algorithm>

#include "engine/Templates.h"
#include "engine/widgets/Label.h"

namespace {

constexpr float riseSpeed = 70, wholeRise = 50;  // canvas units
constexpr float timeToRead = 0.35f;              // seconds
constexpr float growthSeen = 0.3f, lastOfFade = 0.35f;
constexpr float lineHeight = 1.12f, spaceBeside = 0.5f;  // as shares of the letter size

constexpr double slight = 0.01;  // a number below this share of the largest one is small and grey
constexpr Color slightColor = Color::rgb(0xb4bad2);
constexpr float slightSize = 24, besideStrongest = 0.78f;

int mostOf(RisingNumber::Kind kind) { return kind == RisingNumber::Kind::Dealt ? 3 : 1; }

// The places at which a number looks for space, in this order, as multiples of its own width and height.
constexpr Vec2 tries[] = {{0, 0},  {0, 1},   {0, 2},  {0.5f, 0},  {-0.5f, 0},  {0, -1}, {0.5f, 1}, {-0.5f, 1},
                          {0, 3},  {1, 0},   {-1, 0}, {0.5f, -1}, {-0.5f, -1}, {1, 1},  {-1, 1},   {0, -2},
                          {1, -1}, {-1, -1}, {0, 4},  {1, 2},     {-1, 2},     {0, 5}};

bool overlap(const Rect& a, const Rect& b) {
  return a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h;
}

}  // namespace

bool NumberRoom::coversHero(const Rect& box) const { return overlap(hero, box); }

void RisingNumber::begin(const Look& look, double value) {
  look_ = look;
  value_ = value;
  age_ = 0;
  size_.reset();
  slight_ = gaveWay_ = false;
  share_ = 1;
  node().dim = 0;  // invisible until it has its place
  node().get<Label>()->color = look.color;
}

std::optional<Rect> RisingNumber::box() const {
  if (!size_ || gaveWay_ || !isShown()) return {};
  const Vec2 corner = node().position - *size_ / 2;
  return Rect{corner.x, corner.y, size_->x, size_->y};
}

// Looks for a place in lateFrame(), because the camera has its final position then.
void RisingNumber::lateFrame() {
  fit();
  if (!size_) place();
}

void RisingNumber::fit() {
  const float font = node().get<Label>()->fontSize();
  node().squeeze = look_.size * share_ * room().scale * lerp(1.f, font / usualFont, growthSeen) / font;
  // Keeps the number fully visible until late in its fade: in a half faded text, the outline would show
  // through the letters.
  node().dim = gaveWay_ ? 0 : 1 / std::max(node().opacity, lastOfFade);
}

// All numbers rise before new ones look for a place, so they keep their distances.
void RisingNumber::frame() {
  if (!size_) return;
  age_ += delta();
  node().position.y += riseSpeed * delta();
}

void RisingNumber::giveWay() {
  gaveWay_ = true;
  node().dim = 0;
}

std::vector<RisingNumber*> RisingNumber::others() const {
  std::vector<RisingNumber*> seen;
  for (const Node* sibling : node().parent()->children())
    if (auto* other = sibling->get<RisingNumber>(); other && other->box()) seen.push_back(other);
  return seen;
}

const NumberRoom& RisingNumber::room() const {
  static const NumberRoom whole;
  const auto* room = node().parent()->get<NumberRoom>();
  return room ? *room : whole;
}

void RisingNumber::fadeAway() {
  slight_ = true;
  share_ = 1;
  look_.size = std::min(look_.size, slightSize);
  node().get<Label>()->color = slightColor;
}

void RisingNumber::compareWith(const std::vector<RisingNumber*>& others) {
  if (look_.kind == Kind::Word) return;
  for (RisingNumber* other : others) {
    if (other->look_.kind == Kind::Word) continue;
    if (other->value_ < value_)
      other->yieldTo(value_);
    else
      yieldTo(other->value_);
  }
}

void RisingNumber::yieldTo(double stronger) {
  if (value_ < stronger * slight)
    fadeAway();
  else if (look_.kind == Kind::Dealt && !slight_)
    share_ = besideStrongest;
}

// If there are too many numbers of this kind, removes one that has been read, or else a smaller one that was
// placed in the same frame. Returns false if this number should be removed instead, because it repeats
// another one or is too small.
bool RisingNumber::makeRoomAmong(const std::vector<RisingNumber*>& others) {
  std::vector<RisingNumber*> kin;
  std::ranges::copy_if(others, std::back_inserter(kin),
                       [this](auto* other) { return other->look_.kind == look_.kind; });
  auto saysTheSame = [this](auto* other) { return other->value_ == value_ && other->age_ < timeToRead; };
  if (look_.kind != Kind::Word && std::ranges::any_of(kin, saysTheSame)) return false;
  if (std::ssize(kin) < mostOf(look_.kind)) return true;
  if (slight_) return false;
  RisingNumber* leaves = std::ranges::max(kin, {}, &RisingNumber::age_);
  if (leaves->age_ < timeToRead) {
    leaves = std::ranges::min(kin, {}, [](auto* other) { return std::pair(other->age_ > 0, other->value_); });
    if (leaves->age_ > 0 || leaves->value_ >= value_) return false;
  }
  leaves->giveWay();
  return true;
}

void RisingNumber::place() {
  const std::vector<RisingNumber*> near = others();
  const NumberRoom& room = this->room();
  size_ = Vec2();
  compareWith(near);
  if ((slight_ && room.scale < 1) || !makeRoomAmong(near)) return giveWay();
  fit();

  Label& label = *node().get<Label>();
  const float letters = label.fontSize() * node().squeeze;
  const Vec2 size{label.preferredSize().x * node().squeeze + letters * spaceBeside, letters * lineHeight};
  const Rect& area = room.area;

  auto within = [&](Vec2 corner) {
    return Vec2{std::max(area.x, std::min(corner.x, area.x + area.w - size.x)),
                std::max(area.y, std::min(corner.y, area.y + area.h - size.y))};
  };
  const Vec2 wanted = within(node().position - size / 2);
  for (Vec2 aside : tries) {
    const Vec2 corner = within(wanted + aside * (size + Vec2{1, 1}));
    const Rect here{corner.x, corner.y, size.x, size.y};
    auto isInTheWay = [&here](const RisingNumber* other) {
      return other->box() && overlap(*other->box(), here);
    };
    if (room.coversHero({here.x, here.y, here.w, here.h + wholeRise})) continue;
    if (std::ranges::any_of(near, isInTheWay)) continue;
    node().position = here.center();
    size_ = size;
    return;
  }
  giveWay();
}

COMPONENT(NumberRoom)
COMPONENT(RisingNumber)
