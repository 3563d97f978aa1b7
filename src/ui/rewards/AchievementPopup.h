// The daily, the repeated and the lifelong quests, and their rewards.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Slider.h"
#include "records/GameEnums.h"
#include "widgets/TabStrip.h"
#include "widgets/UIButton.h"

struct AchievementData;

class AchievementPopup : public StackPopup {
 public:
  enum class MenuType { DAILY, REPEAT, PERMANENT };

  void ChangeMenu(MenuType type);

  void created() override;

 protected:
  void redraw() override;

 private:
  ROW(ItemWiget, (Label, level), (Label, name), (Slider, slider), (Label, repeatCount, "slider/Text"),
      (Node, mask), (Node, ready), (UIButton, rewardBtn), (Label, rewardValue, "reward/Count"),
      (Image, rewardIcon, "reward/ItemIcon"))
  PARTS((TabStrip, menuList), (Button, btnGetAll))
  ROWS((ItemWiget, itemList))

  // A quest at the step that the player stands at.
  struct Quest {
    const AchievementData* data;
    REWARD_STATE state;
    int64 progress;
    int32 tier;
  };

  AchievementType shownType() const;
  std::vector<Quest> quests() const;  // those that can be claimed first, the rewarded ones last
  void draw(ItemWiget& row, const Quest& quest);
  void getAllReward();
};
