// The jewels, with a tab for making them and one for using them.
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/shared/GrowthPanel.h"

namespace {

class UIAwakeningJewel : public GrowthPanel {
  void created() override {
    describe({.opensAt = "CONTENTS_LIMIT_FOR_JEWEL_OPEN"});
    player().ClearNewCraftJewelMarks();
  }
  void updateItemList() override {}  // its two panels update themselves
};

}  // namespace

COMPONENT(UIAwakeningJewel)
