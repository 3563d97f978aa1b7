#include "engine/input/Input.h"

#include <SDL_keycode.h>

#include "engine/Engine.h"
#include "engine/widgets/TextInput.h"

namespace {

constexpr float dragStart = 18;  // canvas units: smaller movements of a finger are still a tap
// The longest time and way between the two taps of a double tap.
constexpr double doubleTapSeconds = 0.5;
constexpr float doubleTapWay = 60;  // canvas units

bool inside(const Node& node, Vec2 point) {
  Placement at = node.onCanvas();
  return at.determinant() != 0 && node.box().contains(at.back(point));
}

Node* topmost(Node& node, const Placement& parent, Vec2 point) {
  if (!node.shown() || !node.touchable || node.opacity <= 0) return nullptr;
  Placement at = parent * node.placement();
  if (at.determinant() == 0) return nullptr;
  bool within = node.box().contains(at.back(point));
  if (within || !node.clips)
    for (std::size_t i = node.children().size(); i-- > 0;)
      if (Node* found = topmost(*node.children()[i], at, point)) return found;
  if (!within) return nullptr;
  for (const auto& component : node.components())
    if (component->takesTouch()) return &node;
  return nullptr;
}

}  // namespace

Node* Input::hit(Vec2 point) const { return topmost(engine_.root(), {}, point); }

template <class Area>
Area* Input::areaAt(Vec2 point) const {
  return TouchArea::nearest<Area>(hit(point));
}
TouchArea* Input::answering(Vec2 point) const { return areaAt<TouchArea>(point); }

// Returns whether this press is the second tap of a double tap and must not act on the widget, because the
// player hasn't seen yet what it does now. If the first tap has replaced its widget by this one, the names
// tell whether they do the same: the exits of several windows are at the same place.
bool Input::isUnseen(const TouchArea& widget, Vec2 point) const {
  const TouchArea* last = lastTap_.widget.get();
  const bool isOwn = last == &widget;
  if (engine_.time.realNow - lastTap_.time >= doubleTapSeconds) return false;
  if (!isOwn && (point - lastTap_.point).length() >= doubleTapWay) return false;
  const bool isReplacement = !(last && last->node().shown()) && widget.node().name != lastTap_.name;
  return isReplacement || widget.doubleTap == TouchArea::DoubleTap::No ||
         (widget.doubleTap == TouchArea::DoubleTap::Own && !isOwn);
}

void Input::press(Vec2 point) {
  if (down_) return;  // ignores a second finger
  down_ = true;
  point_ = start_ = point;
  drag_ = nullptr;
  target_ = answering(point);
  around_ = areaAt<DragArea>(point);
  if (target_ && isUnseen(*target_, point)) target_ = nullptr;
  if (focus_ && target_.get() != static_cast<TouchArea*>(focus_.get())) focus(nullptr);
  touched(point);
  if (target_) Engine::guard("press", [&] { target_->pressed(point); });
}

void Input::move(Vec2 point) {
  if (!down_) return;
  Vec2 by = point - point_;
  point_ = point;
  if (!drag_ && (point - start_).length() > dragStart) {
    drag_ = around_;
    if (drag_) Engine::guard("drag", [&] { drag_->dragBegan(start_); });
  }
  if (drag_) Engine::guard("drag", [&] { drag_->dragged(by, point); });
  if (target_) Engine::guard("move", [&] { target_->moved(point, inside(target_->node(), point)); });
}

void Input::release(Vec2 point, bool mayTap) {
  if (!down_) return;
  down_ = false;
  point_ = point;
  bool tapped = mayTap && target_ && !drag_ && inside(target_->node(), point);
  if (drag_) Engine::guard("drag", [&] { drag_->dragEnded(); });
  // A tap on a list does nothing. The player may have missed a button there, and taps again.
  if (tapped && !dynamic_cast<DragArea*>(target_.get()))
    lastTap_ = {target_, target_->node().name, point, engine_.time.realNow};
  if (target_) Engine::guard("release", [&] { target_->released(point, tapped); });
  target_ = nullptr;
  drag_ = nullptr;
}

void Input::pinch(float wider, Vec2 middle) {
  if (auto* area = areaAt<DragArea>(middle)) Engine::guard("pinch", [&] { area->pinched(wider, middle); });
}

void Input::wheel(float steps, Vec2 point) {
  auto* area = areaAt<DragArea>(point);
  if (area)
    Engine::guard("wheel", [&] {
      if (!area->wheeled(steps, point)) area->pinched(steps * 15, point);
    });
}

void Input::tap(const Node& node) {
  Vec2 middle = node.onCanvas()(node.box().center());
  press(middle);
  release(middle);
}

void Input::focus(TextInput* input) {
  if (focus_ == input) return;
  Weak<TextInput> before = focus_;
  focus_ = input;
  if (before) before->focusChanged();
  if (input) input->focusChanged();
}

void Input::typed(std::string_view text) {
  if (focus_) focus_->typed(text);
}
void Input::composing(std::string_view text) {
  if (focus_) focus_->composing(text);
}
void Input::keyDown(int code) {
  if (focus_ && focus_->keyDown(code)) return;
  if (code == SDLK_AC_BACK || code == SDLK_ESCAPE) return back();
  key(code);
}
