// The daily quests, the repeatable ones and the milestones, with their rewards.
#pragma once

#include "app/PopupManager.h"
#include "ui/rewards/QuestList.h"
#include "widgets/TabStrip.h"

class AchievementPopup : public StackPopup {
 public:
  enum class MenuType { DAILY, REPEAT, PERMANENT };

  void ChangeMenu(MenuType type);

  void created() override;
  void OnActivated() override;
  void lateFrame() override;

 private:
  PARTS((TabStrip, menuList), (QuestList, itemList), (Button, btnGetAll))
};
