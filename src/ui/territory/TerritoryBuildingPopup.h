// One building: its keeper, the bonuses and conditions of its four levels, and the button to build it or to
// level it up.
//
//   TerritoryBuildingPopup::Show(farmBuilding);
#pragma once

#include <optional>
#include <string>

#include "app/ObjectPool.h"
#include "app/PopupManager.h"
#include "widgets/PriceButton.h"

struct TerritoryData;

class TerritoryBuildingPopup : public StackPopup {
 public:
  static void Show(int32 building);
  void SetData(int32 building);
  int32 building() const { return _buildingId; }

  void created() override;

 protected:
  void redraw() override;
  void OnDeactivated() override { effect_.end(); }

 private:
  ROW(ItemWiget, (Image, picture), (Label, level), (Label, ability), (Node, next), (Node, reached),
      (Node, details), (Node, mask), (Label, openCondition), (Node, taxes), (Label, tax))
  ROWS((ItemWiget, itemList))
  PARTS((Label, buildingName, "Window/Title"), (Image, buildingImg), (Node, lockIcon), (Image, npcImg),
        (Label, npcNameText), (Label, npcDialogueText), (PriceButton, purchaseBtn), (PriceButton, levelUpBtn),
        (Label, leagueNote), (Button, leftArrowBtn), (Button, rightArrowBtn), (Toggle, conditionToggle))

  void drawKeeper(const TerritoryData& row);
  void drawLevel(ItemWiget& line, const TerritoryData& row);
  void drawButtons();
  std::optional<int32> neighbour(int32 step) const;  // the next unlocked building in this direction
  void moveBuilding(int32 step);
  void raise(std::string_view effect);

  int32 _buildingId = 1;
  std::string greeting_;  // the alias of the text that the keeper says
  Lease effect_;
};
