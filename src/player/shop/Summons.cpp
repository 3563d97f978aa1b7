#include "player/shop/Summons.h"

#include <algorithm>

#include "app/Items.h"
#include "player/PlayerAccess.h"
#include "player/shop/DrawKinds.h"

namespace {
int32 counterOf(DrawType kind) { return player().GetAchievementDataIdByDrawType(kind); }
}  // namespace

const SummonData* summonOf(DrawType kind) {
  for (const auto& [type, name] : members<SummonType>())
    for (const SummonData& summon : tables().GetSummonData(type))
      if (summon.DrawType == kind) return &summon;
  return nullptr;
}

int32 drawLevelOf(DrawType kind) { return player().GetEquipmentDrawLevel(kind, counterOf(kind)); }

int32 lastDrawLevelOf(DrawType kind) {
  int32 level = 0;
  while (drawLevelStep(kind, level + 1)) ++level;
  return level;
}

int64 drawsMade(DrawType kind) {
  auto progress = store().GetAchievement(counterOf(kind));
  return progress ? progress->RepeatCount : 0;
}

const AchievementData* drawLevelStep(DrawType kind, int32 level) {
  return tables().GetAchievementData(counterOf(kind), level);
}

REWARD_STATE giftState(DrawType kind, int32 level) {
  auto progress = store().GetAchievement(counterOf(kind));
  if (!progress || level > progress->SubId) return REWARD_STATE::NOT_YET;
  return level < progress->SubId ? REWARD_STATE::FINISHED : static_cast<REWARD_STATE>(progress->Finished);
}

bool isGiftWaiting(DrawType kind) {
  auto progress = store().GetAchievement(counterOf(kind));
  return progress && giftState(kind, progress->SubId) == REWARD_STATE::COMPLETED;
}

bool givesNothing(DrawType kind) {
  if (kind == DrawType::DRAW_SKILL) return player().IsAllSkillMaxLevel();
  const DrawKind* row = drawKindOf(kind);
  return row && player().IsAllEquipmentMaxEnhancement(row->slot);
}

const ShopData* summonEntry(DrawType kind, int32 baseId) {
  const SummonData* summon = summonOf(kind);
  return summon ? tables().GetShopData(summon->ShopType, baseId + drawLevelOf(kind)) : nullptr;
}

Price summonPrice(DrawType kind, int32 baseId) {
  const ShopData* entry = summonEntry(kind, baseId);
  return entry ? player().GetDrawPrice(*entry) : Price();
}

Price heroDrawPrice(DrawType kind, int32 baseId) {
  const ShopData* entry = tables().GetShopData(ShopType::SHOP_EQUIPMENT_DRAW, baseId + drawLevelOf(kind));
  const double discount = player().GetVipBenefits(AbilityType::HERO_DRAW_COST_DOWN);
  return entry ? diamonds(whole((1 - discount) * entry->PriceValue)) : Price();
}

double oddsOf(DrawType kind, int32 level, ItemGrade grade) {
  constexpr double percentOfWeight = 0.0001;  // the weights of a box add up to a million
  const SummonData* summon = summonOf(kind);
  const ShopData* entry =
      summon ? tables().GetShopData(summon->ShopType, summon->ShopDataId1 + level) : nullptr;
  if (!entry) return 0;
  const std::vector<int32>& weights = tables().GetRandomBoxData(entry->Reward.DataId).GradeProbs;
  const auto place = static_cast<std::size_t>(grade);
  return place < weights.size() ? weights[place] * percentOfWeight : 0;
}

bool isRareAt(DrawType kind, int32 level, ItemGrade grade) {
  constexpr double rarePercent = 1.5;
  double thisOrBetter = 0;
  for (auto place = static_cast<int32>(grade); place < static_cast<int32>(ItemGrade::GRADE_End); ++place)
    thisOrBetter += oddsOf(kind, level, static_cast<ItemGrade>(place));
  return GetItemClass(grade) > ItemClass::CLASS_1 && thisOrBetter <= rarePercent;
}

int32 totalSummonLevel() {
  int32 sum = 0;
  for (const DrawKind& kind : drawKinds) sum += drawLevelOf(kind.type) + 1;
  return sum;
}

const EquipmentDrawInfo& bestOf(const std::vector<EquipmentDrawInfo>& drawn) {
  return *std::ranges::max_element(drawn, {},
                                   [](const EquipmentDrawInfo& piece) { return piece.data->Grade; });
}
