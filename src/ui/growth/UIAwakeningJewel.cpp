// The jewels: a tab to make them and one to wear them.
#include "engine/Templates.h"
#include "player/Rules.h"
#include "ui/shared/GrowthPanel.h"

namespace {

class UIAwakeningJewel : public GrowthPanel {
  void created() override {
    describe({.opensAt = "CONTENTS_LIMIT_FOR_JEWEL_OPEN"});
    player().ClearNewCraftJewelMarks();
  }
  void updateItemList() override {}  // its two panels look after themselves
};

}  // namespace

COMPONENT(UIAwakeningJewel)
