// A window onto a list that is longer. Its first child is the content; it hangs from the top and moves with
// the finger. A child "Bar" shows where the window stands, while there is more than fits.
#pragma once

#include "engine/input/Touch.h"

class ScrollView : public DragArea {
 public:
  // 1 is the top, 0 the bottom.
  float position() const;
  void setPosition(float position);
  // Brings the node into view.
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
  // Along the one direction that it scrolls in: how far the content has moved, and how far it may.
  float offset() const;
  void setOffset(float offset);
  float room() const;

  void showBar();

  bool sideways_ = false;
  bool held_ = false;
  float way_ = 0;    // moved by the finger in this frame
  float speed_ = 0;  // canvas units a second, after the finger has left
};
