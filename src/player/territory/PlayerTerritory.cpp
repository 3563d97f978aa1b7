#include "player/territory/PlayerTerritory.h"

#include <algorithm>

#include "player/PlayerAccess.h"
#include "player/account/Quota.h"
#include "player/territory/Buildings.h"

namespace {

constexpr CreatureType soldierType = CreatureType::SOLDIER;

Ref<HeroProperty> hired(const TerritorySoldierData& row) {
  return store().GetHero(soldierType, row.CreatureId);
}

}  // namespace

int32 PlayerTerritory::GetBuildingCount() const { return static_cast<int32>(store().TerritoryList.size()); }

const TerritoryData* PlayerTerritory::GetNextBuildingStep(int32 building) const {
  const TerritoryData* next = nextLevelOf(building);
  if (!next) return nullptr;
  BuildingNeeds needs = needsOf(*next);
  needs.league.reset();
  return needs.areMet() ? next : nullptr;
}

bool PlayerTerritory::LevelUpBuilding(int32 building, int32 level) {
  const TerritoryData* row = tables().GetTerritoryData(building, level);
  if (!row) return false;
  if (player().GetCurrentLeague() < row->League) {
    toast("TEXT_BUILDING_LEAGUE_COND_NOT_MATCHED");
    return false;
  }
  Change change;
  if (!change.pay(priceOf(*row))) return false;

  const bool stood = store().GetTerritory(building) != nullptr;
  if (stood)
    store().UpdateTerritory(building, level);
  else
    store().AddTerritory(std::make_shared<TerritoryProperty>(
        TerritoryProperty{player().UserNo(), static_cast<int16>(building), static_cast<int16>(level)}));
  audit("CD, LUB, val:{0}, cur:{1}, id:{2}, level:{3}", -row->PriceValue, account().Diamond, building, level);
  if (building == castleBuilding)
    player().chatReq(ChatType::SYSTEM_BROADCAST, SystemMsgType::LEVEL_UP_CASTLE, ItemGrade::GRADE_24,
                     castleBuilding, level);
  if (std::ranges::count(NewlyBuildingList, building) == 0) NewlyBuildingList.push_back(building);

  change.tutorial(stood ? TutorialQuestType::TERRITORY_LEVELUP : TutorialQuestType::TERRITORY_BUILD);
  if (building == farmBuilding && level == 1)
    change.quest(AchievementDataId::TUTORIAL_CONSTRUCT_FARM)
        .raise(Player::OnTutorialCompleted, AchievementDataId::TUTORIAL_CONSTRUCT_FARM);
  change.recount().raise(Player::OnTerritoryBuildingChanged);
  return true;
}

bool PlayerTerritory::GetTerritoryTax() {
  const Tax tax = taxDue();
  if (!tax.canCollect()) return false;
  Change change;
  Quota{ContentQuotaType::TERRITORY_TAX}.spend(change);
  store().UpdateTerritoryTaxUpdateTime(serverTime());
  player().GiveReward(ItemType::DIAMOND, 0, static_cast<double>(tax.diamonds()), true);
  audit("AD, GTT, val:{0}, cur:{1}", tax.diamonds(), account().Diamond);
  return true;
}

Price PlayerTerritory::GetSoldierPrice(const TerritorySoldierData& soldier) const {
  auto own = hired(soldier);
  return gold(own ? soldierLevelUpCost(soldier, own->Level) : soldier.EmploymentPrice);
}

void PlayerTerritory::HireSoldier(int32 dataId) {
  const TerritorySoldierData* row = tables().GetTerritorySoldierData(dataId);
  if (!row || hired(*row)) return;
  Change change;
  if (!change.pay(GetSoldierPrice(*row))) return;
  store().AddHero(soldierType,
                  std::make_shared<HeroProperty>(HeroProperty{.UserNo = player().UserNo(),
                                                              .Type = static_cast<uint8>(soldierType),
                                                              .DataId = row->CreatureId,
                                                              .Count = 1}));
  const CreatureData* creature = tables().GetCreature(row->CreatureId);
  toast("TEXT_NOTIFICATION_TERRITORY_SOLDIER_HIRED_SUCCESSFULLY",
        creature ? GetText(creature->NameAlias) : "");
  change.title(TitleGroup::SOLDIER).raise(Player::OnHeroChanged, soldierType);
}

bool PlayerTerritory::LevelupSoldier(int32 dataId) {
  const TerritorySoldierData* row = tables().GetTerritorySoldierData(dataId);
  auto soldier = row && tables().GetCreature(row->CreatureId) ? hired(*row) : nullptr;
  if (!soldier) return false;
  if (soldier->Level >= row->MaxLevel) {
    toast("TEXT_SKILL_MAX_LEVEL");
    return false;
  }
  Change change;
  if (!change.pay(GetSoldierPrice(*row))) return false;
  store().AddHeroLevel(soldierType, row->CreatureId, 1);
  // The sum of the soldiers' levels may have unlocked a bonus.
  change.recount().raise(Player::OnSoldierLevelChanged, soldierType);
  return true;
}

void PlayerTerritory::ChangeSoldier(int32 dataId, uint8 equipState) {
  if (equipState && store().GetHeroEquippedCount(soldierType) >= mostSoldiersDispatched)
    return toast("TEXT_NOTIFICATION_TERRITORY_SOLDIER_MAX_DISPATCH");
  const TerritorySoldierData* row = tables().GetTerritorySoldierData(dataId);
  if (!row || !hired(*row)) return;
  store().SetHeroEquipState(soldierType, row->CreatureId, equipState);
  Change()
      .raise(Player::OnHeroChanged, soldierType)
      .raise(Player::OnHeroEquipped, soldierType, row->CreatureId, equipState);
}

void PlayerTerritory::LevelUpRelicBoss(int64 cost) {
  Change change;
  player().UpdateMoney(0, -cost);
  audit("CD, RBLU, val:{0}, cur:{1}", -cost, account().Diamond);
  change.recount();
}
