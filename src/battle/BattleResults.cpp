// The ends of fights: what follows a victory and a defeat in each mode, reports to the server, and its
// answers.
#include "app/SoundManager.h"
#include "base/Format.h"
#include "battle/Battle.h"
#include "battle/MonsterSpawner.h"
#include "battle/Soldier.h"
#include "net/ClientLogging.h"
#include "net/Messages.h"
#include "player/Change.h"
#include "player/PlayerAccess.h"
#include "player/account/Deposits.h"
#include "player/challenge/Challenges.h"
#include "player/challenge/WorldBossContext.h"
#include "player/social/GuildRequests.h"
#include "records/PropertyStorage.h"
#include "records/messages/Duel.h"
#include "records/messages/GuildActions.h"
#include "records/messages/RaidAndTower.h"
#include "tables/BattleFormula.h"
#include "tables/CommonData.h"

using enum CreatureState;

namespace {

// Returns the reward with the VIP bonus, rounded down.
int64 withVip(double reward, AbilityType benefit) {
  // A negative benefit counts as 0, so the reward never shrinks. A reward of 101 with a benefit of
  // 0.25 is 126.25 and gives 126.
  return static_cast<int64>(reward * (1 + std::max(player().GetVipBenefits(benefit), 0.)));
}

// A mode that costs an entry and needs the server's permission, with its quota and its audit line.
struct Entry {
  ContentsType type;
  Quota quota;
  std::string_view audit;
};
constexpr Entry entries[] = {
    {ContentsType::DUEL, duelEntries, "UQ, DUE, cur:{0}"},
    {ContentsType::GUILD_ASSAULT, guildAssaults, "UQ, GAUE, cur:{0}"},
    {ContentsType::GUILD_REVENGE, guildRevenges, "UQ, GARUE, cur:{0}"},
};

// The server sends an empty LastLogin for extras, whom it plays itself.
bool isExtra(const PropertyStorage& opponent) { return opponent.UserProp->LastLogin == DateTime(); }

// Fights against extras count twice over: a victory raises Win and DailyWin, and also MonsterWin
// and DailyMonsterWin. So the Monster counts are a part of the others, not an addition to them.
void countDuel(RankingProperty& record, bool won, bool againstExtra) {
  ++(won ? record.Win : record.Lose);
  ++(won ? record.DailyWin : record.DailyLose);
  if (!againstExtra) return;
  ++(won ? record.MonsterWin : record.MonsterLose);
  ++(won ? record.DailyMonsterWin : record.DailyMonsterLose);
}

// Spends the entry for the fight. Returns false if the quota refuses, and then the fight must not
// start. Types without a row in `entries` pass at no cost.
bool enter(ContentsType type) {
  const Entry* entry = std::ranges::find(entries, type, &Entry::type);
  if (entry == std::end(entries)) return true;
  Change change;
  if (!entry->quota.spend(change, entry->audit)) return false;
  // The receipt exists only after the entry has been spent. Deposits holds it until the fight's
  // end decides whether the entry stays paid or is given back.
  Deposits::Instance->beginFight(change.receipt());
  if (type == ContentsType::DUEL) change.tutorial(TutorialQuestType::DUEL);
  return true;
}

void raidAnswered(const RaidResultSuccessResPacket& result) {
  const auto rewards =
      damageRewards(BattleContentsType::RAID, {{.Value = static_cast<double>(result.RewardDiamond)},
                                               {.Value = static_cast<double>(result.RewardGrocery)}});
  // The rewards come back in the order in which they were passed: diamonds first, then groceries.
  // Fractions are cut off.
  const auto diamond = static_cast<int64>(rewards[0].Value);
  const auto grocery = static_cast<int32>(rewards[1].Value);
  // A sweep has no fight behind it: the reward is given at once, and neither the record nor the
  // result event follows.
  if (result.IsSweep) return player().GetRaidReward(result.RaidId, diamond, grocery, result.Damage);
  PropertyStorage& state = player().Storage();
  auto record = state.GetRaidRanking(result.RaidId);
  // Read before UpdateRaidInfo() changes the record, or the comparison for the title would see the
  // new value. With a best of 500, a damage of 300 leaves 500 as the maximum and earns no title.
  const double best = record ? record->MaxDamage : 0;
  state.UpdateRaidInfo(result.RaidId, result.Damage, result.Damage, std::max(result.Damage, best));
  if (result.Damage > best) Change().title(TitleGroup::RAID);
  Battle::OnRaidResult(result.RaidId, result.Damage, diamond, grocery);
}

void towerAnswered(const TowerResultResPacket& result) {
  // The answer can lack a reward; an empty one then takes its place.
  const RewardData reward =
      killReward(BattleContentsType::TOWER, result.Reward ? *result.Reward : RewardData());
  if (result.IsSweep)
    player().GetTowerReward(reward);
  else
    Battle::OnTowerResult(result.Score, reward);
}

}  // namespace

