#include <algorithm>

#include "app/Amounts.h"
#include "app/Popup.h"
#include "app/PopupManager.h"
#include "battle/Soldier.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/challenge/WorldBossContext.h"
#include "ui/fight/BattleModePopup.h"
#include "ui/fight/BuffInfo.h"
#include "ui/fight/PartyInfo.h"
#include "ui/fight/PromotionCelebration.h"
#include "ui/fight/StageTitle.h"
#include "ui/fight/UIWorld.h"

using enum BattleContentsType;

namespace {

constexpr float timeBarHeight = 326, towerTimeBarHeight = 397;
constexpr float menuHeight = 172, questHeight = 106;

// Says what the main screen shows during a fight of the mode `type`.
struct ModeView {
  BattleContentsType type;
  const char* panel = nullptr;
  const char* title = nullptr;  // only for challenges
  bool buffs = true, parties = true;
  // How far up the hit points and the buffs are. In the league, they are below its ribbon. Challenges hide
  // the ribbon, the player's name and the money, so there is room higher up. The hunt shows no hit points, so
  // the buffs take their place.
  float lift = 320;
  // How far the skills and the chat move down, to the place of the menu. In challenges, the icons of running
  // buffs move down by another `questHeight`, so that they don't cover the fighters' feet.
  float sink = menuHeight;
};
constexpr ModeView modeViews[] = {
    {.type = NONE, .buffs = false, .parties = false, .sink = 0},
    {.type = LEAGUE, .panel = "uiHunting", .lift = 70, .sink = 0},
    {.type = HUNTING, .panel = "uiHunting", .parties = false, .lift = 260, .sink = 0},
    {.type = DUNGEON, .title = "TEXT_DUNGEON"},
    {.type = PROMOTION, .title = "TEXT_SUB_MENU_CHALLENGE_PROMOTION"},
    {.type = DUEL, .panel = "uiDuel", .title = "TEXT_DUEL"},
    {.type = RAID, .panel = "uiRaid", .title = "TEXT_RAID", .sink = 0},
    {.type = TOWER, .panel = "uiTower", .title = "TEXT_DIMENSION_TOWER", .parties = false},
    {.type = DEFENSIVE_BATTLE,
     .panel = "uiTower",
     .title = "TEXT_SUB_MENU_CHALLENGE_DEFENSE",
     .buffs = false,
     .parties = false},
    {.type = DEVILS_WORLD, .title = "TEXT_DEVILS_WORLD"},
    {.type = RELIC_WAR, .title = "TEXT_BATTLE_TITLE_RELIC_WAR"},
    {.type = DIMENSION_PLUNDER, .title = "TEXT_BATTLE_TITLE_PLUNDER"},
    {.type = WORLD_BOSS,
     .panel = "uiWorldBoss",
     .title = "TEXT_BATTLE_TITLE_WORLD_BOSS",
     .parties = false,
     .sink = 0},
};
const ModeView& viewOf(BattleContentsType type) {
  return *std::ranges::find(modeViews, type, &ModeView::type);
}

}  // namespace

void UIWorld::listenToBattle() {
  listen(Battle::OnBattleChanged, &UIWorld::BattleChanged);
  listen(Battle::OnBattleStarted, &UIWorld::battleStarted);
  listen(Battle::OnBattleReady, [this] { LineEffect->setActive(true); });
  listen(Battle::OnBattleCleanUp, [this] { LineEffect->setActive(false); });
  listen(Battle::OnBattleEnd, &UIWorld::battleEnd);
  listen(Battle::OnBattleVictory, &UIWorld::BattleVictory);
  listen(Battle::OnBattleResetEffect, [this] {
    if (duelStart_) duelStart_->destroy();
  });
  listen(Battle::OnShowBattleMode, &UIWorld::showBattleMode);
  listen(Battle::OnBattleDefeat, &UIWorld::showDefeatEffect);
  listen(Battle::OnTerritoryOpened, &UIWorld::ShowTerritory);
  listen(Battle::OnContinuousBattleStarted, &UIWorld::changeContinuousBattleMode);
  listen(Battle::OnGoBackLeague, [this](BattleContentsType left) {
    if (left == RELIC_WAR) ShowGuild(true);
  });
  uiWorldBoss->create();  // created now, because the server sends the boss's state before the fight
}

void UIWorld::hidePanels() {
  for (Node* panel : {uiHunting.get(), uiDuel.get(), uiRaid.get(), uiTower.get(), uiWorldBoss.get(),
                      &sliderBossChallengeTimeLimit->node()})
    panel->setActive(false);
}

void UIWorld::BattleChanged(BattleContentsType type) {
  battleContentsType_ = type;
  if (duelStart_) duelStart_->destroy();
  battleResult->setActive(false);
  defeatEffect->setActive(false);
  worldBossResult->setActive(false);
  promotionCelebration->setActive(false);  // during the hunt, the skills are in this place
  stageTitle->setActive(false);
  const ModeView& view = viewOf(type);
  for (Node* line : {skillLine.get(), chatLine.get()}) line->position.y = -view.sink;
  fightPanel->position.y = view.lift;
  buffLine->position.y = -view.sink - (view.title ? questHeight : 0);
  sliderBossChallengeTimeLimit->node().position.y = timeBarHeight;
  mainMenu->setActive(true);
  hidePanels();

  bool league = type == LEAGUE;
  HowToFinishContinuousBattle->setActive(league && Battle::Instance->ContinuousBattleMode());
  btnContinuousBattle->node().setActive(league);
  btnLeagueBattle->node().setActive(false);
  if (league || type == DUEL) {
    duelStart_ = engine().templates->make("DuelStart", *fightPanel);
    if (duelStart_) duelStart_->position = {0, 293};
  }
  switch (type) {
    case LEAGUE:
      return updateLeagueInfo();
    case HUNTING:
      return updateHuntingLeagueInfo();
    case DUEL:
    case TOWER:
    case DEFENSIVE_BATTLE:
      return;
    default:
      showCopy("BossWarning", {});
  }
}

