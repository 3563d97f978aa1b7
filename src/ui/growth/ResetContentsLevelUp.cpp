#include "ui/growth/ResetContentsLevelUp.h"

#include "player/PlayerAccess.h"
#include "player/equipment/SkillGrowth.h"
#include "ui/shared/PricePopup.h"

namespace {

PricePopup::Question questionOf(ResettableContents contents) {
  // Skills always keep their levels. So this reset does nothing, and no screen offers it.
  if (contents == ResettableContents::SKILL)
    return {.price = skillResetPrice(), .text = GetText("TEXT_SKILL_RESET_INFO")};
  return {.price = player().GetMedalResetPrice(), .text = GetText("TEXT_MEDAL_RESET_INFO"), .confirmed = [] {
            player().ResetMedal();
          }};
}

}  // namespace

void showResetContentsLevelUp(ResettableContents contents) {
  PricePopup::ask("ResetContentsLevelUp", questionOf(contents));
}
