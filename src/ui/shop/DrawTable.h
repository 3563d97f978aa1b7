// What a draw has yielded, as cards. They are dealt face down and turn over from the plainest to the best,
// which is then held up above the others. A rare one keeps the player waiting, and is celebrated.
#pragma once

#include <vector>

#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "widgets/ItemFrame.h"

class DrawTable : public View {
 public:
  struct Prize {
    ItemSlot slot;
    bool rare = false;
  };

  void clear() { layOut({}, true); }
  // Cards that are `open` come face up.
  void layOut(std::vector<Prize> prizes, bool open);
  bool dealNext();  // false when all lie there

  void frame() override;

 private:
  ROW(Card, (ItemFrame, face), (Node, back), (Node, shine))
  ROWS((Card, itemList))
  PARTS((Node, waiting), (Node, showcase), (ItemFrame, best), (Label, bestName), (Image, rays), (Node, rare))

  void place(Card& card, std::size_t index) const;
  void animate(Card& card, std::size_t index);
  void holdUpBest();

  std::vector<Prize> prizes_;
  std::vector<float> turnsAt_;  // seconds after they were laid out
  std::size_t dealt_ = 0, best_ = 0;
  float age_ = 0;
};
