// How a league fight has ended, and where it has brought the player.
#pragma once

#include "app/PopupManager.h"
#include "engine/Image.h"
#include "engine/Label.h"
#include "records/GameEnums.h"

class BattleResultOverlay : public View {
 public:
  void SetData(BattleResult result);

 private:
  PARTS((Node, victoryTitle), (Node, defeatTitle), (Node, drawTitle), (Node, victoryEffect),
        (Label, consecutiveVictoryMessage))
};

class LeaguePromotionOverlay : public View {
 public:
  void SetData(int32 prevStageNo, int32 currentStageNo);

 private:
  Routine showTitleEffect();
  PARTS((Node, titleFrame), (Image, prevLeagueIcon), (Image, currentLeagueIcon), (Label, prevLeagueName),
        (Label, currentLeagueName))
  std::vector<int32> celebrated_;  // leagues
};

// The diamonds of a boss who was beaten for the first time. It goes by itself.
class BossKillReward : public NonStackPopup {
 public:
  void shown() override;

 private:
  PARTS((Label, title), (Label, rewardValue))
};
