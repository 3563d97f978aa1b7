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
  virtual const AchievementData* findQuest() = 0;  // the first quest that wasn't rewarded, or null
  // If this returns an empty text, the panel isn't changed.
  virtual std::string nameOfQuest(const AchievementData& quest) const = 0;
  virtual bool showsCount(const AchievementData&) const { return true; }
  virtual bool claim() = 0;
  virtual void lead(const AchievementData&) {}  // called for a tap while the quest isn't reached
  virtual void update();                        // called in each frame, except during challenges

  const AchievementData* shownQuest() const;
  void showAndHide(bool show) { node().scale = show ? Vec2{1, 1} : Vec2{}; }

 private:
  PARTS((Button, getBtn), (Node, frameProgress), (Node, frameCompleted), (Label, nameText),
        (Image, rewardIcon), (Label, valueText), (Slider, progress), (Node, completedEffectPos))

  // The state that the panel shows. The series is only searched when it changes.
  struct Standing {
    int32 quest = 0;
    std::optional<int64> count;  // none without a record
    REWARD_STATE state = REWARD_STATE::NOT_YET;
    int translation = 0;
    bool operator==(const Standing&) const = default;
  };
  Standing standingOf(int32 quest) const;
  void draw(const AchievementData& quest);
  void getReward();

  Standing shown_;
  bool hide_ = false;  // hidden by the battle mode
};
