// Who answers touches. A press goes to the topmost node that takes touches, from there up to the first
// component of this kind, and stays with it until the finger leaves the screen.
#pragma once

#include "engine/Node.h"

class TouchArea : public Component {
 public:
  bool takesTouch() const override { return true; }
  // False while touches are for what is around it.
  virtual bool answers() const { return true; }

  // Points are those of the canvas.
  virtual void pressed(Vec2 /*point*/) {}
  virtual void moved(Vec2 /*point*/, bool /*inside*/) {}
  // `tapped`: the finger left it where it was, and no list around took the movement for scrolling.
  virtual void released(Vec2 /*point*/, bool /*tapped*/) {}

  // The nearest one of a kind that answers, on this node or on one around it.
  template <class Area>
  static Area* nearest(const Node* node) {
    for (; node; node = node->parent())
      if (auto* area = node->get<Area>(); area && area->answers()) return area;
    return nullptr;
  }
};

// Takes movements of a press within it, its own and those of widgets in it.
class DragArea : public TouchArea {
 public:
  virtual void dragBegan(Vec2 /*point*/) {}
  virtual void dragged(Vec2 /*by*/, Vec2 /*point*/) {}
  virtual void dragEnded() {}
  // Two fingers, or the wheel: how much further apart the fingers are now.
  virtual void pinched(float /*wider*/, Vec2 /*middle*/) {}
  virtual bool wheeled(float /*steps*/, Vec2 /*point*/) { return false; }
};
