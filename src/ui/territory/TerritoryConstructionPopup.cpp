// A list of all buildings: their levels, which of them can be built or levelled up now, and what the locked
// ones need.
#include <fmt/ranges.h>

#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/territory/BuildingTexts.h"
#include "ui/territory/TerritoryBuildingPopup.h"

namespace {

class TerritoryConstructionPopup : public StackPopup {
  ROW(ItemWiget, (Button, actionBtn, ""), (Image, iconImg, "ItemIcon"), (Label, name, "Title"),
      (Label, level, "Level"), (Image, stars, "Stars"), (Node, notification, "Notify"),
      (Node, mask, "Locked"), (Label, openCondition, "Locked/Text"))
  ROWS((ItemWiget, itemList))

  void created() override {
    listen(Player::OnTutorialCompleted, [this](AchievementDataId quest) {
      if (quest == AchievementDataId::TUTORIAL_CONSTRUCT_FARM) Hide();
    });
  }

  void redraw() override {
    itemList.fill(tables().GetTerritoryBuildingCount(), [](ItemWiget& card, int place) {
      if (const TerritoryData* row = buildingRow(place + 1)) draw(card, *row);
    });
  }

  static void draw(ItemWiget& card, const TerritoryData& row) {
    const int32 building = row.BuildingId, level = buildingLevel(building);
    card.iconImg->setSprite("UI_Territory", row.IconImg);
    card.name->setText(buildingName(row));
    card.level->setText(formatText("Lv.{0}", level));
    card.stars->amount = static_cast<float>(level) / highestBuildingLevel;
    card.notification->setActive(isBuildingReady(building));

    const BuildingNeeds needs = level == 0 ? needsOf(row) : BuildingNeeds{};
    card.mask->setActive(!needs.areMet());
    card.openCondition->setText(fmt::format("- {} -\n{}", GetText("TEXT_OPEN_CONDITION"),
                                            fmt::join(needTexts(needs, "TEXT_BUILDING_NEEDED_CARD"), "\n")));
    card.actionBtn->clicked = [building] { TerritoryBuildingPopup::Show(building); };
  }
};

COMPONENT(TerritoryConstructionPopup)

}  // namespace
