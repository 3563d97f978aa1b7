// The main screen, which is drawn over the fight: the buttons for the game's screens, the league and the
// hunting ground, and the view of each battle mode.
#pragma once

#include "battle/Battle.h"
#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "records/messages/Account.h"

enum class DialogueType;
class PremiumBuffPopup;
struct ChallengeResult;
struct LeagueData;

class UIWorld : public View {
 public:
  // Raised when a quest leads to one of the small games. Their menu, which is already open, then chooses the
  // game's tab.
  inline static Event<TutorialQuestType> TutorialShortcutEvent;

  void ShowTerritory();
  void ShowGuild(bool force);
  void UpdateLeagueIcon();

  void created() override;
  void started() override;
  void frame() override;

 private:
  PARTS((Node, uiHunting), (Node, uiDuel), (Node, uiRaid), (Node, uiTower), (Node, uiWorldBoss),
        (Node, leagueInfo), (Node, huntingInfo), (Node, stageTitle), (Node, victoryTitle),
        (Node, offlineReward), (Node, battleResult), (Node, leaguePromotion), (Node, defeatEffect),
        (Node, popupChatting), (Node, popupBattleMode), (Node, mainMenu), (Node, buffs))
  PARTS((Button, btnLeagueBattle), (Button, btnAchievement), (Button, btnMainNotice), (Button, btnChatting),
        (Button, btnGuild), (Button, btnRanking), (Button, btnMailbox), (Button, btnPassPackage),
        (Button, btnLeaguePackge), (Button, btnContents), (Button, btnTerritory),
        (Button, btnContinuousBattle), (Button, btnBetaSurvey), (Button, btnSoldierInfo),
        (Button, btnBuffItem), (Button, btnleagueLeft), (Button, btnleagueRight), (Button, btnHuntingLeft),
        (Button, btnHuntingRight), (Button, btnGoHunting), (Button, btnBattleAdvice))
  PARTS((Node, HowToFinishContinuousBattle), (Slider, sliderBossChallengeTimeLimit),
        (Label, numberOfConsecutiveWins), (Image, leagueIcon), (Label, leagueName),
        (Image, leagueIconOfHunting), (Label, huntingFieldName), (Node, imgGuildLocked),
        (Node, imgRankingLocked), (Node, imgCharacterInfoNotification))

  // UIWorld.cpp
  void bindButtons();
  Routine ShowAttendance();
  void ShowRanking();
  void ShowMainNotice();
  void ShowBetaSurvey();
  void offerOfflineReward();
  void showOfflineReward();
  void showPremiumBuff(const PremiumBuffNotifyPacket& news);
  void AddEquipmentDropInfo(ItemType type, int32 dataId, double value, bool shopPurchase);
  void openContents(TutorialQuestType type);
  void moveLeague(int step);
  void moveHuntingGround(int step);
  void updateBuffs();
  void updateLeagueArrows();
  void updateLocks();

  // UIWorldModes.cpp: the view of each battle mode
  PARTS((Node, fightPanel), (Node, buffLine), (Node, skillLine), (Node, chatLine), (Node, partyInfo),
        (Node, buffInfo), (Node, firstPlaceReward), (Node, promotionCelebration), (Label, defeatReason),
        (Node, worldBossResult), (Node, nextSteps),
        (Node, Activation, "mainMenu/nextSteps/btnContinuousBattle/Activation"), (Node, LineEffect))
  void listenToBattle();
  void BattleChanged(BattleContentsType type);
  void battleStarted();
  void battleEnd();
  void showDefeatEffect();
  void BattleVictory();
  Routine ShowVictoryTitle();
  void showBattleMode();
  void ShowContinuousBattle();
  void changeContinuousBattleMode(bool activation, bool notification);
  void updateLeagueInfo();
  void showLeague(const LeagueData* league);
  void updateHuntingLeagueInfo();
  void hidePanels();
  void makeWayForResults();
  Node* showCopy(const char* effect, Vec2 at);

  // UIWorldResults.cpp: the results of fights
  void listenToResults();
  Routine showBattleResult(BattleResult result, int32 prevStageNo, int32 currentStageNo);
  Routine showNpcDialogue(DialogueType type, LeagueType league, double delay);
  Routine showChallengeResult(ChallengeResult result);

  BattleContentsType battleContentsType_ = BattleContentsType::LEAGUE;  // from OnBattleChanged
  Weak<Node> duelStart_;
  Weak<PremiumBuffPopup> premiumBuffNotice_;
};
