// The quests of one type with their progress and rewards. Those that can be claimed come first, the claimed
// ones last.
//
//   <QuestList name="itemList" type="ACHIEVEMENT_EVENT"/>
#pragma once

#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "records/GameEnums.h"
#include "widgets/UIButton.h"

struct AchievementData;

class QuestList : public View {
 public:
  void show(AchievementType type);
  bool hasReward() const;
  void claimAll(const Node& from);

  bool set(std::string_view attribute, std::string_view value) override;

 protected:
  ROW(ItemWiget, (Label, level), (Label, name), (Slider, slider), (Label, repeatCount, "slider/Text"),
      (Node, mask), (Node, check), (Label, completedText), (Node, ready), (UIButton, rewardBtn),
      (Label, rewardValue, "reward/Count"), (Image, rewardIcon, "reward/ItemIcon"))

  // A quest at its current step.
  struct Quest {
    const AchievementData* data;
    REWARD_STATE state;
    int64 progress;
    int32 tier;
  };

  void redraw() override;
  virtual void drawRow(ItemWiget& row, const Quest& quest);
  virtual int rank(const Quest& quest) const;  // the lowest rank comes first

 private:
  ROWS((ItemWiget, itemList, ""))

  std::vector<Quest> quests() const;

  AchievementType type_ = AchievementType::ACHIEVEMENT_DAILY;
};