// Whether a fight of this mode is over and no other fight is starting. If the player has already started
// another fight, the server's answer comes too late.
bool Battle::awaitsResult(::BattleContentsType type) const {
  return type_ == type && !inBattle_ && reserved_ == BattleContentsType::NONE;
}

// Reports the result; the server's answer shows the result window. Without an answer the player gets the
// entry back, and the hero goes hunting again.
template <class Result>
void Battle::report(const Result& result) {
  // The handler may run long after this call, so it keeps what belongs to this fight: the mode,
  // because type_ may change, and the function that returns this entry. The battle is held weakly,
  // since it may be gone by then. The entry is returned in any case, but the hero goes hunting
  // only if the player is still waiting for this result.
  send(result, [battle = Weak<Battle>(this), mode = type_, giveEntryBack = Deposits::Instance->entryBack()] {
    giveEntryBack();
    if (battle && battle->awaitsResult(mode)) battle->GoHunting();
  });
}

void Battle::Victory() {
  battleSetupComplete_ = false;
  SoundManager::Instance->PlaySFX("SOUND_SFX_BATTLE_WIN");
  hero_->ChangeState(IDLE);
  changePetState(0, ATTACK);
  if (mode().opponentHasPet) changePetState(1, DEAD);
  OnBattleEnd();
  // The mode's own handler comes last, when poses are set and OnBattleEnd() has been called. A
  // mode without a handler ends here.
  if (mode().won) (this->*mode().won)();
}

// Unlike Victory(), this doesn't call OnBattleEnd(); functions such as endAndHunt() and huntLost()
// call it themselves.
void Battle::Defeat() {
  battleSetupComplete_ = false;
  SoundManager::Instance->PlaySFX("SOUND_SFX_BATTLE_LOSE");
  changePetState(0, DEAD);
  if (mode().opponentHasPet) changePetState(1, ATTACK);
  for (BattleUnit* enemy : units(BattleTag::Monster)) enemy->ChangeState(IDLE);
  if (mode().lost) (this->*mode().lost)();
}

// Differs from timedOut() only in the hero's pose: he stays on his feet. Both go on as a defeat.
void Battle::timedOutStanding() {
  hero_->ChangeState(IDLE);
  Defeat();
}
void Battle::timedOut() {
  hero_->ChangeState(DEAD);
  Defeat();
}

void Battle::endAndHunt() {
  OnBattleEnd();
  returnToHunting(1);
}
void Battle::huntLost() {
  // Set before the two calls below, so that whatever they set off already finds it.
  isDeadInHunt_ = true;
  OnBattleEnd();
  OnBattleDefeat();
  returnToHunting(1);
}

// The challenges

void Battle::FinishDungeon() {
  hero_->ChangeState(IDLE);
  if (const DungeonData* dungeon = tables_->GetDungeonDataByBattleId(StageNo))
    player().GetDungeonReward(dungeon->RegionId, 1, false);
  // The reward has been given here without waiting for the server, so the entry can't be given
  // back any more. FinishRaid() and FinishTower() leave this open, because their reports may
  // remain unanswered.
  Deposits::Instance->keepEntryPaid();
}

void Battle::FinishRaid() {
  hero_->ChangeState(IDLE);
  // No reward is given here: it comes with the server's answer, in raidAnswered().
  if (const RaidData* raid = tables_->GetRaidDataByBattleId(StageNo))
    report(RaidResultReqPacket{raid->RaidId, hero_->TotalAttackDamage, false});
}

void Battle::FinishTower() {
  hero_->ChangeState(IDLE);
  // The last two digits of the stage are the floor: stage 1207 is floor 7.
  int32 floor = StageNo % 100;
  report(TowerResultReqPacket{floor, kills_, false});
  // The score is stored at once, while the reward waits for towerAnswered().
  player().UpdateDimensionTowerScore(floor, kills_);
  PassedTime = 0;
}

