// Shown between two league fights: the player chooses how to fight the next one. It can start automatically
// after a countdown.
#pragma once

#include "app/PopupManager.h"
#include "engine/motion/Tween.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"

class BattleModePopup : public View {
 public:
  enum class MenuType { SMURFING, RANKER };

  void PlayShow();  // slides down into its place

  void created() override;
  void shown() override;
  void frame() override;

 private:
  PARTS((Node, window, "Window"), (Button, tabSmurfing), (Button, tabRanker),
        (Label, smurfingText, "Window/tabs/tabSmurfing/Text"),
        (Label, rankerText, "Window/tabs/tabRanker/Text"), (Node, smurfingOn, "Window/tabs/tabSmurfing/On"),
        (Node, rankerOn, "Window/tabs/tabRanker/On"), (Label, descText), (Label, autoStartText),
        (Button, battleStartBtn), (Button, huntingBtn), (Toggle, autoBattleToggle))

  void ChangeMenu(MenuType type);
  void updateMenu(bool silent);
  void updateAutoBattle();
  void confirmAction();
  void makeWayForMenu();
  void hide() { node().setActive(false); }

  MenuType currentType_ = MenuType::RANKER;  // at each start, whatever was chosen before
  Tween slide_;
  float timeInterval_ = 0;
  int leftStartTime_ = 0;
};
