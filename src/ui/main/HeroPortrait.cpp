// The player's hero as he looks now. With rides="yes", he sits on his costume's mount, unless the player has
// switched the mount off.
#include "engine/Templates.h"
#include "engine/View.h"
#include "player/PlayerAccess.h"
#include "widgets/UICharacterWidget.h"

namespace {

class HeroPortrait : public View {
 public:
  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute == "rides") rides_ = value == "yes";
    return attribute == "rides";
  }

 protected:
  // Without rides="yes", the mount is never shown, so that the hero's head is always in the same place.
  void redraw() override {
    int32 worn = store().GetEquippedCostumeId(CostumeType::COSTUME);
    const CostumeData* costume = tables().GetCostumeData(CostumeType::COSTUME, worn);
    const bool mounted = !DataGame::Instance->clientStoredData.IsCostumeMountInfo(worn);
    character->show(rides_ ? mountOf(costume, mounted) : MountType::NONE,
                    HeroSkins::of(costume, player().GetMainHero().get()));
  }

 private:
  PARTS((UICharacterWidget, character))
  bool rides_ = false;
};

COMPONENT(HeroPortrait)

}  // namespace
