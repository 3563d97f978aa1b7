// The frame around the battle: name, level, battle power, money, menu buttons, music and the back key. It
// also opens menus for quests and for announcements of new content.
#pragma once

#include <deque>

#include "app/PopupManager.h"
#include "battle/Battle.h"
#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "player/NotificationType.h"
#include "ui/main/BattlePowerUpdateOverlay.h"
#include "widgets/Counter.h"

class CanvasMain : public View {
 public:
  // These events tell the menus which tab to show. Shortcuts of quests and stats raise TutorialShortcutEvent.
  // Announcements of new content and the skill bar raise ContentsMoveEvent.
  inline static Event<TutorialQuestType> TutorialShortcutEvent;
  inline static Event<NotificationType> ContentsMoveEvent;

  void ShowShop();
  void ShowChallenge();
  void ShowEventItem();
  // Switches power saving: the game continues, but isn't drawn or heard, and takes no touches.
  void SetLowMode(bool on);

  void created() override;
  void started() override;
  void frame() override;
  void destroyed() override;

 private:
  PARTS((Node, uiTopFrame), (Node, uiMoneyFrame), (Node, uiTopMenuFrame), (Node, uiHuntingFrame),
        (Node, imageWorldMask), (Counter, textGold), (Image, badgeOfRank), (Label, textName),
        (Label, textPower), (Label, textLevel), (Label, textExp), (Slider, sliderExp),
        (BattlePowerUpdateOverlay, battlePowerUpdate), (Button, btnMainMenu), (Button, btnShop),
        (Button, btnChallenge), (Button, btnEvent), (Button, btnPartyInfo), (Button, btnSetting),
        (Node, imgChallengeLocked))

  void BattleChanged(BattleContentsType type);
  void ShowTopFrame(BattleContentsType type);
  void playMusic(BattleContentsType type);
  void playLeagueMusic();
  void fadeCurtain(float alpha, double seconds);
  void updateUI();
  void updateHero();
  void updatePower();
  void touched(Vec2 point);
  void back();
  void openMenu(const std::string& popup);
  void openContents(TutorialQuestType type);
  void moveMenu(NotificationType type);
  void showUnlocked(const std::string& text, NotificationType type);
  void announceNextUnlock();
  void scheduleNotifications();

  struct Unlock {
    std::string text;
    NotificationType type;
  };
  std::deque<Unlock> unlocks_;  // each is announced after the one before was closed

  int leagueBgmNo_ = 1;
  int32 prevBattleStageNo_ = 0, prevLeagueId_ = 0;
  BattleContentsType prevContentsType_ = BattleContentsType::NONE;
  bool continuousBattleMode_ = false, lowMode_ = false;
  std::pair<int32, double> progress_{-1, -1};  // level and progress that are shown
  double prevBattlePower_ = -1;
};
