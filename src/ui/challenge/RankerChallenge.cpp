#include "engine/Templates.h"
#include "player/quests/QuestState.h"
#include "ui/guide/QuestWidget.h"

// Shows the quests that follow those of the guide. Each one asks the player to reach a certain rank in the
// league.
class RankerChallenge : public QuestWidget {
  void update() override {
    if (player().IsTutorialQuestFinished())
      QuestWidget::update();
    else
      showAndHide(false);
  }

  // Returns the first quest whose reward wasn't claimed, or null if there is none. Finished quests may
  // already have been deleted from the player's state.
  const AchievementData* findQuest() override {
    constexpr auto first = static_cast<int32>(AchievementDataId::RANKER_CHALLENGE_POST_DAEGONG_START);
    constexpr auto last = static_cast<int32>(AchievementDataId::RANKER_CHALLENGE_LEAGUE_WIN_END);
    int32 start = first;
    for (int32 id = first; id <= last; ++id) {
      if (!store().GetAchievement(id)) continue;
      start = id;
      if (!isRewarded(id)) break;
    }
    for (int32 id = start; id <= last; ++id) {
      const AchievementData* quest = tables().GetAchievementData(id, 0);
      if (quest && !isRewarded(id)) return quest;
    }
    return nullptr;
  }

  std::string nameOfQuest(const AchievementData& quest) const override {
    const auto stage = static_cast<int32>(quest.TargetCount);
    const LeagueData* league = tables().GetLeague(stage);
    if (!league) return {};
    return GetText("TEXT_RANKER_CHALLENGE_NAME", GetText(league->NameAlias), player().GetLeagueRank(stage));
  }

  bool claim() override { return player().GetRankerChallengeReward(); }
};

COMPONENT(RankerChallenge)