Node* UIWorld::showCopy(const char* effect, Vec2 at) {
  Node* copy = engine().templates->make(effect, node());
  if (!copy) return nullptr;
  copy->position = at;
  copy->setSibling(victoryTitle->parent()->sibling());  // below the overlays
  return copy;
}

void UIWorld::updateLeagueInfo() {
  const PropertyStorage* opponent = Battle::Instance->GetMonsterStorage(0);
  if (opponent) showLeague(tables().GetLeague(opponent->UserProp->MaxStageNo));
}

void UIWorld::updateHuntingLeagueInfo() {
  int32 chosen = account().CurrentLeagueNo;
  const LeagueData* best = tables().GetLeague(account().MaxStageNo);
  btnHuntingLeft->node().setActive(chosen != 1);
  btnHuntingRight->node().setActive(!best || chosen < best->DataId);

  const LeagueData* league = tables().GetLeagueByDataId(chosen);
  if (!league) return;
  leagueIconOfHunting->setSprite("UI_LeagueIcon", league->IconImg);
  // Before the first victory, the hero hunts the monsters of stage 1, because stage 0 has none.
  const int32 stage = std::min(Battle::Instance->StageNo, account().MaxStageNo);
  huntingFieldName->setText(
      GetText("TEXT_HUNTING_GROUND_NAME", GetText(league->NameAlias), player().GetLeagueStageNo(stage) + 1));
}

void UIWorld::battleStarted() {
  const BattleContentsType type = battleContentsType_;
  const bool league = type == LEAGUE;
  if (league && Battle::Instance->BattleContentsType() != type) return;  // another mode has begun
  const ModeView& view = viewOf(type);
  if (view.panel) node().find(view.panel)->setActive(true);
  if (view.title)
    stageTitle->get<StageTitle>()->SetRegionName(
        GetText(Battle::Instance->isGuildBattle() ? "TEXT_GUILD_ASSAULT" : view.title));
  stageTitle->setActive(view.title);
  sliderBossChallengeTimeLimit->node().setActive(battleMode(type).countdown > 0 && type != NONE);
  if (view.buffs) buffInfo->get<BuffInfo>()->SetVisible(true);
  if (view.parties) partyInfo->get<PartyInfo>()->SetVisible(true);

  if (league || type == HUNTING) {
    leagueInfo->setActive(league);
    huntingInfo->setActive(!league);
    btnLeagueBattle->node().setActive(!league);
  }
  if (type == TOWER) sliderBossChallengeTimeLimit->node().position.y = towerTimeBarHeight;
  if (type == WORLD_BOSS) mainMenu->setActive(false);
}

void UIWorld::battleEnd() {
  buffInfo->get<BuffInfo>()->SetVisible(false);
  if (battleContentsType_ == WORLD_BOSS) {
    worldBossResult->find("damage")->get<Label>()->setText(ToDamageString(worldBoss().SessionDamage));
    return worldBossResult->setActive(true);
  }
  mainMenu->setActive(true);
  // If a challenge is lost that has no result window for defeats, OnBattleEnd is raised but not
  // OnBattleDefeat, so the defeat is shown here. It is also a defeat if the hero and the last enemy die
  // together.
  const Battle& battle = *Battle::Instance;
  const bool won =
      !battle.GetCharacter()->IsDied() && battle.GetAliveBattleUnitCount(BattleTag::Monster) == 0;
  if (viewOf(battleContentsType_).title && !won) showDefeatEffect();
}

// While the result of a fight is shown, hides the bars and buttons that it would partly cover.
void UIWorld::makeWayForResults() {
  const float opacity = battleResult->active() ? 0 : 1;
  for (Node* covered : {leagueInfo.get(), partyInfo.get(), &sliderBossChallengeTimeLimit->node()})
    covered->opacity = opacity;
  nextSteps->setActive(!firstPlaceReward->active() && !promotionCelebration->active());
}

void UIWorld::showDefeatEffect() {
  const Battle& battle = *Battle::Instance;
  const bool timeOver = battle.mode().countdown > 0 && battle.PassedTime <= 0;
  defeatReason->setAlias(timeOver ? "TEXT_DEFEAT_TIME_OVER" : "TEXT_DEFEAT_FALLEN");
  defeatEffect->setActive(true);
}

void UIWorld::BattleVictory() {
  engine().tweens.play().interval(1.8).call([effect = Weak<Node>(showCopy("VictoryEffect", {0, 638}))] {
    if (effect) effect->destroy();
  });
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
  if (notification && activation) Popup::Notification(GetText("TEXT_CONTINUOUS_BATTLE_MODE_ON"), 1.3);
  if (notification && !activation) Popup::Notification(GetText("TEXT_CONTINUOUS_BATTLE_END"), 1.2);
  HowToFinishContinuousBattle->setActive(activation);
  Activation->setActive(activation);
}
