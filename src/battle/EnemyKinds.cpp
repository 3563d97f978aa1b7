// The rewards of monsters, the growth of the world boss, and the states of RaidBossForCharacter.
#include "app/DataGame.h"
#include "battle/Battle.h"
#include "battle/Enemy.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "player/Change.h"
#include "player/Player.h"
#include "player/challenge/WorldBossContext.h"
#include "tables/BattleFormula.h"
#include "tables/CommonData.h"

// Each part of the reward is the base value times the region's share for this kind of monster
// times the player's bonus. With Gold 200, a share of 1.5 and a bonus of 1.2, the player gets 360.
void FieldMonster::GiveReward() {
  const BattleRules& rules = battle().rules();
  const HuntingData* region = battle().huntingRegion(contents_->Id);
  auto kind = static_cast<std::size_t>(monsterIndex_);
  // Outside a hunting region, or if the region's list has no entry for this kind, the share is 1
  // and the base value counts in full.
  double share = region && kind < region->CreatureRewardList.size() ? region->CreatureRewardList[kind] : 1;
  Player& player = *Player::Instance;
  const AbilityOption& more = player.AbilityOpt();
  // A bonus below 1, such as 0 for a player without one, counts as 1, so it can't reduce the
  // reward.
  double gold = share * contents_->Gold * std::max(more.GoldRewardUp, 1.);
  double exp = share * static_cast<double>(contents_->Exp) * std::max(more.ExpRewardUp, 1.) *
               std::max(rules.eventExp, 1);

  Change change;
  if (gold > 0) {
    battle().AddDropInfo(ItemType::GOLD, 0, gold);
    battle().playSound(Battle::Sound::Coin);
    player.UpdateMoney(gold, 0);
  }
  if (exp > 0) {
    battle().AddDropInfo(ItemType::EXP, 0, exp);
    player.UpdateHeroExp(CreatureType::KNIGHT, 0, exp);
  }
  player.KillMonster();
  player.GiveHuntingRandomReward(*contents_, InstanceId());
  change.quest(AchievementDataId::DAILY_LEAGUE_MATCH_WIN)
      .quest(AchievementDataId::REPEAT_LEAGUE_MATCH_WIN)
      .quest(AchievementDataId::PASS_DAILY_LEAGUE_MATCH_WIN_FREE)
      .quest(AchievementDataId::PASS_DAILY_LEAGUE_MATCH_WIN_PAID);
  if (rules.eventShop) {
    change.quest(AchievementDataId::PASS_EVENT_MONSTER_KILL_FREE)
        .quest(AchievementDataId::PASS_EVENT_MONSTER_KILL_PAID);
    // The probability is in thousandths: 25 means about one kill in 40.
    if (chance().range(0, 1000) < rules.eventItemProb)
      player.GiveReward(ItemType::GROCERY, rules.eventItemId, 1, true);
  }
  if (chance().range(0, 1000) < rules.petItemProb) {
    player.GiveReward(ItemType::GROCERY, rules.petItemId, 1, false);
  }
}

// The monster's attack also ends its own life. It goes to DEAD before the battle is told of the
// kill.
void FieldMonster::afterAttack() {
  playEffect("Effect/eff_blood_boom", 2);
  ChangeState(CreatureState::DEAD);
  battle().KillMonster();
}

// Ends a running routine first. With two at once, the boss would grow twice in each interval.
void RaidBoss::StartWorldBossTimeScale() {
  StopWorldBossTimeScale();
  timeScale_ = start(scaleWithTime());
}

Routine RaidBoss::scaleWithTime() {
  const WorldBossData* boss = tables_->GetWorldBossDataByBattleId(battle().StageNo);
  // Without a table row, or with an interval below 1, the boss doesn't grow at all.
  if (!boss || boss->TimeScaleInterval < 1) co_return;
  for (;;) {
    co_await seconds(boss->TimeScaleInterval);
    // The boss may have died during the wait, and a dead boss must neither grow nor be announced.
    if (IsDied()) co_return;
    ApplyWorldBossTimeScale(boss->TimeScaleDamage, boss->TimeScaleCritical, boss->TimeScaleSkillDamage,
                            boss->TimeScalePenetration, boss->TimeScaleSkillPenetration);
    WorldBossContext::TimeScaledEvent(GetText(boss->NameAlias));
  }
}

// IDLE, MOVE and DEAD have effects here. For another state, only state_ changes.
void RaidBossForCharacter::ChangeState(CreatureState state, bool forceState) {
  if (!mayChange(state, forceState)) return;
  state_ = state;
  if (state == CreatureState::IDLE) SetAnimation("idle", true);
  if (state == CreatureState::MOVE) SetAnimation("walk", true);
  if (state != CreatureState::DEAD) return;
  SetTag(BattleTag::Untagged);
  die(bossFallSeconds);
}

COMPONENT(RaidBossForCharacter)
