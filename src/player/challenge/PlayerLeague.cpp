#include "player/challenge/PlayerLeague.h"

#include <algorithm>
#include <numeric>

#include "app/SocialManager.h"
#include "net/ClientLogging.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/growth/Levels.h"
#include "records/messages/Duel.h"
#include "tables/BattleFormula.h"
#include "tables/CommonData.h"

using enum NotificationType;

namespace {

// Features that unlock at a certain stage, with the message and the red dot that inform the player.
constexpr struct {
  const char* rule;
  const char* text;
  NotificationType dot;
} openings[] = {
    {"CONTENTS_LIMIT_FOR_TRAINING", "TEXT_GROWTH_TRAINING_OPEN", HERO_TRAINING_AVAILABLE},
    {"CONTENTS_LIMIT_FOR_MASTERY", "TEXT_GROWTH_MASTERY_OPEN", MASTERY_AVAILABLE},
    {"CONTENTS_LIMIT_FOR_MEDAL", "TEXT_GROWTH_MEDAL_OPEN", MEDAL_PROMOTION_AVAILABLE},
    {"CONTENTS_LIMIT_FOR_PET", "TEXT_GROWTH_PET_OPEN", PET_AVAILABLE},
    {"CONTENTS_LIMIT_FOR_FATE_MODIFICATION", "TEXT_GROWTH_FATE_MODIFICATION", ASSIST_OPTION_OPEN},
    {"CONTENTS_LIMIT_FOR_ARTIFACT", "TEXT_GROWTH_ARTIFACT_OPEN", ARTIFACT_ENHANCEMENT_AVAILABLE},
    {"CONTENTS_LIMIT_FOR_TATTOO", "TEXT_GROWTH_TATTOO_OPEN", TATTOO_AVAILABLE},
    {"CONTENTS_LIMIT_FOR_ELIXIR", "TEXT_GROWTH_ELIXIR_OPEN", ELIXIR_LEVEL_UP_AVAILABLE},
    {"CONTENTS_LIMIT_FOR_BAGUA", "TEXT_GROWTH_BAGUA_OPEN", BAGUA_OPEN},
    {"CONTENTS_LIMIT_FOR_RING", "TEXT_GROWTH_RING_OPEN", RING_COLLECTION_OPEN},
    {"CONTENTS_LIMIT_FOR_DIMENSION_SWORD", "TEXT_GROWTH_DIMENSION_SWORD_OPEN", DIMENSION_SWORD_OPEN},
};

struct Place {
  int32 stages;  // number of stages in the league; 0 after the last league
  int32 stage;   // in the league, from 0
};
Place placeOf(int32 stageNo) {
  for (const LeagueData& league : tables().GetLeagueDatas()) {
    if (stageNo < league.StartingRank) return {league.StartingRank, stageNo};
    stageNo -= league.StartingRank;
  }
  return {0, stageNo};
}

int32 stagesUpTo(int32 leagueId) {
  int32 stages = 0;
  for (const LeagueData& league : tables().GetLeagueDatas())
    if (leagueId-- > 0) stages += league.StartingRank;
  return stages;
}

void payForFirstPlace(Change& change, const LeagueData& league) {
  int32 diamonds = tables().ruleInt(formatText("FIRST_PLACE_REWARD_{0}", league.DataId));
  if (diamonds >= 1) {
    player().GiveReward(ItemType::DIAMOND, 0, diamonds, true);
    audit("AD, FPR, val:{0}, cur:{1}", diamonds, account().Diamond);
    change.raise(Player::OnFirstPlaceAchieved, league.League);
  }
  if (int32 id = player().GetCurrentLeagueId(); id >= 3)
    player().chatReq(ChatType::SYSTEM_BROADCAST, SystemMsgType::ACHIEVE_FIRST_PLACE, ItemGrade::GRADE_24, id);
}

void payForBoss(Change& change) {
  int32 stage = account().MaxStageNo;
  int64 diamonds = player().GetBossKillDiamonds();
  RewardData reward{ItemType::DIAMOND, 0, static_cast<double>(diamonds)};
  player().GiveReward(reward);
  change.raise(Player::OnRewardDropped, reward, 0);
  ClientLogging::Send(
      formatText("AD, FBD::GiveReward, val:{0}, cur:{1}, stage:{2}", diamonds, account().Diamond, stage),
      ClientLoggingType::AD_FIELD_BOSS_GIVE_REWARD, stage, diamonds);
  player().PlayInfo.TotalDiamond += reward.Value;
  player().PlayInfoForLowMode.TotalDiamond += reward.Value;
}

void auditHero() {
  const BattleParameter *full = player().Fight.hero, *now = player().Fight.heroNow;
  if (!full || !now) return;
  ClientLogging::Send(
      formatText("BK, stage:{0}, dmg:{1}, hp:{2}, hpMax:{3}, ctg:{4}", account().MaxStageNo,
                 whole(now->Damage), whole(now->Hp), whole(full->Hp), whole(now->CriticalDamage)),
      ClientLoggingType::BK_Player_Battle_Param, whole(now->Damage), whole(full->Hp),
      whole(now->CriticalDamage * 100), whole(now->SkillDamage * 100), whole(now->Defense * 100));
}

// Moves the player up one stage, with all consequences.
void climb(Change& change, const LeagueData& league) {
  player().UpdateStage();
  int32 stage = account().MaxStageNo;
  if (stage % stagesPerMasteryPoint == 0) {
    for (int32 deck = 0; deck < 3; ++deck) store().UpdateMasteryPoint(deck, 1);
    change.raise(Player::OnMasteryPointChanged);
  }
  if (player().GetLeagueRank(stage) == 1) payForFirstPlace(change, league);
  payForBoss(change);
  if (stage % 10 == 0) auditHero();

  for (auto id = static_cast<int32>(AchievementDataId::PASS_STAGE_1_FREE);
       id <= static_cast<int32>(AchievementDataId::PASS_STAGE_18_PAID); ++id)
    player().checkAchievementRepeatCount(static_cast<AchievementDataId>(id));
  player().checkLeagueWinAchievement();
  for (auto frame : {AchievementDataId::COSTUME_FRAME_LEAGUE_11, AchievementDataId::COSTUME_FRAME_LEAGUE_13})
    player().checkCostumeFrameAchievement(frame);
  change.title(TitleGroup::STAGE).title(TitleGroup::DUEL).raise(Player::OnStageReached);
  auto opening =
      std::ranges::find(openings, stage, [](auto& opening) { return tables().ruleInt(opening.rule); });
  if (opening != std::end(openings))
    change.raise(Player::OnSpecialReleased, GetText(opening->text), opening->dot);
  if (stage == tables().ruleInt("CONTENTS_LIMIT_FOR_DUEL")) send(SearchDuelTargetReqPacket());
}

void openPackages(const LeagueData& league) {
  for (int32 id : {league.PackageId1, league.PackageId2})
    if (auto* package = tables().GetPackageData(id); id >= 1 && package)
      player().UpdateItem(ItemType::LEAGUE_PACKAGE, id, 1, package->PopUpDuration);
}

}  // namespace

