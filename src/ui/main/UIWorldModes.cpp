#include "app/Amounts.h"
#include "app/Popup.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "player/Rules.h"
#include "ui/main/BattleModePopup.h"
#include "ui/main/BuffInfo.h"
#include "ui/main/Celebrations.h"
#include "ui/main/PartyInfo.h"
#include "ui/main/UIWorld.h"

namespace {

constexpr float timeBarHeight = 326, towerTimeBarHeight = 397;
// The bars stand under the league's ribbon. Challenges hide that, the player's name and his purse, and take
// the room; the hunt has nothing but its buffs to show.
constexpr float leagueLift = 70, huntingLift = 260, challengeLift = 320;

// What a mode shows while it is fought.
struct ModeView {
  const char* panel;
  const char* title;  // challenges have one
  bool buffs, parties;
};
// In the order of BattleContentsType.
constexpr ModeView modeViews[] = {
    {nullptr, nullptr, false, false},
    {"uiHunting", nullptr, true, true},
    {"uiHunting", nullptr, true, false},
    {nullptr, "TEXT_DUNGEON", true, true},
    {nullptr, "TEXT_SUB_MENU_CHALLENGE_PROMOTION", true, true},
    {"uiDuel", "TEXT_DUEL", true, true},
    {"uiRaid", "TEXT_RAID", true, true},
    {"uiTower", "TEXT_DIMENSION_TOWER", true, false},
    {"uiTower", "TEXT_SUB_MENU_CHALLENGE_DEFENSE", false, false},
    {nullptr, "TEXT_DEVILS_WORLD", true, true},
    {nullptr, "TEXT_RELIC_WAR_RESULT", true, true},
    {nullptr, "TEXT_BATTLE_TITLE_PLUNDER", true, true},
    {"uiWorldBoss", "TEXT_BATTLE_TITLE_WORLD_BOSS", true, false},
};
const ModeView& viewOf(BattleContentsType type) { return modeViews[static_cast<int>(type)]; }

}  // namespace

void UIWorld::listenToBattle() {
  listen(Battle::OnBattleChanged, &UIWorld::BattleChanged);
  listen(Battle::OnBattleStarted, &UIWorld::battleStarted);
  auto showLines = [this](bool on) {
    if (Node* lines = btnContinuousBattle->node().child("Activation/LineEffect")) lines->setActive(on);
  };
  listen(Battle::OnBattleReady, [showLines] { showLines(true); });
  listen(Battle::OnBattleCleanUp, [showLines] { showLines(false); });
  listen(Battle::OnBattleEnd, &UIWorld::battleEnd);
  listen(Battle::OnBattleVictory, &UIWorld::BattleVictory);
  listen(Battle::OnBattleResetEffect, [this] {
    if (duelStart_) duelStart_->destroy();
  });
  listen(Battle::OnShowBattleMode, &UIWorld::showBattleMode);
  listen(Battle::OnBattleDefeat, &UIWorld::showDefeatEffect);
  listen(Battle::OnContinuousBattleStarted, &UIWorld::changeContinuousBattleMode);
  listen(Battle::OnGoBackLeague, [this](BattleContentsType left) {
    if (left == BattleContentsType::RELIC_WAR) ShowGuild(true);
  });
  uiWorldBoss->create();  // the server tells of the boss before his fight begins
}

void UIWorld::hidePanels() {
  for (Node* panel : {uiHunting.get(), uiBoss.get(), uiDuel.get(), uiRaid.get(), uiTower.get(),
                      uiWorldBoss.get(), &sliderBossChallengeTimeLimit->node()})
    panel->setActive(false);
}

void UIWorld::setMenusVisible(bool visible) { mainMenu->setActive(visible); }

void UIWorld::BattleChanged(BattleContentsType type) {
  battleContentsType_ = type;
  if (duelStart_) duelStart_->destroy();
  battleResult->setActive(false);
  defeatEffect->setActive(false);
  worldBossResult->setActive(false);
  stageTitle->setActive(false);
  fightPanel->position.y = viewOf(type).title                   ? challengeLift
                           : type == BattleContentsType::LEAGUE ? leagueLift
                                                                : huntingLift;
  sliderBossChallengeTimeLimit->node().position.y = timeBarHeight;
  setMenusVisible(true);
  hidePanels();

  bool league = type == BattleContentsType::LEAGUE;
  HowToFinishContinuousBattle->setActive(league && Battle::Instance->ContinuousBattleMode());
  btnContinuousBattle->node().setActive(league);
  btnLeagueBattle->node().setActive(false);
  if (league || type == BattleContentsType::DUEL) {
    duelStart_ = engine().templates->make("DuelStart", *fightPanel);
    if (duelStart_) duelStart_->position = {0, 293};
  }
  switch (type) {
    case BattleContentsType::LEAGUE:
      return updateLeagueInfo();
    case BattleContentsType::HUNTING:
      return updateHuntingLeagueInfo();
    case BattleContentsType::DUEL:
    case BattleContentsType::TOWER:
    case BattleContentsType::DEFENSIVE_BATTLE:
      return;
    default:
      return showCopy("BossWarning", {}, 2.3);
  }
}

