// The head of the player's hero in what he wears now, in the middle of its node.
#include "engine/Templates.h"
#include "engine/View.h"
#include "player/Rules.h"
#include "widgets/UICharacterWidget.h"

namespace {

class HeroPortrait : public View {
 public:
  void created() override {
    redrawOn(Player::OnCostumeChanged);
    redrawOn(Player::OnAppearanceChanged);
  }

 protected:
  // On foot whatever he rides, so that every head is at the same place.
  void redraw() override {
    int32 worn = store().GetEquippedCostumeId(CostumeType::COSTUME);
    character->show(MountType::NONE, HeroSkins::of(tables().GetCostumeData(CostumeType::COSTUME, worn)));
  }

 private:
  PARTS((UICharacterWidget, character))
};

COMPONENT(HeroPortrait)

}  // namespace
