// The chain of tutorial quests, which leads new players through the game. Only the quest at which the chain
// stands counts.
#pragma once

#include <map>
#include <set>
#include <string>

#include "records/GameEnums.h"

class PlayerTutorial {
 public:
  void prepareTutorialQuests();  // once the tables are there
  void DoTutorialQuests(TutorialQuestType type, int64 count);
  bool IsTutorialQuestFinished() const;
  bool IsPrologueCompleted() const;  // the player holds the quest that asks for a farm
  // For what was drawn, where others of the quest's type ask to enhance it.
  static bool AsksToWear(int32 quest);
  static std::string ExtractTutorialCategory(AchievementDataId quest);  // "STAGE" of TUTORIAL_D_STAGE_1
  AchievementDataId GetCurrentTutorialQuestId();
  bool GetTutorialQuestReward();  // of the quest that was reached; false when there is none

  void StartTutorial(AchievementDataId quest);
  void TriggerTutorialQuestEvent(TutorialQuestType type);  // leads to where the quest is done

  void migrateExtendedTutorial();
  void checkLeagueWinAchievement();  // the challenges behind the chain, which ask for a stage
  // The current quest, if its stage is won already or it can't be done any more. Each Change ends with it.
  void AutoCompleteNextTutorialQuests();
  bool ShouldAutoCompleteTutorialQuest(int32 quest) const;
  void InvalidateTutorialQuestCache() { current_ = 0; }

  // Where the player was led to last.
  TutorialQuestType CurrentTutorialQuestType = TutorialQuestType::NONE;
  // What the guide shows, and the same while it isn't reached yet.
  int32 CurrentTutorialQuestId = 0, OngoingTutorialQuestId = 0;
  bool ContentsOpenQuestVisible = false;

 private:
  std::map<TutorialQuestType, std::set<int32>> quests_;
  int32 current_ = 0;  // 0: to be found anew
};
