#include "player/growth/PlayerPets.h"

#include "player/growth/Levels.h"
#include "tables/CommonData.h"

namespace {

Price passivePrice(const HeroPassiveData& row, int32 level) {
  return groceries("ITEM_SOUL_STONE", levelUpCost(row, level));
}

Price petLevelPrice(const PetData& row, int32 level) {
  return groceries(row.CostGroceryId, levelUpCost(row, level));
}

Price swordPrice(const DimensionSwordInfoData& row, int32 level) {
  return {row.LevelUpItemType, row.LevelUpItemType == ItemType::GROCERY ? row.LevelUpItemId : 0,
          static_cast<double>(levelUpCost(row, level))};
}

}  // namespace

Price PlayerPets::GetHeroPassivePrice(int32 creatureId, int32 passiveId) const {
  const HeroPassiveData* row = tables().GetHeroPassiveData(creatureId, passiveId);
  return row ? passivePrice(*row, levelOf(store().GetHeroPassive(creatureId, row->PassiveId))) : Price();
}

bool PlayerPets::LevelUpHeroPassiveSkill(int32 creatureId, int32 passiveId, int32 count) {
  const CreatureData* creature = tables().GetCreature(creatureId);
  const HeroPassiveData* row = tables().GetHeroPassiveData(creatureId, passiveId);
  auto hero = creature ? store().GetHero(creature->Type, creatureId) : nullptr;
  if (!hero || !row || count < 1 || !tables().GetHeroTranscendenceData(creatureId, hero->TranscendenceLevel))
    return false;
  const int32 highest = tables().GetCurrentMaxPassiveSkill(creatureId, hero->Level);
  auto passive = store().GetHeroPassive(row->CreatureId, row->PassiveId);
  const int32 level = levelOf(passive);
  Change change;
  auto bought =
      buyLevels(change, level, highest, count, [&](int32 from) { return passivePrice(*row, from); });
  const int32 reached = level + bought.count;
  if (bought.count < count && reached >= highest) toast("TEXT_SKILL_MAX_LEVEL");
  if (!bought) return false;
  if (passive)
    store().UpdateHeroPassive(row->CreatureId, row->PassiveId, static_cast<int16>(reached));
  else
    store().AddHeroPassive(std::make_shared<HeroPassiveProperty>(HeroPassiveProperty{
        player().UserNo(), row->CreatureId, row->PassiveId, static_cast<int16>(reached)}));
  if (reached == highest) announceMaximum(SystemMsgType::LEVEL_UP_HERO_PASSIVE, row->PassiveId);
  change.recount().title(TitleGroup::HERO_PASSIVE).raise(Player::OnHeroSkillLevelUp);
  return true;
}

bool PlayerPets::IsAllHeroPassiveMaxLevel(int32 creatureId) const {
  const CreatureData* creature = tables().GetCreature(creatureId);
  auto hero = creature ? store().GetHero(creature->Type, creatureId) : nullptr;
  if (!hero) return false;
  const int32 highest = tables().GetCurrentMaxPassiveSkill(creatureId, hero->Level);
  return std::ranges::all_of(tables().GetHeroPassiveDatas(creatureId), [&](const HeroPassiveData& row) {
    return row.OpenLevel <= hero->Level &&
           levelOf(store().GetHeroPassive(row.CreatureId, row.PassiveId)) >= highest;
  });
}

Price PlayerPets::GetPetPrice(int32 petId) const {
  const ShopData* shop = tables().GetShopData(ShopType::SHOP_PET, petId);
  return shop ? player().GetShopPrice(*shop) : Price();
}

