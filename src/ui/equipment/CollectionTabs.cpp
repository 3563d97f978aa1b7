#include "engine/Templates.h"
#include "ui/shared/StageLock.h"
#include "widgets/TabStrip.h"

namespace {

// Two lists of collections under tabs, each of which is a StageLock.
class CollectionTabs : public View {
  PARTS((TabStrip, menuList))

  StageLock& lockOf(int tab) {
    return *menuList->tabs[static_cast<std::size_t>(tab)].node().get<StageLock>();
  }

  void created() override {
    menuList->mayChoose = [this](int tab) { return lockOf(tab).admits(); };
  }
  void redraw() override {
    for (int tab = 0; tab < std::ssize(menuList->tabs); ++tab) lockOf(tab).refresh();
  }
};

}  // namespace

COMPONENT(CollectionTabs)
