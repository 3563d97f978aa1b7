/*
 * Takes the player through one round of growth: mastery points, draws, gear, skills, then
 * training. The steps share no variables; each reads the current state through the player, the
 * store and the tables, and changes it through the player. Drawing comes before wearing and
 * learning, so that new things can be used in the same round.
 */
#include "workshop/GrowthByRules.h"

#include <algorithm>

#include "player/Rules.h"
#include "player/shop/DrawKinds.h"

namespace {

constexpr auto knight = CreatureType::KNIGHT;
constexpr auto active = SkillType::ACTIVE;

// Ten draws of the kind that he has drawn least. The shop has an offer for each draw level.
const ShopData* nextDraw() {
  constexpr double draws = 10;
  const ShopData* least = nullptr;
  int64 leastDrawn = INT64_MAX;
  for (const DrawKind& kind : drawKinds) {
    std::vector<const ShopData*> offers;
    for (ShopType shop : {ShopType::SHOP_EQUIPMENT_DRAW, ShopType::SHOP_SKILL_DRAW})
      for (const ShopData& offer : tables().GetShopDatas(shop))
        if (offer.Reward.Value == draws &&
            tables().GetRandomBoxData(offer.Reward.DataId).DrawType == kind.type)
          offers.push_back(&offer);
    const int64 drawn = player().getAchievementRepeatCount(kind.level);
    // On a tie the earlier kind stays. Passing over a kind without offers also keeps
    // `offers.size() - 1` from wrapping.
    if (offers.empty() || drawn >= leastDrawn) continue;
    auto level =
        static_cast<std::size_t>(player().GetEquipmentDrawLevel(kind.type, static_cast<int32>(kind.level)));
    // With 3 offers, level 1 takes the second and level 7 takes the last.
    least = offers[std::min(level, offers.size() - 1)];
    leastDrawn = drawn;
  }
  return least;
}

void draw() {
  for (const ShopData* offer; (offer = nextDraw()) && player().GetDrawPrice(*offer).canPay();) {
    // Kept for the check after the draw: if the diamonds haven't dropped, the loop ends instead of
    // repeating a draw that costs none.
    int64 before = account().Diamond;
    if (offer->ShopType == ShopType::SHOP_SKILL_DRAW)
      player().DrawSkill(offer->ShopType, offer->DataId);
    else
      player().DrawEquipment(offer->ShopType, offer->DataId);
    if (account().Diamond >= before) return;  // he has all that there is
  }
}

void wear() {
  player().ProcessAutoEnhancement();
  using enum EquipmentType;
  for (EquipmentType type : {MAIN_WEAPON, SHIELD, HELMET, ARMOR}) player().ProcessAutoEquipmentEquipped(type);
}

// The best skills that he has, in the slots that are open.
void learn() {
  constexpr int32 slots = 5;
  player().TranscendSkillAll(active);
  std::vector<const SkillData*> own;
  for (const SkillData& skill : tables().GetSkillGroups(active, knight))
    if (skill.GroupId > 0 && store().GetSkill(active, knight, skill.GroupId)) own.push_back(&skill);
  // Skills of equal grade keep the order of the table.
  std::ranges::stable_sort(own, std::greater(), &SkillData::Grade);
  // Skill and slot share an index, so a closed slot passes over its skill. With two skills, at
  // most slots 0 and 1 are filled.
  for (int32 slot = 0; slot < slots && slot < std::ssize(own); ++slot)
    if (isOpen(formatText("SKILL_SLOT_{0}_OPEN_LEVEL_LIMIT", slot + 1)))
      player().ChangeSkillSlot(active, own[static_cast<std::size_t>(slot)]->GroupId, slot);
}

void train() {
  if (!isOpen("CONTENTS_LIMIT_FOR_TRAINING")) return;
  for (int32 id = 1; id <= tables().GetTrainingInfoDataCount(); ++id) {
    auto own = store().GetTraining(id);
    // A training without a record, or with Progress 0, counts as not running.
    if (!(own && own->Progress) && player().IsTrainingUnlocked(tables().GetTrainingInfoData(id)))
      player().StartTraining(id);
  }
}

void master() {
  if (!isOpen("CONTENTS_LIMIT_FOR_MASTERY")) return;
  // The points are checked again before each row, and each row is tried at most once per round, so
  // lower groups are served first.
  for (int32 group = 1; group <= tables().GetMasteryCount(); ++group)
    for (const MasteryData& row : tables().GetMasteryDatas(group))
      if (player().GetCurrentMasteryPoint() > 0) player().LevelUpMastery(group, row.Id, true);
}

}  // namespace

void growByRules() {
  master();
  draw();
  wear();
  learn();
  train();
}