void PlayerPets::BuyPet(int32 petId) {
  const ShopData* shop = tables().GetShopData(ShopType::SHOP_PET, petId);
  const Price price = GetPetPrice(petId);
  Change change;
  if (!tables().findPet(petId) || !shop || price.currency == ItemType::NONE || store().GetPet(petId) ||
      !change.pay(price))
    return;
  if (price.currency == ItemType::GROCERY)
    audit("BP, BYP, val:{0}, cur:{1}, petId:{2}", -price.amount, price.owned(), petId);
  if (price.currency == ItemType::DIAMOND) {
    change.tutorial(TutorialQuestType::PET);
    auditSpent(whole(price.amount),
               formatText("CD, BYP, val:{0}, cur:{1}, petId:{2}", -price.amount, account().Diamond, petId));
  }
  player().GiveReward(shop->Reward);
  toast("TEXT_PURCHASE_SUCCESS");
}

Price PlayerPets::GetPetLevelUpPrice(int32 petId) const {
  const PetData* row = tables().findPet(petId);
  return row ? petLevelPrice(*row, levelOf(store().GetPet(petId))) : Price();
}

void PlayerPets::LevelUpPet(int32 petId, int32 count) {
  auto pet = store().GetPet(petId);
  const PetData* row = tables().findPet(petId);
  if (!pet || !row) return;
  Change change;
  const int64 before = player().GetItemCount(row->CostGroceryId);
  auto bought = buyLevels(change, pet->Level, row->MaxLevel, count,
                          [&](int32 level) { return petLevelPrice(*row, level); });
  if (!bought) return;
  store().UpdatePet(petId, static_cast<int16>(pet->Level + bought.count));
  audit("CG, LPT, id:{0}, val:{1}, cur:{2}, bef:{3}", row->CostGroceryId, -bought.spent,
        player().GetItemCount(row->CostGroceryId), before);
  change.recount().raise(Player::OnPetChanged);
}

void PlayerPets::ChangePet(int32 petId) {
  for (const auto& [id, pet] : store().PetList)
    if (pet->EquipState) store().UpdateEquippedPet(id, 0);
  if (petId > 0 && !store().GetPet(petId)) return;
  if (petId > 0) store().UpdateEquippedPet(petId, 1);
  Change().recount().raise(Player::OnEquippedPetChanged);
}

Price PlayerPets::GetDimensionSwordPrice(DimensionSwordType type, int32 id) const {
  const DimensionSwordInfoData* row = tables().GetDimensionSwordInfoData(type, id);
  return row ? swordPrice(*row, levelOf(store().GetDimensionSword(type, id))) : Price();
}

void PlayerPets::LevelUpDimensionSword(DimensionSwordType type, int32 id, int32 count) {
  const DimensionSwordInfoData* row = tables().GetDimensionSwordInfoData(type, id);
  if (!row || (row->LevelUpItemType != ItemType::GROCERY && row->LevelUpItemType != ItemType::DIAMOND))
    return;
  auto sword = store().GetDimensionSword(type, id);
  const int32 level = levelOf(sword);
  Change change;
  auto bought =
      buyLevels(change, level, row->MaxLevel, count, [&](int32 from) { return swordPrice(*row, from); });
  if (!bought && count >= 1 && level < row->MaxLevel) return;  // the player can't pay for a level
  const auto reached = static_cast<int16>(level + bought.count);
  if (sword)
    store().UpdateDimensionSword(type, id, reached);
  else if (bought)
    store().AddDimensionSword(std::make_shared<DimensionSwordProperty>(DimensionSwordProperty{
        player().UserNo(), static_cast<uint8>(type), static_cast<int16>(id), reached}));
  if (bought && reached == row->MaxLevel)
    announceMaximum(SystemMsgType::LEVEL_UP_DIMENSION_SWORD, id, static_cast<int64>(type));
  if (bought.spent > 0 && row->LevelUpItemType == ItemType::DIAMOND)
    auditSpent(bought.spent, formatText("CD, LDS, val:{0}, cur:{1}, type:{2}, id:{3}", -bought.spent,
                                        account().Diamond, type, id));
  if (bought) change.title(TitleGroup::DIMENSION_SWORD);
  change.tutorial(TutorialQuestType::DIMENSION_SWORD).raise(Player::OnDimensionSwordChanged);
}
