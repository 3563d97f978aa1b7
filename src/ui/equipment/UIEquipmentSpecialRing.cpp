#include "app/HelpPopup.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"

namespace {

// Shows how much the player has of the two advanced materials.
class UIEquipmentSpecialRing : public StackPopup {
  PARTS((Button, btnHelp))

  void created() override {
    btnHelp->clicked = [] { showHelp("special_ring"); };
  }
};

}  // namespace

COMPONENT(UIEquipmentSpecialRing)
