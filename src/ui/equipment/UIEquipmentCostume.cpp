#include "engine/Templates.h"
#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "player/PlayerAccess.h"

namespace {

// Two lists of costumes, and the switch for the hero's helmet.
class UIEquipmentCostume : public View {
  PARTS((Toggle, helmetVisible))

  void created() override {
    helmetVisible->changed = [](bool on) { player().UpdateHelmetVisible(on); };
  }
  void redraw() override {
    if (auto hero = player().GetMainHero()) helmetVisible->setOnSilently(hero->HelmetVisible);
  }
};

}  // namespace

COMPONENT(UIEquipmentCostume)