int32 PlayerLeague::GetLeagueRank(int32 stageNo) const {
  Place place = placeOf(stageNo);
  return place.stages > 0 ? place.stages - place.stage : place.stage;
}
int32 PlayerLeague::GetLeagueStageNo(int32 stageNo) const { return placeOf(stageNo).stage; }
int32 PlayerLeague::GetMinStageNo(int32 leagueId) const { return std::max(stagesUpTo(leagueId - 1), 1); }
int32 PlayerLeague::GetMaxStageNo(int32 leagueId) const { return stagesUpTo(leagueId) - 1; }

int32 PlayerLeague::GetHuntingStageNo() const {
  const int32 reached = GetCurrentLeagueId(), league = account().CurrentLeagueNo;
  if (reached == 0) return 0;
  return std::max(league < reached ? GetMaxStageNo(league) : account().MaxStageNo, 1);
}

int32 PlayerLeague::GetCurrentLeagueId() const {
  const LeagueData* league = tables().GetLeague(account().MaxStageNo);
  return league ? league->DataId : 0;
}
LeagueType PlayerLeague::GetCurrentLeague() const {
  const LeagueData* league = tables().GetLeague(account().MaxStageNo);
  return league ? league->League : LeagueType::LEAGUE_NONE;
}

void PlayerLeague::UpdateStage() {
  store().UpdateMaxStage(account().MaxStageNo + 1);
  store().UpdateCurrentStage(account().MaxStageNo);
  SocialManager::Instance->SetPlatformLeaderBoard(GooglePlayIds::LB_MAX_STAGE, account().MaxStageNo);
}

