#include "tables/ProductTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void ProductTables::read(TableReader& read) {
  read(IAP, products_, available | anyCase);
  read(PACKAGE, packages_);
  read(PASS, passes_, available | grouped);
  read(VIP, vip_, 0, [](VipData& tier, const TableCells& cells) {
    using enum AbilityType;
    for (AbilityType ability :
         {ATTENDANCE_BOOK_REWARD_UP, ATTENDANCE_REWARD_UP, RAID_CHALLENGE_REWARD_UP, DUEL_CHALLENGE_REWARD_UP,
          TOWER_REWARD_UP, DEFENSIVE_BATTLE_REWARD_UP, TRAINING_COST_DOWN, HERO_DRAW_COST_DOWN,
          WEAPON_DRAW_COST_DOWN, SKILL_DRAW_COST_DOWN, ARTIFACT_DRAW_COST_DOWN, TATTOO_DRAW_COST_DOWN,
          BAGUA_DRAW_COST_DOWN, WEAPON_ENHANCEMENT_COST_DOWN})
      tier.AbilityList.push_back({.Type = ability, .Value = cells.ability(ability)});
  });
}

int32 ProductTables::GetIapIdFromPass(int32 paidAchievementId) const {
  auto* pass =
      passes_.rows().first([&](auto& pass) { return pass.PaidPassAchievementId == paidAchievementId; });
  return pass ? pass->IapId : 0;
}
