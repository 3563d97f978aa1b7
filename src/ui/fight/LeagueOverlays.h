// How a league fight has ended, and where it has brought the player. All of them go by themselves.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "records/GameEnums.h"
#include "ui/fight/OverlayMotion.h"

struct LeagueData;

class BattleResultOverlay : public View {
 public:
  void SetData(BattleResult result);

 private:
  PARTS((Node, victoryTitle), (Node, defeatTitle), (Node, drawTitle), (Node, victoryEffect),
        (Label, consecutiveVictoryMessage))
  OverlayMotion motion_;
};

class LeaguePromotionOverlay : public View {
 public:
  // Each league is celebrated once.
  void SetData(const LeagueData& before, const LeagueData& now);

 private:
  PARTS((Node, titleFrame), (Image, prevLeagueIcon), (Image, currentLeagueIcon), (Label, prevLeagueName),
        (Label, currentLeagueName))
  Routine showTitleEffect();

  std::vector<int32> celebrated_;
  OverlayMotion motion_;
};

// The diamonds of a rival who was beaten for the first time.
class BossKillReward : public NonStackPopup {
 public:
  void shown() override;

 private:
  PARTS((Label, title), (Label, rewardValue))
  OverlayMotion motion_;
};
