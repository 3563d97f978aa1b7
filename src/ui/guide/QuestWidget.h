// The panel over the hunting field and the league that shows the next quest of a chain, with its progress and
// its reward, and claims it. It goes when the chain is at its end.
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
  virtual const AchievementData* findQuest() = 0;  // the first that isn't rewarded; null when all are
  // Empty when it can't be named: the texts stay as they are.
  virtual std::string nameOfQuest(const AchievementData& quest) const = 0;
  virtual bool showsCount(const AchievementData&) const { return true; }
  virtual bool claim() = 0;
  virtual void lead(const AchievementData&) {}  // a tap while the quest runs
  virtual void update();                        // each frame, except during challenges

  const AchievementData* shownQuest() const;
  void showAndHide(bool show) { node().scale = show ? Vec2{1, 1} : Vec2{}; }

 private:
  PARTS((Button, getBtn), (Node, frameProgress), (Node, frameCompleted), (Label, nameText),
        (Image, rewardIcon), (Label, valueText), (Slider, progress), (Node, completedEffectPos))

  // What the panel is drawn from. The chain is searched only when this has changed.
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
  bool hide_ = false;  // by the battle's mode
};
