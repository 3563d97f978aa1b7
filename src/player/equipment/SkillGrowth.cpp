#include "player/equipment/SkillGrowth.h"

#include "player/PlayerAccess.h"

std::vector<const SkillData*> heroSkills(SkillType type) {
  std::vector<const SkillData*> skills;
  for (const SkillData& skill : tables().GetSkillGroups(type, CreatureType::KNIGHT))
    if (skill.GroupId > 0) skills.push_back(&skill);
  return skills;
}

bool isWithinReach(const SkillData& skill) {
  if (store().GetSkill(skill.SkillType, CreatureType::KNIGHT, skill.GroupId)) return true;
  return skill.SkillType == SkillType::PASSIVE && account().MaxStageNo >= stageOfPassiveSkill(skill.GroupId);
}

const SkillTranscendenceData* nextTranscendence(SkillType type, int32 skillId) {
  auto skill = store().GetSkill(type, CreatureType::KNIGHT, skillId);
  if (!skill || skill->TranscendenceLevel < 1 || skill->TranscendenceLevel >= highestTranscendence)
    return nullptr;
  return tables().GetSkillTranscendenceData(type, skillId, skill->TranscendenceLevel + 1);
}

int64 transcendenceMaterial(const SkillData& skill) {
  if (skill.SkillType == SkillType::PASSIVE) return player().GetItemCount(skill.LevelUpItemId);
  auto owned = store().GetSkill(skill.SkillType, CreatureType::KNIGHT, skill.GroupId);
  return owned ? owned->Count : 0;
}

bool canTranscend(const SkillData& skill) {
  const SkillTranscendenceData* step = nextTranscendence(skill.SkillType, skill.GroupId);
  return step && transcendenceMaterial(skill) >= step->RequiredSkillCount;
}

int64 copiesMissing(int32 skillId) {
  auto owned = store().GetSkill(SkillType::ACTIVE, CreatureType::KNIGHT, skillId);
  int64 missing = owned ? -owned->Count : 1;
  for (int32 level = owned ? owned->TranscendenceLevel + 1 : 2; level <= highestTranscendence; ++level)
    if (auto* step = tables().GetSkillTranscendenceData(SkillType::ACTIVE, skillId, level))
      missing += step->RequiredSkillCount;
  return missing;
}

Price skillResetPrice() { return groceries("ITEM_BLOOD_SOTNE", tables().ruleInt("SKILL_RESET_COST")); }

bool needsDeckSlot(const SkillData& skill) {
  return skill.EffectList.empty() || skill.EffectList[0] != SkillEffectType::DAMAGE;
}

const ShopData* passiveSkillOffer(int32 skillId) {
  return tables().GetShopData(ShopType::SHOP_PASSIVE_SKILL, skillId);
}

int32 stageOfPassiveSkill(int32 skillId) {
  const ShopData* offer = passiveSkillOffer(skillId);
  return offer && offer->PurchaseCondition == ShopPurchaseCondition::OPEN_STAGE_NO ? offer->ConditionValue
                                                                                   : 0;
}
