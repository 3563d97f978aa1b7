// Covers what isn't open yet and tells when it will be. No touch gets through, whatever lies below or around:
// for most contents this is the only gate.
//
//   <LockCover name="locked"/>   over a panel or a row, as last child
#pragma once

#include <string_view>

#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"

class LockCover : public View {
 public:
  PARTS((Image, cover, ""), (Node, sign, "Sign"), (Image, icon, "Icon"), (Label, text, "Text"))

  // The icon is that of the league that it opens in; without one a lock is shown.
  void lock(std::string_view condition, const Sprite* league = nullptr);
  void open() { node().setActive(false); }
  bool isLocked() const { return node().active(); }

 protected:
  void redraw() override;
};
