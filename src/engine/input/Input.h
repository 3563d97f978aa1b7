// Sends fingers, mouse and keys to the widgets that they are meant for.
#pragma once

#include <string>

#include "base/Event.h"
#include "engine/input/Touch.h"

class TextInput;

class Input {
 public:
  explicit Input(Engine& engine) : engine_(engine) {}

  Event<Vec2> touched;  // each press, whichever widget gets it
  Event<> back;         // the back key, Escape on a keyboard
  Event<int> key;       // any other key that no text field uses, by its SDL code

  void press(Vec2 point);
  void move(Vec2 point);
  // If `mayTap` is false, the press ends without a tap, because the player hasn't lifted the finger.
  void release(Vec2 point, bool mayTap = true);
  void pinch(float wider, Vec2 middle);
  void wheel(float steps, Vec2 point);
  void typed(std::string_view text);
  void composing(std::string_view text);  // text that an input method hasn't confirmed yet

  // hit() returns the node that a press at this point would reach. answering() returns the widget that would
  // react to the press.
  Node* hit(Vec2 point) const;
  TouchArea* answering(Vec2 point) const;
  // Presses and releases in the middle of the node, as a finger would: anything that covers the node gets the
  // tap.
  void tap(const Node& node);

  bool isPressed() const { return down_; }
  Vec2 point() const { return point_; }

  TextInput* focused() const { return focus_.get(); }
  void focus(TextInput* input);

 private:
  template <class Area>
  Area* areaAt(Vec2 point) const;
  bool isUnseen(const TouchArea& widget, Vec2 point) const;
  void keyDown(int code);
  friend class Shell;

  Engine& engine_;
  bool down_ = false;
  Vec2 point_, start_;
  struct {
    Weak<TouchArea> widget;
    std::string name;
    Vec2 point;
    double time = -1;
  } lastTap_;
  Weak<TouchArea> target_;
  Weak<DragArea> around_;  // gets the finger's movements once they are a drag
  Weak<DragArea> drag_;
  Weak<TextInput> focus_;
};
