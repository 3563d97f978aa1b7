// Covers something that isn't unlocked yet and says when it will be. It stops all touches. For most content,
// nothing else keeps the player from using it too early.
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

  // Shows the cover with this condition, and with the icon `league` if one is given.
  void lock(std::string_view condition, const Sprite* league = nullptr);
  void open() { node().setActive(false); }
  bool isLocked() const { return node().active(); }

 protected:
  void redraw() override;
};
