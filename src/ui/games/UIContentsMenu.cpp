// The menu of the small games. The lottery and the monster race are hidden if the tables allow no entries for
// them.
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/shared/Hub.h"

namespace {

class UIContentsMenu : public Hub {
 public:
  void OnActivated() override {
    openTabOfGuide();
    Hub::OnActivated();
  }

 private:
  bool offers(std::string_view tab) const override {
    if (tab == "CONTENTS_LOTTERY_TICKET") return player().IsContentQuotaOpen(ContentQuotaType::LOTTERY, 1);
    if (tab == "CONTENTS_MONSTER_RACE") return player().IsContentQuotaOpen(ContentQuotaType::MONSTER_RACE, 1);
    return true;
  }
};

COMPONENT(UIContentsMenu)

}  // namespace
