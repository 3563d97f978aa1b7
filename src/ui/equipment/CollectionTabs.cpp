#include "engine/Templates.h"
#include "ui/shared/StageLock.h"
#include "widgets/TabStrip.h"

namespace {

// Two lists of collections with tabs. A tab only opens when the player has reached its stage.
class CollectionTabs : public View {
  PARTS((TabStrip, menuList))

  void created() override {
    menuList->mayChoose = [this](int tab) {
      return menuList->tabs[static_cast<std::size_t>(tab)].node().get<StageLock>()->admitsOrToast();
    };
  }
};

}  // namespace

COMPONENT(CollectionTabs)