void UIWorld::showCopy(const char* effect, Vec2 at, double seconds) {
  Node* copy = engine().templates->make(effect, node());
  if (!copy) return;
  copy->position = at;
  copy->setSibling(victoryTitle->parent()->sibling());  // under the overlays
  engine().tweens.play().interval(seconds).call([copy = Weak<Node>(copy)] {
    if (copy) copy->destroy();
  });
}

void UIWorld::updateLeagueInfo() {
  const PropertyStorage* opponent = Battle::Instance->GetMonsterStorage(0);
  const LeagueData* league = opponent ? tables().GetLeague(opponent->UserProp->MaxStageNo) : nullptr;
  if (!league) return;
  leagueIcon->setSprite("UI_LeagueIcon", league->IconImg);
  leagueName->setText(GetText(league->NameAlias) + " " + GetText("TEXT_LEAGUE"));
}

void UIWorld::updateHuntingLeagueInfo() {
  int32 chosen = account().CurrentLeagueNo;
  const LeagueData* best = tables().GetLeague(account().MaxStageNo);
  btnHuntingLeft->node().setActive(chosen != 1);
  btnHuntingRight->node().setActive(!best || chosen < best->DataId);

  const LeagueData* league = tables().GetLeagueByDataId(chosen);
  if (!league) return;
  leagueIconOfHunting->setSprite("UI_LeagueIcon", league->IconImg);
  huntingFieldName->setText(GetText("TEXT_HUNTING_GROUND_NAME", GetText(league->NameAlias),
                                    player().GetLeagueStageNo(Battle::Instance->StageNo) + 1));
}

void UIWorld::battleStarted() {
  const BattleContentsType type = battleContentsType_;
  const bool league = type == BattleContentsType::LEAGUE;
  if (league && Battle::Instance->BattleContentsType() != type) return;  // out of date
  const ModeView& view = viewOf(type);
  if (view.panel) node().find(view.panel)->setActive(true);
  if (view.title) stageTitle->below<Label>()->setAlias(view.title);
  stageTitle->setActive(view.title);
  sliderBossChallengeTimeLimit->node().setActive(battleMode(type).countdown > 0 &&
                                                 type != BattleContentsType::NONE);
  if (view.buffs) buffInfo->get<BuffInfo>()->SetVisible(true);
  if (view.parties) partyInfo->get<PartyInfo>()->SetVisible(true);

  if (league || type == BattleContentsType::HUNTING) {
    leagueInfo->setActive(league);
    huntingInfo->setActive(!league);
    btnLeagueBattle->node().setActive(!league);
  }
  if (type == BattleContentsType::TOWER) sliderBossChallengeTimeLimit->node().position.y = towerTimeBarHeight;
  if (type == BattleContentsType::WORLD_BOSS) setMenusVisible(false);
}

void UIWorld::battleEnd() {
  buffInfo->get<BuffInfo>()->SetVisible(false);
  if (battleContentsType_ == BattleContentsType::WORLD_BOSS) {
    worldBossResult->find("damage")->get<Label>()->setText(ToDamageString(player().SessionDamage));
    return worldBossResult->setActive(true);
  }
  setMenusVisible(true);
  // The challenges that are won or lost as a whole have no window for a defeat.
  if (viewOf(battleContentsType_).title && Battle::Instance->GetAliveBattleUnitCount(BattleTag::Monster) > 0)
    showDefeatEffect();
}

void UIWorld::showDefeatEffect() {
  const Battle& battle = *Battle::Instance;
  const bool timeOver = battle.mode().countdown > 0 && battle.PassedTime <= 0;
  defeatReason->setAlias(timeOver ? "TEXT_DEFEAT_TIME_OVER" : "TEXT_DEFEAT_FALLEN");
  defeatEffect->setActive(true);
}

void UIWorld::BattleVictory() {
  showCopy("VictoryEffect", {0, 638}, 1.8);
  hidePanels();
  start(ShowVictoryTitle());
  promotionCelebration->get<PromotionCelebration>()->SetData();
}

Routine UIWorld::ShowVictoryTitle() {
  co_await seconds(0.4);
  victoryTitle->setActive(true);
  co_await seconds(1.6);
  victoryTitle->setActive(false);
}

void UIWorld::showBattleMode() {
  if (popupBattleMode->active() || Battle::Instance->ContinuousBattleMode() || Battle::Instance->InBattle())
    return;
  popupBattleMode->setActive(true);
  popupBattleMode->get<BattleModePopup>()->PlayShow();
}

void UIWorld::ShowContinuousBattle() {
  if (Battle::Instance->ContinuousBattleMode())
    Battle::Instance->ResetContinuousBattle(true);
  else
    Popup::Notification(GetText("TEXT_CONTINUOUS_BATTLE_DESC", 3), 1.2);
}

void UIWorld::changeContinuousBattleMode(bool activation, bool notification) {
  if (activation) numberOfConsecutiveWins->setText("ON");
  if (notification && activation) Popup::Notification(GetText("TEXT_CONTINUOUS_BATTLE_MODE_ON", 3), 1.3);
  if (notification && !activation) Popup::Notification(GetText("TEXT_CONTINUOUS_BATTLE_END"), 1.2);
  HowToFinishContinuousBattle->setActive(activation);
  if (Node* mark = btnContinuousBattle->node().child("Activation")) mark->setActive(activation);
}
