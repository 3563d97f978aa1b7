#include "app/Popup.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "player/Rules.h"
#include "ui/main/BattleModePopup.h"
#include "ui/main/UIWorld.h"

namespace {

constexpr float timeBarHeight = 326, towerTimeBarHeight = 397;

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
  listen(Battle::OnBattleDefeat, [this] { defeatEffect->setActive(true); });
  listen(Battle::OnContinuousBattleStarted, &UIWorld::changeContinuousBattleMode);
  listen(Battle::OnGoBackLeague, [this](BattleContentsType left) {
    if (left == BattleContentsType::RELIC_WAR) ShowGuild(true);
  });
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
  stageTitle->setActive(false);
  sliderBossChallengeTimeLimit->node().position.y = timeBarHeight;
  setMenusVisible(true);
  hidePanels();

  bool league = type == BattleContentsType::LEAGUE;
  HowToFinishContinuousBattle->setActive(league && Battle::Instance->ContinuousBattleMode());
  btnContinuousBattle->node().setActive(league);
  if (league || type == BattleContentsType::DUEL) {
    duelStart_ = engine().templates->make("DuelStart", node());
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
  switch (battleContentsType_) {
    case BattleContentsType::LEAGUE:
    case BattleContentsType::HUNTING: {
      bool league = battleContentsType_ == BattleContentsType::LEAGUE;
      if (league && Battle::Instance->BattleContentsType() != BattleContentsType::LEAGUE)
        return;  // out of date
      uiHunting->setActive(true);
      leagueInfo->setActive(league);
      huntingInfo->setActive(!league);
      btnLeagueBattle->node().setActive(!league);
      break;
    }
    case BattleContentsType::DUEL:
      uiDuel->setActive(true);
      break;
    case BattleContentsType::RAID:
      uiRaid->setActive(true);
      break;
    case BattleContentsType::TOWER:
      sliderBossChallengeTimeLimit->node().position.y = towerTimeBarHeight;
      [[fallthrough]];
    case BattleContentsType::DEFENSIVE_BATTLE:
      uiTower->setActive(true);
      break;
    case BattleContentsType::WORLD_BOSS:
      uiWorldBoss->setActive(true);
      setMenusVisible(false);
      break;
    default:
      break;
  }
  bool endless =
      battleContentsType_ == BattleContentsType::NONE || battleContentsType_ == BattleContentsType::HUNTING;
  sliderBossChallengeTimeLimit->node().setActive(!endless);
}

void UIWorld::battleEnd() {
  if (battleContentsType_ != BattleContentsType::WORLD_BOSS) setMenusVisible(true);
}

void UIWorld::BattleVictory() {
  showCopy("VictoryEffect", {0, 638}, 1.8);
  hidePanels();
  start(ShowVictoryTitle());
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
