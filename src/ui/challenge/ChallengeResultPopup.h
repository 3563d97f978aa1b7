// The window with the result of a challenge. Its only button sends the hero hunting. After most challenges,
// the button also opens the menu again from which the player started the challenge.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "ui/challenge/ChallengeResults.h"
#include "ui/fight/OverlayMotion.h"

class ChallengeResultPopup : public NonStackPopup {
 public:
  void SetData(ChallengeResult result);
  void created() override;
  void hidden() override;

 private:
  PARTS((Button, btnOk), (Label, score), (Node, rewardDesc))
  PARTS((Node, cheer), (Node, won), (Node, gold), (Node, lost), (Node, silver), (Node, nothingWon))
  PARTS((Label, missing), (Label, tip))
  ROW(Prize, (Node, ownIcon), (Image, rewardIcon), (Label, rewardValue), (Label, rewardName))
  ROWS((Prize, prizes))
  void showDefeat(bool defeat);
  void confirm();

  ChallengeResult result_{};
  OverlayMotion motion_;
};
