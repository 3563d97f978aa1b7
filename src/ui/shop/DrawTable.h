// Shows the results of a draw as cards. They are dealt face down and turned over from the most common to the
// best. The best card is then shown large. If it is rare, it is turned over later, and a fanfare is played.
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
  // With `open`, the cards are face up at once.
  void layOut(std::vector<Prize> prizes, bool open);
  bool dealNext();  // false when all cards are on the table

  void frame() override;

 private:
  ROW(Card, (ItemFrame, face), (Node, back), (Node, shine))
  ROWS((Card, itemList))
  PARTS((Node, waiting), (Node, goddess), (Node, showcase), (ItemFrame, best), (Label, bestName),
        (Image, rays), (Node, rare))

  void place(Card& card, std::size_t index) const;
  void animate(Card& card, std::size_t index);
  void holdUpBest();

  std::vector<Prize> prizes_;
  std::vector<float> turnsAt_;  // seconds after layOut()
  std::size_t dealt_ = 0, best_ = 0;
  float age_ = 0;
};
