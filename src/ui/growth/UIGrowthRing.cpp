// Shows all orbs (`Ring` in code) and their copies. The player draws orbs until all collections have their
// highest level. After that, spare copies can be exchanged for diamonds.
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/growth/Copies.h"
#include "ui/main/Navigation.h"
#include "ui/shared/GrowthEffects.h"
#include "ui/shared/GrowthPanel.h"
#include "widgets/PriceButton.h"
#include "widgets/UIButton.h"

namespace {

constexpr int32 shopId = 1;

class UIGrowthRing : public GrowthPanel {
  ROW(ItemWiget, (Image, icon, "ItemIcon"), (Node, unknown), (Node, innerFrame, "InnerFrame"),
      (Label, count, "InnerFrame/Count"))
  ROWS((ItemWiget, itemList))
  PARTS((PriceButton, summonBtn), (UIButton, summonHold, "summonBtn"), (Button, collectionBtn),
        (Node, ready, "collectionBtn/Notify"), (Button, extractionBtn))

  void created() override {
    describe({.opensAt = "CONTENTS_LIMIT_FOR_RING", .help = "ring"});
    summonHold->SetAction([this](int count) { summonRing(count); });
    extractionBtn->clicked = [] { player().ExtractRingCost(); };
    collectionBtn->clicked = [] { openPopup("RingCollectionPopup"); };
  }

  void summonRing(int count) {
    if (player().IsAllRingCollectionMaxLevel()) return toast("TEXT_ALL_RING_COLLECTION_MAX_LEVEL");
    const RewardData last = player().DrawRing(shopId, count);
    if (last.DataId > 0)
      CreateEffectFromObjectPool(itemList[static_cast<std::size_t>(last.DataId - 1)].node(),
                                 "UIEffect/MagicEnchantRed", enchantSeconds);
  }

  void updateItemList() override {
    const auto rings = tables().GetRingDatas();
    itemList.fill(rings, show);
    ready->setActive(std::ranges::any_of(tables().GetRingCollections(),
                                         [](const auto& row) { return ringStep(row).canTake(); }));

    const bool complete = player().IsAllRingCollectionMaxLevel();
    summonBtn->node().setActive(!complete);
    extractionBtn->node().setActive(complete);
    extractionBtn->setInteractable(
        std::ranges::any_of(rings, [](const auto& ring) { return ringCount(ring.DataId) > 0; }));
    const ShopData* shop = tables().GetShopData(ShopType::SHOP_RING, shopId);
    if (!shop) return;
    const Price price = player().GetShopPrice(*shop);
    summonBtn->name->setAlias(shop->NameAlias);
    summonBtn->setPrice(price);
    setPaysWith(price);
  }

  static void show(ItemWiget& slot, const RingData& ring) {
    const bool known = store().GetRing(ring.DataId) != nullptr;
    slot.unknown->setActive(!known);
    slot.icon->node().setActive(known);
    slot.innerFrame->setActive(known);
    slot.icon->setSprite("UI_Ring", ring.IconImg);
    slot.count->setText(formatText("x{0}", ringCount(ring.DataId)));
  }
};

}  // namespace

COMPONENT(UIGrowthRing)
