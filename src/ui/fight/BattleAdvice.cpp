#include "ui/fight/BattleAdvice.h"

#include "app/Amounts.h"
#include "player/PlayerAccess.h"

namespace {

constexpr auto knight = CreatureType::KNIGHT;

// Returns the strength of a skill's first effect at the highest level that the player can reach now, or
// nothing if the player doesn't have the skill.
std::optional<double> fractionAtBest(SkillType type, const SkillData* skill) {
  Ref<SkillProperty> owned = skill ? store().GetSkill(type, knight, skill->GroupId) : nullptr;
  if (!owned) return {};
  auto* step = tables().GetSkillTranscendenceData(type, skill->GroupId, owned->TranscendenceLevel);
  if (!step) return {};
  return skillValue(*skill, 0, step->MaxEnhancementLevel) * 0.01;
}

double passiveFraction(int32 id) {
  const ShopData* offer = tables().GetShopData(ShopType::SHOP_PASSIVE_SKILL, id);
  if (offer && offer->PurchaseCondition == ShopPurchaseCondition::OPEN_STAGE_NO &&
      account().MaxStageNo < offer->ConditionValue)
    return 0;
  return fractionAtBest(SkillType::PASSIVE, tables().GetSkillData(SkillType::PASSIVE, knight, id))
      .value_or(0);
}

// Damage reduction against normal attacks and against skills.
struct Defence {
  double plain, skill;
};

// Returns the fraction as a percentage with one decimal place. Halves are rounded to the even digit, and the
// result is never "-0".
double percent(double fraction) { return std::nearbyint(fraction * 100 * 10) / 10 + 0.0; }

std::string verdict(bool good, const std::string& text) {
  return formatText("<color={0}>{1}</color>", good ? "#6DFF07" : "#FF5306", text);
}

std::string defenceLine(const char* alias, Defence left) {
  auto text = [](double defence) {
    return verdict(percent(defence) < 100, formatText("{0}%", percent(defence)));
  };
  return formatText("{0} {1} / {2}", GetText(alias), text(left.plain), text(left.skill));
}

std::string damageText(double damage, double defence) {
  if (defence >= 1) return verdict(false, "0");
  return verdict(true, ToDamageString(std::max(damage * (1 - std::max(defence, 0.0)), 1.0)));
}

double factor(double bonus) { return 1 + std::max(bonus, 0.0); }

}  // namespace

void BattleAdvice::readSkills() {
  std::optional<double> apple;
  skillSum = 0;
  for (const SkillData& skill : tables().GetSkillGroups(SkillType::ACTIVE, knight)) {
    Ref<SkillProperty> owned = store().GetSkill(SkillType::ACTIVE, knight, skill.GroupId);
    if (!owned || skill.EffectList.empty()) continue;
    if (skill.EffectList[0] == SkillEffectType::DAMAGE) skillSum += skillValue(skill, 0, owned->Level);
    if (skill.EffectList[0] == SkillEffectType::DEFENSE_DOWN && !apple)
      apple = fractionAtBest(SkillType::ACTIVE, &skill);
  }
  witchApple = apple.value_or(0);
  weaknessExposure = passiveFraction(12);
  paralysis = passiveFraction(7);
}

std::vector<std::string> BattleAdvice::sections() const {
  Defence pierced{enemy.Defense - hero.Penetration, enemy.SkillDefense - hero.SkillPenetration};
  auto weakened = [this](double defence) {
    return std::max(std::max(defence - weaknessExposure - witchApple, 0.0) * (1 - std::max(paralysis, 0.0)),
                    0.0);
  };
  Defence left{weakened(pierced.plain), weakened(pierced.skill)};
  double blow = hero.Damage * hero.CriticalDamage * factor(contents.Damage) * factor(contents.CriticalDamage);
  double skills = skillSum * factor(hero.SkillDamage);

  struct Source {
    double value;
    const char *line, *sign, *name;
  };
  std::string lines, names;
  for (const Source& source :
       {Source{witchApple, "TEXT_BATTLE_ADVICE_WITCH_APPLE", "+", "TEXT_BATTLE_ADVICE_NAME_WITCH_APPLE"},
        {weaknessExposure, "TEXT_BATTLE_ADVICE_WEAKNESS_EXPOSURE", "+", "TEXT_BATTLE_ADVICE_NAME_WEAKNESS"},
        {paralysis, "TEXT_BATTLE_ADVICE_PARALYSIS", "", "TEXT_BATTLE_ADVICE_NAME_PARALYSIS"}}) {
    if (source.value <= 0) continue;
    lines += formatText("\n<color=#4DA6FF>{0} {1}{2}%</color>", GetText(source.line), source.sign,
                        percent(source.value));
    names += (names.empty() ? "" : "/") + GetText(source.name);
  }

  std::string penetration = formatText(
      "{0}\n{1}\n{2}\n",
      GetText("TEXT_BATTLE_ADVICE_1", percent(enemy.Defense), percent(enemy.SkillDefense),
              percent(hero.Penetration), percent(hero.SkillPenetration)),
      defenceLine("TEXT_BATTLE_ADVICE_1_FINAL_DEFESNE", pierced), GetText("TEXT_BATTLE_ADVICE_1_DESC"));
  penetration += lines.empty() ? formatText("\n<color=#888888>{0}</color>",
                                            GetText("TEXT_BATTLE_ADVICE_WITCH_APPLE_NONE"))
                               : lines + "\n" + defenceLine("TEXT_BATTLE_ADVICE_WITCH_APPLE_DEFENSE", left);

  std::string simulation = GetText("TEXT_BATTLE_ADVICE_SIM_TITLE");
  if (!names.empty()) simulation += "\n" + GetText("TEXT_BATTLE_ADVICE_SIM_APPLIED", names);
  for (int more : {20, 40, 60})
    simulation +=
        "\n\n" + GetText("TEXT_BATTLE_ADVICE_SIM_ROW", more, damageText(blow, left.plain - more / 100.0),
                         damageText(skills, left.skill - more / 100.0));

  return {penetration,
          GetText("TEXT_BATTLE_ADVICE_ACTUAL_DAMAGE", damageText(blow, left.plain),
                  damageText(skills, left.skill)),
          simulation, GetText("TEXT_BATTLE_ADVICE_2"), GetText("TEXT_BATTLE_ADVICE_5")};
}
