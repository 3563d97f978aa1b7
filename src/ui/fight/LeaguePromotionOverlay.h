// The step from one league to the next. It goes by itself.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "ui/fight/OverlayMotion.h"

struct LeagueData;

class LeaguePromotionOverlay : public View {
 public:
  // Each league is celebrated once.
  void SetData(const LeagueData& before, const LeagueData& now);

 private:
  PARTS((Node, titleFrame), (Node, feathers), (Image, prevLeagueIcon), (Image, currentLeagueIcon),
        (Label, prevLeagueName), (Label, currentLeagueName))
  Routine showTitleEffect();

  std::vector<int32> celebrated_;
  OverlayMotion motion_;
};