int64 PlayerLeague::GetBossKillDiamonds() const {
  return std::min<int64>(int64{account().MaxStageNo} * tables().ruleInt("BOSS_KILL_DIAMOND_REWARD_VALUE"),
                         tables().ruleInt("BOSS_KILL_MAX_DIAMOND_REWARD_VALUE"));
}

bool PlayerLeague::ChangeCurrentLanguage(int32 count) {
  int32 before = account().CurrentLeagueNo;
  const LeagueData* reached = tables().GetLeague(account().MaxStageNo);
  if (reached) store().UpdateCurrentLeague(std::max(std::min(before + count, reached->DataId), 1));
  return account().CurrentLeagueNo != before;
}

void PlayerLeague::UpdateLeagueBattleResult(const BattleContentsData& contents, const LeagueData& league,
                                            BattleResult result, int32 enemyStageNo) {
  Change change;
  const int32 before = account().MaxStageNo, leagueBefore = GetCurrentLeagueId();
  const AbilityOption& bonus = player().AbilityOpt();
  double ratio = result == BattleResult::LOSE   ? tables().GetRuleServer("PVP_LOSE_REWARD_RATIO")
                 : result == BattleResult::DRAW ? tables().GetRuleServer("PVP_DRAW_REWARD_RATIO")
                                                : 1;
  double gold = ratio * contents.Gold * std::max(bonus.GoldRewardUp, 1.0);
  double exp = ratio * static_cast<double>(contents.Exp) * std::max(bonus.ExpRewardUp, 1.0) *
               std::max(tables().ruleInt("EVENT_MONSTER_EXP_UP"), 1);

  std::vector<RewardData> rewards;
  if (gold > 0) {
    rewards.push_back({ItemType::GOLD, 0, gold});
    player().UpdateMoney(gold, 0);
  }
  if (exp > 0) {
    rewards.push_back({ItemType::EXP, 0, exp});
    player().UpdateHeroExp(CreatureType::KNIGHT, 0, exp);
  }
  for (const RewardData& reward : rewards)
    change.raise(Player::OnRewardEarned, reward.ItemType, reward.DataId, reward.Value);

  if (result == BattleResult::WIN && player().Fight.rankerChallenge && before < enemyStageNo)
    climb(change, league);
  else if (result == BattleResult::WIN)
    for (const RewardData& reward : player().GiveDrops(contents.RandomBoxId, 0, [&](int64 diamonds) {
           audit("AD, SMF, val:{0}, cur:{1}, stage:{2}", diamonds, account().Diamond, enemyStageNo);
         }))
      rewards.push_back(reward);
  change.raise(Player::OnBattleResult, result, before, account().MaxStageNo, rewards);

  const LeagueData* now = tables().GetLeague(account().MaxStageNo);
  if (now && now->DataId != leagueBefore) {
    if (now->DataId > leagueBefore) openPackages(*now);
    change.raise(Player::OnLeagueChanged);
  }
  change.recount();
}

int32 PlayerLeague::GetNextPromotionId(int32 groupId) const {
  const MilitaryRankData* next = tables().GetMilitaryRanks(groupId).first(
      [](auto& rank) { return rank.DataId >= 1 && !store().GetAchievement(rank.AchievementId); });
  return next ? next->DataId : 0;
}

int32 PlayerLeague::GetCurrentPromotionId(int32 groupId) const {
  const MilitaryRankData* held = tables().GetMilitaryRanks(groupId).last([](auto& rank) {
    auto won = store().GetAchievement(rank.AchievementId);
    return won && won->Finished;
  });
  return held ? held->DataId : 0;
}

void PlayerLeague::GetPromoted(int32 groupId) {
  const MilitaryRankData* rank = tables().GetMilitaryRank(groupId, GetNextPromotionId(groupId));
  if (!rank) return;
  store().AddAchievement(std::make_shared<AchievementProperty>(
      AchievementProperty{.UserNo = player().UserNo(),
                          .Id = rank->AchievementId,
                          .RepeatCount = 1,
                          .Finished = static_cast<uint8>(REWARD_STATE::COMPLETED),
                          .ResetTime = serverTime()}));
  Change().raise(Player::OnPromotionChanged);
  audit("P, dataId:{0}", rank->AchievementId);
}
