/*
 * Moves a content node within a clipped view by drag, wheel or call. All ways of scrolling end in
 * setOffset(), where 0 is the start and room() the end. During a drag, dragged() collects the
 * distance in `way_`, and lateFrame() turns it into a speed; after the release, lateFrame() lets
 * the content coast or pulls it back from beyond an end. It also keeps the bar up to date.
 */
#include "engine/widgets/ScrollView.h"

#include <algorithm>

#include "engine/Templates.h"
#include "engine/widgets/Arranger.h"

void ScrollView::bind() {
  node().clips = true;
  if (Node* bar = node().child("Bar")) {
    bar->toFront();
    bar->touchable = false;
  }
  if (node().children().empty()) return;
  // Anchors the content at its top (or left), so that it doesn't move when rows are added at the end.
  Node& inner = content();
  Vec2 before = inner.pivot;
  inner.pivot = sideways_ ? Vec2{0, 0.5f} : Vec2{0.5f, 1};
  (sideways_ ? inner.anchorLow.x : inner.anchorLow.y) = sideways_ ? 0 : 1;
  (sideways_ ? inner.anchorHigh.x : inner.anchorHigh.y) = sideways_ ? 0 : 1;
  // Makes up for the moved pivot, from which the children's places count. If it goes from 0.5 to 1
  // in a content 400 high, the origin rises by 200, so the children go down by 200.
  for (Node* child : inner.children()) child->position += (before - inner.pivot) * inner.size();
  setOffset(0);
}

float ScrollView::room() const {
  // Content smaller than the view gives 0, so there is nothing to scroll.
  Vec2 more = content().size() * content().scale - node().size();
  return std::max(0.f, sideways_ ? more.x : more.y);
}

// Returns how far the content has moved. At 0, its top (or left) is at the edge of the view.
float ScrollView::offset() const {
  const Node& inner = content();
  Rect outer = node().box(), box = inner.box();
  return sideways_ ? outer.x - (inner.position.x + box.x * inner.scale.x)
                   : inner.position.y + (box.y + box.h) * inner.scale.y - (outer.y + outer.h);
}
void ScrollView::setOffset(float offset) {
  // Adds the difference to the present offset instead of computing a position, so the anchors
  // don't matter. A growing offset moves the content up, or to the left if sideways.
  Node& inner = content();
  (sideways_ ? inner.position.x : inner.position.y) += (sideways_ ? -1.f : 1.f) * (offset - this->offset());
}

float ScrollView::position() const { return room() > 0 ? 1 - std::clamp(offset() / room(), 0.f, 1.f) : 1; }
void ScrollView::setPosition(float position) {
  // Rows added in this frame count in room() only once they are arranged.
  Arranger::arrangeAll(node());
  speed_ = 0;
  setOffset((1 - std::clamp(position, 0.f, 1.f)) * room());
}

void ScrollView::show(const Node& wanted) {
  Arranger::arrangeAll(node());
  Placement at = node().onCanvas();
  // A view scaled to nothing has no way back from the canvas to its own points.
  if (at.determinant() == 0) return;
  Vec2 middle = at.back(wanted.onCanvas()(wanted.box().center()));
  Vec2 window = node().box().center();
  speed_ = 0;
  // Brings the middle of the node to the middle of the view, as far as the ends allow.
  setOffset(std::clamp(offset() + (sideways_ ? middle.x - window.x : window.y - middle.y), 0.f, room()));
}

void ScrollView::dragBegan(Vec2) {
  held_ = true;
  speed_ = way_ = 0;
}

void ScrollView::dragged(Vec2 by, Vec2) {
  float way = sideways_ ? -by.x : by.y;
  // Beyond the ends, the content follows the finger only half as far.
  if (offset() < 0 || offset() > room()) way /= 2;
  setOffset(offset() + way);
  way_ += way;
}
void ScrollView::dragEnded() { held_ = false; }

bool ScrollView::wheeled(float steps, Vec2) {
  speed_ = 0;
  setOffset(std::clamp(offset() - steps * 120, 0.f, room()));
  return true;
}

void ScrollView::showBar() {
  Node* bar = node().child("Bar");
  if (!bar) return;
  Vec2 window = node().size(), inner = content().size() * content().scale;
  float length = sideways_ ? window.x : window.y, whole = sideways_ ? inner.x : inner.y;
  // Past this check the content is longer than the view, so the division by room() below never
  // meets 0.
  bar->setActive(whole > length + 1);
  if (!bar->active()) return;
  // A view of 400 on a content of 1600 gives a bar of 100, which travels from -150 at the start to
  // 150 at the end.
  float part = std::max(length * length / whole, 60.f);
  float way = (length - part) * (std::clamp(offset() / room(), 0.f, 1.f) - 0.5f);
  Vec2 size = bar->size();
  bar->resize(sideways_ ? Vec2{part, size.y} : Vec2{size.x, part});
  (sideways_ ? bar->position.x : bar->position.y) = sideways_ ? way : -way;
}

void ScrollView::lateFrame() {
  if (node().children().empty()) return;
  showBar();
  if (held_) {  // a finger that stops before it is lifted gives no speed
    // Mixes in the newest frame by 70%, which evens out jumps: from 1000, a frame without movement
    // leaves 300.
    speed_ = delta() > 0 ? lerp(speed_, way_ / delta(), 0.7f) : 0;
    way_ = 0;
    return;
  }
  float now = offset(), wanted = std::clamp(now, 0.f, room());
  if (now != wanted) {  // this also happens when the content has become shorter
    speed_ = 0;
    // The exponential makes the return equally fast at any frame rate: 100 beyond the end become
    // about 50 after 0.05. It would never quite arrive, hence the jump over the last half unit.
    float rest = (now - wanted) * std::exp(-14 * delta());
    return setOffset(std::abs(rest) < 0.5f ? wanted : wanted + rest);
  }
  if (std::abs(speed_) < 20) return;
  setOffset(now + speed_ * delta());
  speed_ *= std::exp(-3.5f * delta());
}

bool ScrollView::set(std::string_view attribute, std::string_view value) {
  if (attribute != "way") return false;
  // Has to be known before bind(), which chooses the pivot and anchors by it.
  sideways_ = value == "sideways";
  return true;
}

TAG("scroll", ScrollView)
