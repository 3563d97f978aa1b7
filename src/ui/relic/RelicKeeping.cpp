// Windows for guarding a relic. No server supports this, so no button opens them.
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "widgets/Counter.h"

namespace {

class RelicBossManagementPopup : public StackPopup {
  PARTS((Counter, diamondText))
  void created() override {
    diamondText->value = [] { return static_cast<double>(account().Diamond); };
  }
};

class RelicGuardianPopup : public StackPopup {
  PARTS((Label, descText))
  void redraw() override {
    descText->setText(
        GetText("TEXT_RELIC_GUARDIAN_DESC", tables().GetRuleServer("RELIC_WAR_GUARDIAN_BUFF_BONUS")));
  }
};

class RelicProtectionTimePurchasePopup : public StackPopup {};
class RelicWithdrawalPopup : public StackPopup {};

}  // namespace

COMPONENT(RelicBossManagementPopup)
COMPONENT(RelicGuardianPopup)
COMPONENT(RelicProtectionTimePurchasePopup)
COMPONENT(RelicWithdrawalPopup)
