// The damage that enemies take, how some bosses come back stronger when they are defeated, and an attack
// without a skill.
#include "app/DataGame.h"
#include "app/Popup.h"
#include "battle/Battle.h"
#include "battle/Enemy.h"
#include "battle/HpSlider.h"
#include "engine/motion/Figure.h"
#include "player/Player.h"
#include "tables/CommonData.h"

void Enemy::Attacked() {
  BattleUnit* hero = battle().GetBattleUnit(BattleTag::Character, 0);
  if (IsDied() || !hero || hero->IsDied()) return;
  const BattleParameter &own = playBattleParam_, &his = hero->PlayBattleParam();
  double damage = own.Damage;
  // The chance is counted in ten-thousandths: 2500 against a resistance of 500 leaves 2000, or one
  // blow in five.
  if (own.CriticalProb - his.CriticalResist > chance().range(0, 10000)) damage *= own.CriticalDamage;
  // Defenses are fractions and work one after the other: 100 damage against 0.5 and 0.2 becomes
  // 50, then 40. A defense leaves at least 1.
  for (double defense : {his.Defense, hero->PlayContentsBattleParam().Defense})
    if (defense > 0) damage = std::max((1 - defense) * damage, 1.);
  TotalAttackDamage += damage;
  hero->SetDamage({this, damage, DamageType::HURT, type_});
  afterAttack();
}

void Enemy::SetDamage(const Hit& hit) {
  if (IsDied()) return;
  const Battle& fight = battle();
  // A dungeon can shut out one type of hero, whose hits then do nothing.
  if (fight.mode().climb == BattleMode::Climb::Stages) {
    const DungeonData* dungeon = tables_->GetDungeonDataByBattleId(fight.StageNo);
    if (dungeon && dungeon->HeroRestriction == hit.ownerType) return;
  }
  playBattleParam_.Hp -= hit.damage;
  // Keeps at least 1 hit point, so defeated() isn't reached in these modes.
  if (!fight.mode().enemiesFall) playBattleParam_.Hp = std::max(playBattleParam_.Hp, 1.);
  if (hpSlider_) hpSlider_->ShowFor(1);
  showDamage(hit);
  // The change to IDLE comes first, because its animation would replace the one for damage.
  // frame() counts the 0.1 seconds only after the block of 0.3, so the monster walks again after
  // about 0.4.
  if (type_ == CreatureType::MONSTER) {
    ChangeState(CreatureState::IDLE);
    SetBlock(0.3f, false);
    SetAnimation("damage", false);
    idleWaitingTime_ = 0.1f;
  }
  if (playBattleParam_.Hp <= 0) defeated(hit);
}

void Enemy::showDamage(const Hit& hit) {
  if (figure_) figure_->flinch(isBoss_ ? 0.5f : 1);
  if (hit.effectType == SkillEffectType::INSTANT_DEATH) {
    ShowSkillEffectText(SkillEffectType::INSTANT_DEATH);
  } else if (!hit.damageHide) {
    showNumber(hit.damage, hit.type, hit.upperCriticalNo);
  }
  if (hit.type == DamageType::CRITICAL_DAMAGE) showCriticalEffect();
  if (hit.skillCritical && !hit.damageHide) showCriticalEffect();
}

// KillMonster() is called even if the enemy comes back, so a completed stage or phase counts as a
// kill.
void Enemy::defeated(const Hit& hit) {
  if (type_ == CreatureType::MONSTER && hit.attacker) hit.attacker->AddMonsterKillCount();
  if (!comeBack()) ChangeState(CreatureState::DEAD);
  battle().KillMonster();
}

// Makes a defeated boss come back in its next stage or phase, in modes that have them. Returns false if the
// enemy stays dead.
bool Enemy::comeBack() {
  Battle& fight = battle();
  switch (fight.mode().climb) {
    case BattleMode::Climb::None:
      return false;
    case BattleMode::Climb::Phases:
      ++bossKillCount_;
      break;
    case BattleMode::Climb::Stages:
      // The last two digits are the stage within the region: 1203 is recorded as 3.
      if (const DungeonData* dungeon = tables_->GetDungeonDataByBattleId(fight.StageNo))
        Player::Instance->UpdateDungeonClear(dungeon->RegionId, fight.StageNo % 100);
      if (const RelicWarData* relic = tables_->GetRelicWarDataByBattleId(fight.StageNo))
        if (fight.StageNo >= relic->BattleEndId) return false;
      ++fight.StageNo;
  }
  if (changeBattleDetailData(fight.StageNo)) return true;
  // StageNo was raised, here or in updateRaidBossBattleParameter(), before the next stage turned
  // out to be missing.
  --fight.StageNo;
  return false;
}

bool Enemy::changeBattleDetailData(int32 stageNo) {
  if (tables_->GetBattleContentsData(stageNo).Id == 0) return false;
  takeStage(stageNo);
  // This must run while `playBattleParam_.Hp` still holds the surplus damage. The full values are
  // copied over it only at the end.
  if (contents_->ContentsType == ContentsType::RAID && !updateRaidBossBattleParameter()) return false;
  if (const char* news = battle().mode().powerUpAlias) Popup::Notification(GetText(news));
  playBattleParam_ = battleParam_;
  return true;
}

// Sets the stats of a raid boss's current phase. A raid stage has several phases, each stronger than the
// last. A very strong attack ends several phases at once, but the rest of its damage is lost. Returns false
// after the last stage.
bool Enemy::updateRaidBossBattleParameter() {
  Battle& fight = battle();
  double carried = std::max(-playBattleParam_.Hp, 0.);
  // With a BossNo of 4 and 1000 hit points, the phases of a first stage have 250, 500, 750 and
  // 1000. If the first phase ends with 600 damage too much, the second is skipped and 100 are
  // left. They can't end the third, which starts with its full 750.
  for (;;) {
    if (bossKillCount_ >= contents_->BossNo) {
      const BattleContentsData& next = tables_->GetBattleContentsData(++fight.StageNo);
      if (next.Id == 0) return false;
      contents_ = &next;
      bossKillCount_ = 0;
    }
    double phase = double(bossKillCount_ + 1) / std::max(contents_->BossNo, 1);
    battleParam_.Hp = contents_->BattleParam.Hp * phase;
    battleParam_.Damage = contents_->BattleParam.Damage * phase;
    // From the second stage of a hundred on, the full values of the stage before are added. With
    // 1000 hit points there and 2000 here, the first of four phases has 500 + 1000 = 1500.
    if (fight.StageNo % 100 > 1) {
      const BattleContentsData& before = tables_->GetBattleContentsData(fight.StageNo - 1);
      battleParam_.Hp += before.BattleParam.Hp;
      battleParam_.Damage += before.BattleParam.Damage;
    }
    if (battleParam_.Hp > carried) return true;
    ++bossKillCount_;
    // Counts a skipped phase. The one that the hit itself ended is counted in defeated().
    fight.KillMonster();
    carried -= battleParam_.Hp;
  }
}

// The answer belongs to the current StageNo, so it can change when a boss comes back in the next
// stage. Without a row for the stage it is false.
bool Enemy::CheckSkillInvalidation() const {
  if (battle().mode().climb != BattleMode::Climb::Stages) return false;
  const DevilAbilityData* devil = tables_->GetDevilAbilitydDataByBattleId(battle().StageNo);
  return devil && devil->Constraints == AbilityType::SKILL_DAMAGE;
}
