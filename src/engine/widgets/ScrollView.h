// Shows a part of a longer list. Its first child is the content, which moves with the finger. A child "Bar"
// shows the position if there is more than fits.
#pragma once

#include "engine/input/Touch.h"

class ScrollView : public DragArea {
 public:
  // The position in the list: 1 is the top (or left), 0 the bottom (or right).
  float position() const;
  void setPosition(float position);
  // Scrolls at once, so that the node is in the middle or as near to it as the list allows.
  void show(const Node& node);

  Node& content() const { return *node().children().front(); }

  void bind() override;
  void lateFrame() override;
  void dragBegan(Vec2 point) override;
  void dragged(Vec2 by, Vec2 point) override;
  void dragEnded() override;
  bool wheeled(float steps, Vec2 point) override;
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  // In the scrolling direction, offset() is how far the content has moved, and room() is how far it can move.
  float offset() const;
  void setOffset(float offset);
  float room() const;

  void showBar();

  bool sideways_ = false;
  bool held_ = false;
  float way_ = 0;    // how far the finger has moved the content in this frame
  float speed_ = 0;  // canvas units per second, after the finger has left the screen
};
