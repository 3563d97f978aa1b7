// Shows that the player has reached the next league, and disappears by itself.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "ui/fight/OverlayMotion.h"

struct LeagueData;

class LeaguePromotionOverlay : public View {
 public:
  // Shows the change from the league `before` to the league `now`, but only once for each league.
  void SetData(const LeagueData& before, const LeagueData& now);

 private:
  PARTS((Node, titleFrame), (Node, feathers), (Image, prevLeagueIcon), (Image, currentLeagueIcon),
        (Label, prevLeagueName), (Label, currentLeagueName))
  Routine showTitleEffect();

  std::vector<int32> celebrated_;
  OverlayMotion motion_;
};