void Battle::FinishDefensiveBattle() {
  hero_->ChangeState(IDLE);
  if (const DefensiveBattleData* defence = tables_->GetDefensiveBattleDataByBattleId(StageNo))
    player().GiveDefensiveBattleReward(defence->RegionId, kills_);
}

void Battle::FinishDevilsWorld() {
  // The hero falls whatever the outcome; the reward depends on the damage that he has dealt until
  // then.
  hero_->ChangeState(DEAD);
  if (const DevilAbilityData* devil = tables_->GetDevilAbilitydDataByBattleId(StageNo))
    player().GetDevilChallengeReward(devil->DataId, hero_->TotalAttackDamage, StageNo);
  Deposits::Instance->keepEntryPaid();
}

void Battle::FinishRelicWar() {
  hero_->ChangeState(IDLE);
  const RelicWarData* relic = tables_->GetRelicWarDataByBattleId(StageNo);
  if (!relic) return;
  player().UpdateRelicWarDamaga(relic->RegionId, hero_->TotalAttackDamage);
  // The entry is settled before sending, because this report, unlike those through report(), has
  // no handler that would give it back.
  Deposits::Instance->keepEntryPaid();
  send(RelicBattleResultReqPacket{relic->RegionId, hero_->TotalAttackDamage});
  OnRelicBossBattleFinished();
}

void Battle::FinishDimensionPlunder() {
  hero_->ChangeState(IDLE);
  if (const DimensionPlunderData* dimension = tables_->GetDimensionPlunderDataByBattleId(StageNo))
    player().DimensionUnlocked(dimension->Id);
  Deposits::Instance->keepEntryPaid();
  OnBattleVictory();
  returnToHunting(1.5f);
}

void Battle::promoted() {
  // Logged before GetPromoted(), so that the line holds the stats with which the hero fought,
  // without the bonus of the new rank.
  ClientLogging::Send(
      formatText("P, dataId:{0}, parameter:{1}", contents_->Id, hero_->BattleParam().ToString()));
  if (const MilitaryRankData* rank = tables_->GetMilitaryRankByBattleId(StageNo))
    player().GetPromoted(rank->GroupId);
  OnBattleVictory();
  returnToHunting(1.5f);
}

void Battle::FinishWorldBoss(bool killed) {
  // Players who have left the fight also receive the news of the boss's death.
  if (type_ != BattleContentsType::WORLD_BOSS || reserved_ != BattleContentsType::NONE) return;
  hero_->ChangeState(IDLE);
  // `boss` is null unless the boss was killed, so a boss who survives keeps his pose.
  if (BattleUnit* boss = killed ? GetEnemyBattleUnit() : nullptr) boss->ChangeState(DEAD);
  leaveWorldBoss(1.5f);
}
void Battle::worldBossLost() { leaveWorldBoss(1); }
// Victory and defeat both end here, so the participation reward doesn't depend on the outcome.
void Battle::leaveWorldBoss(float pause) {
  player().GiveWorldBossParticipationReward();
  spawner_->CleanupWorldBossParticipants();
  OnBattleEnd();
  returnToHunting(pause);
}

// Duels. When time is over, the player wins if the hero has dealt more damage than the opponent.

void Battle::duelTimedOut() {
  hero_->ChangeState(IDLE);
  const BattleUnit* opponent = GetEnemyBattleUnit();
  // The comparison is strict, so a tie is a defeat. A missing opponent counts as 0 damage, and any
  // damage by the hero then wins.
  FinishDuel((opponent ? opponent->TotalAttackDamage : 0) < hero_->TotalAttackDamage);
}

// Gives the entry back, because the server has sent an opponent who can't fight.
void Battle::duelCalledOff() {
  // entryBack() only returns the function that gives the entry back; the second pair of
  // parentheses calls it. report() keeps that function for later instead.
  Deposits::Instance->entryBack()();
  toast("TEXT_NO_DUEL_TARGET");
}

