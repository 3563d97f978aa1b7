// Widgets that react to touches. A press goes to the topmost node that takes touches, and from there up to
// the first TouchArea that reacts. That one keeps the touch until the finger leaves the screen.
#pragma once

#include "engine/Node.h"

class TouchArea : public Component {
 public:
  // Whether the second tap of a double tap acts here: always, only if the first one was on this widget, too,
  // or never. docs/engine.md says when to use which.
  enum class DoubleTap { Yes, Own, No };
  DoubleTap doubleTap = DoubleTap::Yes;

  bool takesTouch() const override { return true; }
  // Whether the widget reacts to touches now. If it doesn't, a widget around it gets them.
  virtual bool answers() const { return true; }

  // All points are canvas points.
  virtual void pressed(Vec2 /*point*/) {}
  virtual void moved(Vec2 /*point*/, bool /*inside*/) {}
  // `tapped`: the finger is still on the widget, and no DragArea has used its movement.
  virtual void released(Vec2 /*point*/, bool /*tapped*/) {}

  // Returns the nearest component of the type `Area` that reacts, on this node or on one of its parents.
  template <class Area>
  static Area* nearest(const Node* node) {
    for (; node; node = node->parent())
      if (auto* area = node->get<Area>(); area && area->answers()) return area;
    return nullptr;
  }
};

// Gets the movements of a finger that has pressed this area or a widget in it.
class DragArea : public TouchArea {
 public:
  virtual void dragBegan(Vec2 /*point*/) {}
  virtual void dragged(Vec2 /*by*/, Vec2 /*point*/) {}
  virtual void dragEnded() {}
  // Called when two fingers move, or when the mouse wheel turns and wheeled() returns false. `wider` is how
  // much the distance between the fingers has grown, in canvas units.
  virtual void pinched(float /*wider*/, Vec2 /*middle*/) {}
  virtual bool wheeled(float /*steps*/, Vec2 /*point*/) { return false; }
};
