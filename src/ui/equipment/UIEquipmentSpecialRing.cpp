#include "app/HelpPopup.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"

namespace {

// There are no special rings yet. This window only shows how much the player has of the two materials for
// them.
class UIEquipmentSpecialRing : public StackPopup {
  PARTS((Button, btnHelp))

  void created() override {
    btnHelp->clicked = [] { showHelp("special_ring"); };
  }
};

}  // namespace

COMPONENT(UIEquipmentSpecialRing)
