// The panel with the guide's current quest. A tap on it leads to the place where the quest is done, or claims
// its reward.
#pragma once

#include "app/PopupManager.h"
#include "ui/guide/QuestWidget.h"

class TutorialQuestPopup;

class TutorialQuest : public QuestWidget {
 public:
  void created() override;
  void started() override;
  void destroyed() override;

 private:
  const AchievementData* findQuest() override;
  std::string nameOfQuest(const AchievementData& quest) const override;
  bool showsCount(const AchievementData& quest) const override;
  void update() override;
  bool claim() override;
  void lead(const AchievementData& quest) override;

  void showGuide(AchievementDataId quest);

  Weak<TutorialQuestPopup> guide_;
};