// Only sets the poses and reports; the result is shown when the answer arrives. Needs duelUser_,
// which duelGranted() sets. Duels of other types than the three below have no report and lead
// straight back to hunting.
void Battle::FinishDuel(bool won) {
  const int64 me = player().UserNo(), opponent = duelUser_->UserNo(), winner = won ? me : opponent;
  // A winner who has died in the meantime keeps his pose.
  if (BattleUnit* best = won ? hero_ : GetEnemyBattleUnit(); best && !best->IsDied())
    best->ChangeState(HAPPY);
  for (const auto& [creature, soldier] : territorySoldiers_) soldier->ChangeState(won ? HAPPY : DEAD);
  if (duelType_ == ContentsType::DUEL)
    report(FinishDuelReqPacket{winner, won ? opponent : me});
  else if (duelType_ == ContentsType::GUILD_ASSAULT)
    report(FinishGuildAssaultReqPacket{player().GuildAssaultTargetInfo.GuildNo, opponent, winner});
  else if (duelType_ == ContentsType::GUILD_REVENGE)
    report(FinishRevengeReqPacket{guildAssaultInstanceId_, won});
  else
    returnToHunting(1);
}

// Answers from the server

void Battle::listenToReplies() {
  listen(WorldBossContext::EnteredEvent,
         [this](int32 battleId) { ChallengeBoss(BattleContentsType::WORLD_BOSS, battleId); });
  listen(reply<RequestDuelSuccessResPacket>(),
         [this](const RequestDuelSuccessResPacket& granted) { duelGranted(granted); });
  listen(reply<FinishDuelSuccessResPacket>(),
         [this](const FinishDuelSuccessResPacket& result) { duelAnswered(result); });
  listen(reply<FinishGuildAssaultResPacket>(), [this](const FinishGuildAssaultResPacket& result) {
    // This answer names the winner, so he is compared with the player; the answer for a revenge
    // says directly whether it was won.
    if (result.WinnerUserNo != player().UserNo()) return duelAnsweredLost();
    OnGuildAssaultWin(result.TargetGuildName, result.TargetMemberGrade, result.GulidOccupation,
                      result.RewardDiamond);
  });
  listen(reply<FinishRevengeResPacket>(), [this](const FinishRevengeResPacket& result) {
    if (!result.Win) return duelAnsweredLost();
    OnGuildAssaultWin("", 0, result.GuildOccupation, result.RewardDiamond);
  });
  listen(reply<RaidResultSuccessResPacket>(), raidAnswered);
  listen(reply<TowerResultResPacket>(), towerAnswered);
}

void Battle::duelGranted(const RequestDuelSuccessResPacket& granted) {
  // Ignore the answer if a duel is already on or about to begin: its opponent must not change.
  const bool busy = type_ == BattleContentsType::DUEL || reserved_ == BattleContentsType::DUEL;
  // enter() must be the last condition, because it spends the entry: a refused duel then costs
  // nothing.
  if (busy || !granted.TargetPropertyStorage || !enter(granted.Type)) return;
  // FinishDuel() chooses the report by this type.
  duelType_ = granted.Type;
  duelUser_ = granted.TargetPropertyStorage;
  duelUser_->FillGaps();
  guildAssaultInstanceId_ = granted.GuildAssaultInstanceId;
  // Comes last, so that the fight finds the opponent complete, with his gaps filled.
  ChallengeBoss(BattleContentsType::DUEL, 0);
}

void Battle::duelAnswered(const FinishDuelSuccessResPacket& result) {
  const bool won = result.WinnerUserNo == player().UserNo();
  auto ranking = player().Storage().GetRankingProperty();
  // Read before UpdateDuelRank() below, because OnDuelWin() reports both the old and the new rank.
  // Without a ranking it is 0.
  const int32 before = ranking ? ranking->Rank : 0;
  // The duel counts even if the player has already moved on to another fight. If the opponent is
  // no longer known, he isn't counted as an extra.
  if (ranking) countDuel(*ranking, won, duelUser_ && isExtra(*duelUser_));
  player().Storage().setDataChanged(PropertySyncType::RANKING);
  if (!won) {
    player().GetDuelDefeatReward(result.RewardDiamond);
    return duelAnsweredLost();
  }
  player().Storage().UpdateDuelRank(result.CurrentRank);
  OnDuelWin(before, result.CurrentRank,
            withVip(static_cast<double>(result.RewardDiamond), AbilityType::DUEL_CHALLENGE_REWARD_UP));
  Change().title(TitleGroup::DUEL);
}

// The common end of lost duels, guild assaults and revenges. The server has answered, so the entry
// stays paid. The defeat is played only now, and not at all if the player has started another
// fight.
void Battle::duelAnsweredLost() {
  Deposits::Instance->keepEntryPaid();
  if (awaitsResult(BattleContentsType::DUEL)) Defeat();
}
