// The taxes since the last collection, and the button that collects them.
#include "app/Amounts.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "player/PlayerAccess.h"
#include "player/account/Quota.h"
#include "player/territory/Buildings.h"
#include "ui/shared/RewardFlight.h"

namespace {

class TerritoryTaxPopup : public StackPopup {
  ROW(ItemWiget, (Image, iconImg, "IconFrame/Icon"), (Label, name, "BuildingName"),
      (Label, rewardValue, "RewardValue"), (Node, mask, "Locked"))
  ROWS((ItemWiget, itemList))
  PARTS((Label, totalTaxPerMin), (Label, totalRewardText), (Label, totalMinuteText), (Node, waitNote),
        (Button, btnGetAll))

  void created() override {
    btnGetAll->clicked = [this] { getReward(); };
  }

  void frame() override { dirty(); }  // the taxes grow each minute

  void redraw() override {
    std::vector<const TerritoryData*> payers;
    // The castle is left out, so the list starts at the building after it. Building numbers run up
    // to and including the count, and a building without a row gets no card.
    for (int32 building = castleBuilding + 1; building <= tables().GetTerritoryBuildingCount(); ++building)
      if (const TerritoryData* row = buildingRow(building)) payers.push_back(row);
    itemList.fill(payers, [](ItemWiget& card, const TerritoryData* row) {
      card.iconImg->setSprite("UI_Territory", row->IconImg);
      card.name->setText(formatText("[Lv{0}] {1}", row->Level, GetText(row->NameAlias)));
      card.rewardValue->setText(GetText("TEXT_TERRITORY_TAX_REWARD_PER_MINUTE", row->TaxRewardPerMinute));
      // A building that yields nothing keeps its card, but its reward is dimmed.
      card.rewardValue->node().opacity = row->TaxRewardPerMinute > 0 ? 1 : 0.45f;
      card.mask->setActive(buildingLevel(row->BuildingId) == 0);
    });

    // The texts and the button use this one result, so that amount, minutes and rate belong to the
    // same moment.
    const Tax tax = taxDue();
    totalRewardText->setText(ToMoneyString(tax.diamonds()));
    totalMinuteText->setText(GetText("TEXT_TAX_COLLECTION_LATEST_TIME", tax.minutes));
    totalTaxPerMin->setText(GetText("TEXT_TOTAL_TAX_PER_MINUTE", tax.perMinute));
    // The note depends on the quota alone, while the button follows canCollect.
    waitNote->setActive(Quota{ContentQuotaType::TERRITORY_TAX}.left() < 1);
    btnGetAll->setInteractable(tax.canCollect());
  }

  void getReward() {
    // The amount is read before collecting, because the tax due counts from the last collection
    // and would start anew afterwards.
    const RewardData due{ItemType::DIAMOND, 0, static_cast<double>(taxDue().diamonds())};
    // The rewards fly only if the collection succeeded, and they start from the total that the
    // player has just been shown.
    if (player().GetTerritoryTax()) showRewardFlight(due, totalRewardText->node().canvasPosition());
  }
};

COMPONENT(TerritoryTaxPopup)

}  // namespace
