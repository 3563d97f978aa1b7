// The panel above the field with the next quest of a series, its progress and its reward, which can be
// claimed there. It disappears after the last quest.
#pragma once

#include <optional>

#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "records/GameEnums.h"

struct AchievementData;

class QuestWidget : public View {
 public:
  void created() override;
  void frame() final;

 protected:
  virtual const AchievementData* findQuest() = 0;  // the first one whose reward wasn't claimed, or null
  // Returns the quest's name. If it is empty, the panel keeps the old name and reward.
  virtual std::string nameOfQuest(const AchievementData& quest) const = 0;
  virtual bool showsCount(const AchievementData&) const { return true; }
  virtual bool claim() = 0;
  virtual void lead(const AchievementData&) {}  // called for a tap on a quest that isn't reached yet
  virtual void update();                        // called in each frame, except during challenges

  const AchievementData* shownQuest() const;
  void showAndHide(bool show) { node().scale = show ? Vec2{1, 1} : Vec2{}; }

 private:
  PARTS((Button, getBtn), (Node, frameProgress), (Node, frameCompleted), (Label, nameText),
        (Image, rewardIcon), (Label, valueText), (Slider, progress), (Node, completedEffectPos))

  // What the panel shows now. The next quest is only searched for when one of these values has changed.
  struct Standing {
    int32 quest = 0;
    std::optional<int64> count;  // empty if the player has no record of the quest
    REWARD_STATE state = REWARD_STATE::NOT_YET;
    int translation = 0;
    bool operator==(const Standing&) const = default;
  };
  Standing standingOf(int32 quest) const;
  void draw(const AchievementData& quest);
  void getReward();

  Standing shown_;
  bool hide_ = false;  // during challenges
};
