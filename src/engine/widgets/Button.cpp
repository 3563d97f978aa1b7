/*
 * Turns touches into clicks and switches. A press, and each move that follows, goes through
 * sink(), which animates the node's squeeze; the release lets go and, if it was a tap, runs the
 * callback before the sound. A toggle sends its later changes through change(), which updates its
 * children, has the group switch the others off and only then calls `changed`. The value of
 * `enabled` is just stored until bind() applies it.
 */
#include "engine/widgets/Button.h"

#include "engine/Attributes.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/widgets/Image.h"

void Button::setInteractable(bool interactable) {
  if (interactable_ == interactable) return;
  interactable_ = interactable;
  auto* image = node().get<Image>();
  bool hasOther = image && !offSprite_.empty();
  if (hasOther && !interactable) {
    // Keeps the sprite shown at this moment, so that enabling the button can put it back.
    onSprite_ = image->sprite();
    image->setSprite(offSprite_);
  } else if (hasOther && onSprite_) {
    image->setSprite(onSprite_);
  }
  if (!hasOther)
    node().dim = interactable ? 1.f : 0.5f;
  else  // the `off` sprite is enough: dim the children only a little, so that the price stays readable
    for (Node* child : node().children()) child->dim = interactable ? 1.f : 0.9f;
}

void Button::click() {
  if (!interactable_) return;
  if (auto call = clicked) call();  // a copy: the call may set another one, or destroy this button
  if (!sound.empty() && engine().playSound) engine().playSound(sound);
}

void Button::sink(bool down) {
  // moved() may repeat the same state many times; without this check, each call would start the
  // animation again.
  if (down_ == down) return;
  down_ = down;
  Node& button = node();
  engine().tweens.play(change<float>(
      *this, [&] { return button.squeeze; }, [&](float v) { button.squeeze = v; }, down ? 0.94f : 1.f,
      down ? 0.05 : 0.12, Ease::QuadOut));
}

void Button::pressed(Vec2) {
  if (interactable_) sink(true);
}
void Button::moved(Vec2, bool inside) { sink(inside && interactable_); }
void Button::released(Vec2, bool tapped) {
  sink(false);
  if (tapped) click();
}
void Button::hidden() {
  // The animation has to end first, or it would go on writing to `squeeze` after the reset.
  // Clearing `down_` lets sink() accept the next press.
  engine().tweens.killOf(*this);
  down_ = false;
  node().squeeze = 1;
}

bool Button::set(std::string_view attribute, std::string_view value) {
  if (attribute == "sound")
    sound = value;
  else if (attribute == "enabled")
    enabledAtFirst_ = ::isOn(value);
  else if (attribute == "off")
    offSprite_ = value;
  else if (attribute == "doubleTap")
    doubleTap = value == "no" ? DoubleTap::No : value == "own" ? DoubleTap::Own : DoubleTap::Yes;
  else
    return false;
  return true;
}
// Waits until here because the change needs the `off` sprite, which may be read after `enabled`.
void Button::bind() { setInteractable(enabledAtFirst_); }

void Toggle::bind() { show(); }

void Toggle::show() {
  if (Node* on = node().child("On")) on->setActive(on_);
  if (Node* off = node().child("Off")) off->setActive(!on_);
}

void Toggle::change(bool on, bool silently) {
  if (on_ == on) return;
  on_ = on;
  show();
  // Only turning on reaches the group, so the change(false) calls it makes don't come back to it.
  // If B is turned on while A is on, A reports false before B reports true.
  if (on)
    if (auto* group = node().above<ToggleGroup>()) group->turnedOn(*this, silently);
  if (silently) return;
  if (auto call = changed) call(on);
}

void Toggle::setOn(bool on) { change(on, false); }
void Toggle::setOnSilently(bool on) { change(on, true); }

void Toggle::released(Vec2, bool tapped) {
  if (!tapped || !interactable) return;
  auto* group = node().above<ToggleGroup>();
  // Only taps are held back here: setOn(false) can still leave the whole group off.
  if (on_ && group && !group->mayAllBeOff) return;
  setOn(!on_);
  if (!sound.empty() && engine().playSound) engine().playSound(sound);
}

bool Toggle::set(std::string_view attribute, std::string_view value) {
  if (attribute == "on")
    on_ = ::isOn(value);
  else if (attribute == "sound")
    sound = value;
  else
    return false;
  return true;
}

bool ToggleGroup::set(std::string_view attribute, std::string_view value) {
  if (attribute != "allOff") return false;
  mayAllBeOff = ::isOn(value);
  return true;
}

void ToggleGroup::turnedOn(Toggle& on, bool silently) {
  node().eachBelow<Toggle>([&](Toggle& other) {
    if (&other != &on) other.change(false, silently);
  });
}

TAG("button", Image, Button)
TAG("toggle", Image, Toggle)
TAG("choice", ToggleGroup)
