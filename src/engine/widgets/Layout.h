// Places the shown children of its node one after another, and fits the node to them.
//
//   <column gap="12" pad="20">, <row gap="8" align="start|middle|end">, <grid columns="5" gap="10,14">
//   <row share="yes">: the children share its width evenly
#pragma once

#include "engine/widgets/Arranger.h"

class Layout : public Arranger {
 public:
  enum class Kind { Column, Row, Grid };
  explicit Layout(Kind kind) : kind_(kind) {}

  Vec2 gap;
  Vec2 pad;
  float align = 0.5f;       // across the direction: 0 is left or top, 1 is right or bottom
  int columns = 1;          // of a grid
  bool fits = true;         // the node takes the size of its children in the direction of the layout
  bool fitsAcross = false;  // the node also fits its children across that direction: fits="all"
  bool shares = false;

  void arrange() override;
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  Kind kind_;
};

template <Layout::Kind kind>
struct LayoutOf : Layout {
  LayoutOf() : Layout(kind) {}
};
