// Shows how much the player has of a material, and how much is needed: green if it is enough, red if it
// isn't.
//
//   material->show(ItemType::GROCERY, stoneId, 100);
//   material->have = [] { return double(Player::Instance->GetItemCount(stoneId)); };
#pragma once

#include <functional>

#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "records/GameEnums.h"

class MaterialCounter : public View {
 public:
  PARTS((Image, icon, "Icon"), (Label, text, "Text"))

  std::function<double()> have;

  // Shows the material's icon, the number that `have` returns, and the number that is needed. If `needed` is
  // 0, only the first number is shown.
  void show(ItemType type, int32 dataId, double needed = 0);

 protected:
  void redraw() override;

 private:
  double needed_ = 0;
};
