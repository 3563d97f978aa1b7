#include "player/growth/Shares.h"

#include "base/Format.h"

namespace {

using enum BonusSource;
using enum AbilityType;
constexpr auto ALL = AbilityFormulaType::NONE, SUM = AbilityFormulaType::SUM,
               MULTIPLY = AbilityFormulaType::MULTIPLY;

struct KeptShare {
  const char* name;
  double BattleFormula::*field;
  BonusSource source;
  AbilityFormulaType counted;
  AbilityType ability;
  bool adds = false;  // adds to the field instead of replacing it
};
constexpr bool adds = true;

#define SHARE(field) #field, &BattleFormula::field
constexpr KeptShare keptShares[] = {
    {SHARE(TrainingSumDamage), Training, SUM, DAMAGE, adds},
    {SHARE(TrainingSumHp), Training, SUM, HP, adds},
    {SHARE(TrainingMulDamage), Training, MULTIPLY, DAMAGE},
    {SHARE(TrainingMulHp), Training, MULTIPLY, HP},
    {SHARE(TrainingMulCriticalDamage), Training, MULTIPLY, CRITICAL_DAMAGE},
    {SHARE(EquipmentDamage), Equipment, SUM, DAMAGE},
    {SHARE(EquipmentHp), Equipment, SUM, HP},
    {SHARE(EquipmentCriticalDamage), Equipment, SUM, CRITICAL_DAMAGE},
    {SHARE(MedalDamage), Medals, ALL, DAMAGE},
    {SHARE(MedalHp), Medals, ALL, HP},
    {SHARE(MedalCriticalDamage), Medals, ALL, CRITICAL_DAMAGE},
    {SHARE(MedalCriticalResist), Medals, ALL, CRITICAL_RESIST},
    {SHARE(MedalDefense), Medals, ALL, DEFENSE},
    {SHARE(MedalAttackSpeed), Medals, ALL, ATTACK_SPEED},
    {SHARE(MedalMoveSpeed), Medals, ALL, MOVE_SPEED},
    {SHARE(MedalSkillDamage), Medals, ALL, SKILL_DAMAGE},
    {SHARE(ElixirCriticalResist), Elixirs, ALL, CRITICAL_RESIST},
    {SHARE(BaguaDamage), Baguas, ALL, DAMAGE, adds},
    {SHARE(BaguaCriticalDamage), Baguas, ALL, CRITICAL_DAMAGE, adds},
    {SHARE(BaguaSkillDamage), Baguas, ALL, SKILL_DAMAGE, adds},
    {SHARE(BaguaHp), Baguas, ALL, HP, adds},
    {SHARE(BaguaDefense), Baguas, ALL, SKILL_DEFENSE, adds},

    {SHARE(PetAmpExp), PetRewards, SUM, EXP},
    {SHARE(PetItem), PetRewards, SUM, ITEM_DROP_ACQUISITION},
    {SHARE(PetEquipment), PetRewards, SUM, EQUIPMENT_DROP_ACQUISITION},
    {SHARE(ArtifactGold), Artifacts, ALL, GOLD},
    {SHARE(ArtifactExp), Artifacts, ALL, EXP},
    {SHARE(TattooGold), Tattoos, ALL, GOLD},
    {SHARE(TattooExp), Tattoos, ALL, EXP},
    {SHARE(AssistOptionGold), AssistOptions, ALL, GOLD},
    {SHARE(AssistOptionExp), AssistOptions, ALL, EXP},
    {SHARE(BaguaGold), Baguas, ALL, GOLD},
    {SHARE(BaguaExp), Baguas, ALL, EXP},
    {SHARE(AdBuffItemGold), AdBuffs, ALL, GOLD},
    {SHARE(AdBuffItemExp), AdBuffs, ALL, EXP},
    {SHARE(PremiumPassGold), PremiumBuffs, ALL, GOLD},
    {SHARE(PremiumPassExp), PremiumBuffs, ALL, EXP},
};
#undef SHARE

}  // namespace

void noteShare(BattleFormula& formula, BonusSource source, AbilityFormulaType counted, AbilityType ability,
               double sum) {
  if (sum == 0) return;
  for (const KeptShare& share : keptShares)
    if (share.source == source && share.counted == counted && share.ability == ability)
      formula.*share.field = (share.adds ? formula.*share.field : 0) + sum;
}

std::string sharesText(const BattleFormula& formula) {
  std::string text;
  for (const KeptShare& share : keptShares)
    if (formula.*share.field != 0)
      text += formatText("  {0} {1:#,##0.####}\n", share.name, formula.*share.field);
  return text;
}
