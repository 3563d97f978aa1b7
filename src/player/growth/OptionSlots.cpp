#include "player/growth/OptionSlots.h"

#include "player/PlayerAccess.h"

namespace {

int32 digitAt(int32 place) {
  int32 value = 1;
  while (place-- > 0) value *= 10;
  return value;
}
bool isSet(int32 mask, int32 place) {
  return place < WantedOptions::digits && mask / digitAt(place) % 10 == 1;
}

int32& keptAbilities(AssistOptType type) {
  const bool normal = type == AssistOptType::NORMAL;
  return DataGame::Instance->clientStoredData
      .ReservedIntValues[normal ? Reserved::FateAbilityMask : Reserved::AdvancedFateAbilityMask];
}
int32& keptClasses(AssistOptType type) {
  const bool normal = type == AssistOptType::NORMAL;
  return DataGame::Instance->clientStoredData
      .ReservedIntValues[normal ? Reserved::FateClass : Reserved::AdvancedFateClass];
}

}  // namespace

int32 tattooShopId(TattooType type) { return type == TattooType::NORMAL ? 1 : 11; }

int32 lastOpenPage(TattooType type) {
  return type == TattooType::NORMAL ? account().TattooPage : account().AdvancedTattooPage;
}

std::vector<const TattooData*> unlockedTattoos(TattooType type, int32 page) {
  std::vector<const TattooData*> slots;
  for (const TattooData& row : tables().GetTattooDatas(type))
    if (auto own = store().GetTattoo(type, page, row.Id); !own || !own->Locked) slots.push_back(&row);
  return slots;
}

Price tattooDrawPrice(TattooType type, int32 page) {
  return player().GetOptionPrice(ShopType::SHOP_TATTOO_DRAW, tattooShopId(type)) *
         static_cast<double>(unlockedTattoos(type, page).size());
}

int32 fateShopId(AssistOptType type) { return static_cast<int32>(type); }

int32 activeFatePage(AssistOptType type) {
  return type == AssistOptType::NORMAL ? account().AssistOptionPage : account().AdvancedAssistOptionPage;
}

int32 fateSlotStage(AssistOptType type, int32 slot) {
  const char* prefix = type == AssistOptType::NORMAL ? "" : "ADVANCED_";
  return tables().ruleInt(formatText("{0}ASSIST_OPTION_UNLOCK_CONDITION_{1}", prefix, slot + 1));
}

std::vector<int32> unlockedFates(AssistOptType type) {
  std::vector<int32> slots;
  const int32 open = player().GetAvailableAssistOptionSlotCount(type);
  for (int32 slot = 0; slot < open; ++slot)
    if (auto own = store().GetAssistOptionByIndex(type, activeFatePage(type), slot); !own || !own->Locked)
      slots.push_back(slot);
  return slots;
}

Price fateDrawPrice(AssistOptType type) {
  return player().GetOptionPrice(ShopType::SHOP_ASSIST_OPTION_DRAW, fateShopId(type)) *
         static_cast<double>(unlockedFates(type).size());
}

int32 baguaShopId(BaguaType type, int32 page) { return page + (type == BaguaType::NORMAL ? 1 : 5); }

int32 lastOpenPage(BaguaType type) {
  return type == BaguaType::NORMAL ? account().BaguaPage : account().AdvancedBaguaPage;
}

bool isStarOpen(const BaguaData& star) {
  return star.Id == 1 || star.OpenGrade < ItemGrade::GRADE_1 ||
         store().GetBagua(star.Type, star.Page, star.Id);
}

Price baguaDrawPrice(BaguaType type, int32 page) {
  return player().GetOptionPrice(ShopType::SHOP_BAGUA_DRAW, baguaShopId(type, page));
}

void lockTattoo(TattooType type, int32 page, int32 id, bool locked) {
  if (!store().GetTattoo(type, page, id)) return toast("TEXT_TATTOO_SLOT_EMPTY");
  store().UpdateTattooLock(type, page, id, locked);
  Change().raise(Player::OnTattooChanged);
}

void lockStar(BaguaType type, int32 page, int32 id, bool locked) {
  if (!store().GetBagua(type, page, id)) return toast("TEXT_BAGUA_SLOT_EMPTY");
  store().UpdateBaguaLock(type, page, id, locked);
  Change().raise(Player::OnBaguaChanged);
}

void lockFate(AssistOptType type, int32 page, int32 slot, bool locked) {
  if (!store().GetAssistOptionByIndex(type, page, slot)) return toast("TEXT_ASSIST_OPTION_SLOT_EMPTY");
  store().UpdateAssistOptionLock(type, page, slot, locked);
  Change().raise(Player::OnAssistOptionChanged);
}

WantedOptions WantedOptions::of(AssistOptType type) { return {keptAbilities(type), keptClasses(type)}; }

void WantedOptions::keep(AssistOptType type) const {
  keptAbilities(type) = abilities;
  keptClasses(type) = classes;
  DataGame::Instance->SaveClientStoredData();
}

bool WantedOptions::hasAbility(int32 row) const { return isSet(abilities, row); }

std::optional<int32> WantedOptions::lowestClass(int32 among) const {
  for (int32 itemClass = 0; itemClass < among; ++itemClass)
    if (isSet(classes, itemClass)) return itemClass;
  return {};
}

void WantedOptions::addAbility(int32 row) {
  if (row < digits && !hasAbility(row)) abilities += digitAt(row);
}

void WantedOptions::setLowestClass(int32 itemClass) { classes = nothing + digitAt(itemClass); }
