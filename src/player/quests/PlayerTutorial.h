// The guide's quests, which lead new players through the game. Each quest starts when the one before is
// complete.
#pragma once

#include <map>
#include <set>
#include <string>

#include "records/GameEnums.h"

class PlayerTutorial {
 public:
  void prepareTutorialQuests();  // called when the player has logged in
  void DoTutorialQuests(TutorialQuestType type, int64 count);
  bool IsTutorialQuestFinished() const;
  bool IsPrologueCompleted() const;  // only true while the player has the quest for building the farm
  // Whether the quest asks the player to wear what was drawn. Other quests of its type ask to enhance it.
  static bool AsksToWear(int32 quest);
  // Returns the quest's category, for example "STAGE" for TUTORIAL_D_STAGE_1.
  static std::string ExtractTutorialCategory(AchievementDataId quest);
  AchievementDataId GetCurrentTutorialQuestId();
  bool GetTutorialQuestReward();  // claims a reward; false if there is none

  void StartTutorial(AchievementDataId quest);
  void TriggerTutorialQuestEvent(TutorialQuestType type);  // opens the page where the quest is done

  void migrateExtendedTutorial();
  void checkLeagueWinAchievement();  // after the guide's last quest: completes quests whose stage is won
  // Completes the current quest if its stage has already been won or it can't be done any more. Called at the
  // end of each Change.
  void AutoCompleteNextTutorialQuests();
  bool ShouldAutoCompleteTutorialQuest(int32 quest) const;
  void InvalidateTutorialQuestCache() { current_ = 0; }

  // The type of the quest whose page the guide has opened last. Windows use it to open the right tab.
  TutorialQuestType CurrentTutorialQuestType = TutorialQuestType::NONE;
  // CurrentTutorialQuestId is the quest that the guide shows. OngoingTutorialQuestId is the same quest while
  // it is running, otherwise 0.
  int32 CurrentTutorialQuestId = 0, OngoingTutorialQuestId = 0;
  bool ContentsOpenQuestVisible = false;

 private:
  std::map<TutorialQuestType, std::set<int32>> quests_;
  int32 current_ = 0;  // 0: must be searched again
};
