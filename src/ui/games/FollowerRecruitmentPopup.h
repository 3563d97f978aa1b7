// The candidates of a free or paid recruitment. The player hires one of them. If the window is closed without
// a choice, the player gets the best one.
#pragma once

#include <vector>

#include "app/PopupManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "player/account/Stake.h"
#include "records/GameEnums.h"

class FollowerRecruitmentPopup : public StackPopup {
 public:
  void Show(bool free, const Receipt& paid);

 protected:
  void OnDeactivated() override { hiring_.settle(); }

 private:
  ROW(ItemWiget, (Image, frame, "IconFrame"), (Image, icon, "IconFrame/Icon"), (Label, grade, "Grade"),
      (Button, btnRecruitment, "Button_Hire"))
  ROWS((ItemWiget, objList))
  PARTS((Label, leftQuota))

  void drawCandidate(ItemWiget& slot, ItemGrade grade, int32 portrait);
  void hireFollower();

  Stake hiring_;
  ItemGrade chosen_{};
};
