// The shop in the territory, where the player pays with Vorn Points.
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/shared/Hub.h"

namespace {

class UIVornShopMenu : public Hub {
  void OnActivated() override {
    Hub::OnActivated();
    Change().tutorial(TutorialQuestType::VORN_SHOP);
  }
  bool offers(std::string_view tab) const override {
    return tab != "VORN_SHOP_PACKAGE" || isOpen("CONTENTS_LIMIT_FOR_PACKAGE");
  }
};

}  // namespace

COMPONENT(UIVornShopMenu)
