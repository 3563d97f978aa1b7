#include "player/growth/PlayerOptions.h"

#include <algorithm>
#include <cmath>

#include "player/growth/Levels.h"
#include "player/growth/OptionSlots.h"
#include "player/shop/GradeRoll.h"
#include "tables/CommonData.h"

using enum SystemMsgType;

namespace {

constexpr std::size_t stopClass = 4;  // CLASS_5: a series of draws stops at this class

// Returns the lowest class of results that are announced to other players in the chat.
std::size_t toldClass(SystemMsgType message) {
  return static_cast<std::size_t>(
      GetItemClass(tables().GetSystemMsgItemGrade(message, player().GetCurrentLeague())));
}
void tell(SystemMsgType message, const GradeRoll& roll, int32 id, int32 page) {
  player().chatReq(ChatType::SYSTEM_BROADCAST, message, static_cast<ItemGrade>(roll.grade), id, page);
}
bool isTop(const auto& option) {
  return option && GetItemClass(static_cast<ItemGrade>(option->Grade)) == ItemClass::CLASS_6;
}

// A series of draws. Each draw changes `slots` slots and costs `slotPrice` for each of them.
struct Series {
  const ShopData& shop;
  const Price slotPrice;
  const int64 slots;
  Change change{};
  double before = slotPrice.owned();
  int64 paidSlots = 0;  // slots that were paid and drawn; quests count them

  bool pay() {
    if (slotPrice.currency == ItemType::NONE || !change.pay(slotPrice * static_cast<double>(slots)))
      return false;
    paidSlots += slots;
    return true;
  }
  void giveBack(int64 unrolled) {
    if (unrolled > 0) player().GiveBack(slotPrice * static_cast<double>(unrolled));
    paidSlots -= unrolled;
  }
  bool inDiamonds() const { return slotPrice.currency == ItemType::DIAMOND; }
  int64 spent() const { return whole(before - slotPrice.owned()); }
  void audit(ClientLoggingSubType diamonds, ClientLoggingSubType groceries,
             WantedOptions masks = {0, 0}) const {
    if (spent() < 1) return;
    player().PushClientLoggingData(
        inDiamonds() ? ClientLoggingType::CD_Consume_Dia_Check : ClientLoggingType::CG_Consume_Grocery_Check,
        inDiamonds() ? diamonds : groceries, shop.DataId, whole(before), whole(slotPrice.owned()), spent(),
        slotPrice.itemId, masks.abilities, masks.classes);
  }
};

int32 between(int32 low, int32 high) { return chance().range(low, high + 1); }

// Unlocks the next page after each complete page, from `page` on. A page is complete if all its options have
// the highest class. `find` returns the player's option for a table row.
void openPages(int32 page, int32 last, auto&& rowsOf, auto&& find, auto&& open) {
  for (; page < last; ++page) {
    auto rows = rowsOf(page);
    if (!rows.empty() && std::ranges::all_of(rows, [&](auto& row) { return isTop(find(page, row.Id)); }))
      open(page + 1);
  }
}

void setTattoo(TattooType type, int32 page, int32 id, const GradeRoll& roll, int32 value) {
  if (store().GetTattoo(type, page, id))
    store().UpdateTattoo(type, page, id, roll.grade, value);
  else
    store().AddTattoo(
        type, page,
        std::make_shared<TattooProperty>(TattooProperty{player().UserNo(), static_cast<uint8>(type),
                                                        static_cast<uint8>(page), id, roll.grade, value, 0}));
}

void openTattooPages(Change& change, TattooType type, int32 currentPage) {
  constexpr int32 lastPage = 4;
  const bool normal = type == TattooType::NORMAL;
  openPages(
      lastOpenPage(type), lastPage, [&](int32) { return tables().GetTattooDatas(type); },
      [&](int32 page, int32 id) { return store().GetTattoo(type, page, id); },
      [&](int32 page) {
        if (normal)
          store().UpdateTattooPage(static_cast<uint8>(page));
        else
          store().UpdateAdvancedTattooPage(static_cast<uint8>(page));
        player().chatReq(ChatType::SYSTEM_BROADCAST, normal ? COMPLETE_TATTOO : COMPLETE_TATTOO_ADVANCED,
                         ItemGrade::GRADE_21, 0, currentPage + 1);
        toast("TEXT_TATTOO_NEW_PAGE_OPEN", page + 1);
        change.upload();
      });
}

constexpr int16 newSlotGrade = 2;

void setBagua(BaguaType type, int32 page, int32 id, int16 grade, int32 value) {
  if (store().GetBagua(type, page, id))
    store().UpdateBagua(type, page, id, grade, value);
  else
    store().AddBagua(
        type, page,
        std::make_shared<BaguaProperty>(BaguaProperty{player().UserNo(), static_cast<uint8>(type),
                                                      static_cast<uint8>(page), id, grade, value, 0}));
}
void openBaguaSlot(BaguaType type, int32 page, int32 id) {
  if (!store().GetBagua(type, page, id)) setBagua(type, page, id, newSlotGrade, 0);
}

void openBaguaPages(BaguaType type, int32 currentPage) {
  constexpr int32 lastPage = 3;
  const bool normal = type == BaguaType::NORMAL;
  openPages(
      lastOpenPage(type), lastPage, [&](int32 page) { return tables().GetBaguaDatas(type, page); },
      [&](int32 page, int32 id) { return store().GetBagua(type, page, id); },
      [&](int32 page) {
        if (normal)
          store().UpdateBaguaPage(static_cast<uint8>(page));
        else
          store().UpdateAdvancedBaguaPage(static_cast<uint8>(page));
        openBaguaSlot(type, page, 1);
        if (normal)
          player().chatReq(ChatType::SYSTEM_BROADCAST, COMPLETE_BAGUA, ItemGrade::GRADE_21, 0, currentPage);
        toast("TEXT_BAGUA_NEW_PAGE_OPEN", page + 1);
      });
}

// Values of a class are above the highest value of the class below. `highest` returns a class's highest
// value.
double assistValue(const AssistOptionData& row, const GradeRoll& roll) {
  auto highest = [&](std::size_t itemClass) {
    return levelValue(row.GradeValueList, static_cast<int64>(itemClass));
  };
  const double low = highest(roll.itemClass), high = highest(roll.itemClass + 1);
  if (row.Type == AssistOptType::NORMAL)
    return between(static_cast<int32>(low) + 1, static_cast<int32>(high));
  return std::nearbyint(chance().range(low + 0.1, high) * 10) / 10;
}

void setAssistOption(AssistOptType type, int32 page, int32 slot, int32 id, const GradeRoll& roll,
                     double value) {
  if (store().GetAssistOptionByIndex(type, page, slot))
    store().UpdateAssistOption(type, page, slot, id, roll.grade, value);
  else
    store().AddAssistOption(type, page,
                            std::make_shared<AssistOptionProperty>(AssistOptionProperty{
                                player().UserNo(), static_cast<uint8>(type), static_cast<uint8>(page),
                                static_cast<uint8>(slot), id, roll.grade, value, 0}));
}

}  // namespace

Price PlayerOptions::GetOptionPrice(ShopType shopType, int32 shopId) const {
  const ShopData* shop = tables().GetShopData(shopType, shopId);
  if (!shop || (shop->PriceType != ItemType::DIAMOND && shop->PriceType != ItemType::GROCERY)) return {};
  Price price = player().GetShopPrice(*shop);
  double discount =
      shopType == ShopType::SHOP_TATTOO_DRAW  ? player().GetVipBenefits(AbilityType::TATTOO_DRAW_COST_DOWN)
      : shopType == ShopType::SHOP_BAGUA_DRAW ? player().GetVipBenefits(AbilityType::BAGUA_DRAW_COST_DOWN)
                                              : 0;
  const double least = std::min(price.amount, 1.0);  // a discount never makes a draw free
  price.amount = std::max(least, static_cast<double>(whole((1 - discount) * price.amount)));
  return price;
}

void PlayerOptions::DrawTattoo(TattooType type, int32 page, int32 shopId, int32 count) {
  const ShopData* shop = tables().GetShopData(ShopType::SHOP_TATTOO_DRAW, shopId);
  if (tattooOptionLocked || !shop) return;
  const std::vector<const TattooData*> slots = unlockedTattoos(type, page);
  if (slots.empty()) return toast("TEXT_TATTOO_ALL_SLOT_LOCKED");

  const bool normal = type == TattooType::NORMAL;
  const SystemMsgType message = normal ? ACHIEVE_UPPER_TATTOO : ACHIEVE_UPPER_TATTOO_ADVANCED;
  const std::size_t told = toldClass(message);
  const RandomBoxData& box = tables().GetRandomBoxData(shop->Reward.DataId);
  Series series{*shop, GetOptionPrice(shop->ShopType, shopId), std::ssize(slots)};
  Change& change = series.change;
  for (int32 draw = 0; draw < count && !tattooOptionLocked && series.pay(); ++draw)
    for (std::size_t i = 0; i < slots.size() && !tattooOptionLocked; ++i) {
      const TattooData& row = *slots[i];
      GradeRoll roll(box, chance());
      setTattoo(type, page, row.Id, roll,
                between(roll.in(row.GradeMinValueList), roll.in(row.GradeMaxValueList)));
      if (roll.itemClass >= told) tell(message, roll, row.Id, page + 1);
      if (roll.itemClass < stopClass) continue;
      tattooOptionLocked = true;
      series.giveBack(static_cast<int64>(slots.size() - i - 1));
      change.upload().raise(Player::OnHigherTattooAcquired, type, row.Id,
                            static_cast<ItemClass>(roll.itemClass));
    }

  if (const int64 rolls = series.paidSlots; normal && rolls > 0)
    change.tutorial(TutorialQuestType::TATTOO, rolls).quest(AchievementDataId::PERMANENT_DRAW_TATTOO, rolls);
  if (series.spent() > 0) change.title(series.inDiamonds() ? TitleGroup::TATTOO : TitleGroup::TATTOO_2);
  series.audit(ClientLoggingSubType::CD_DTT, ClientLoggingSubType::CG_DTT);
  openTattooPages(change, type, page);
  change.recount().raise(Player::OnTattooChanged);
}

void PlayerOptions::drawBagua(BaguaType type, int32 page, int32 id, int32 shopId, int32 count) {
  const ShopData* shop = tables().GetShopData(ShopType::SHOP_BAGUA_DRAW, shopId);
  const BaguaData* row = tables().GetBaguaData(type, page, id);
  auto own = store().GetBagua(type, page, id);
  if (baguaOptionLocked || !shop || !row || (own && own->Locked)) return;

  const bool normal = type == BaguaType::NORMAL;
  const std::size_t told = toldClass(ACHIEVE_UPPER_BAGUA);
  const RandomBoxData& box = tables().GetRandomBoxData(shop->Reward.DataId);
  Series series{*shop, GetOptionPrice(shop->ShopType, shopId), 1};
  Change& change = series.change;
  for (int32 draw = 0; draw < count && !baguaOptionLocked && series.pay(); ++draw) {
    GradeRoll roll(box, chance());
    setBagua(type, page, id, roll.grade,
             between(roll.in(row->GradeMinValueList), roll.in(row->GradeMaxValueList)));
    if (roll.itemClass >= told) {
      if (id < static_cast<int32>(tables().GetBaguaDatas(type, page).size()))
        openBaguaSlot(type, page, id + 1);
      tell(normal ? ACHIEVE_UPPER_BAGUA : ACHIEVE_UPPER_BAGUA_ADVANCED, roll, id, page);
      change.upload();
    }
    if (roll.itemClass < stopClass) continue;
    baguaOptionLocked = true;
    change.raise(Player::OnHigherBaguaAcquired, id, static_cast<ItemClass>(roll.itemClass));
  }

  if (series.paidSlots == 0) return;
  change.tutorial(TutorialQuestType::BAGUA, series.paidSlots);
  if (normal) {
    change.quest(AchievementDataId::PERMANENT_DRAW_BAGUA, series.paidSlots).title(TitleGroup::BAGUA);
    if (series.inDiamonds()) series.audit(ClientLoggingSubType::CD_DBG, ClientLoggingSubType::CD_DBG);
  } else {
    change.title(TitleGroup::BAGUA_2);
  }
  openBaguaPages(type, page);
  change.recount().raise(Player::OnBaguaChanged);
}

void PlayerOptions::DrawAssistOption(AssistOptType type, int32 shopId, int32 count) {
  const ShopData* shop = tables().GetShopData(ShopType::SHOP_ASSIST_OPTION_DRAW, shopId);
  if (assistOptionLocked || !shop || !tables().GetAssistOptionData(type, 1)) return;
  const bool normal = type == AssistOptType::NORMAL;
  const int32 page = activeFatePage(type);
  const std::vector<int32> slots = unlockedFates(type);
  if (slots.empty()) return toast("TEXT_TATTOO_ALL_SLOT_LOCKED");

  const std::size_t told = toldClass(ACHIEVE_UPPER_ASSIST);
  const auto rows = tables().GetAssistOptionDatas(type);
  const WantedOptions wanted = WantedOptions::of(type);
  const RandomBoxData& box = tables().GetRandomBoxData(shop->Reward.DataId);
  Series series{*shop, GetOptionPrice(shop->ShopType, shopId), std::ssize(slots)};
  Change& change = series.change;
  for (int32 draw = 0; draw < count && !assistOptionLocked && series.pay(); ++draw)
    for (int32 slot : slots) {
      GradeRoll roll(box, chance());
      const int32 rowCount = static_cast<int32>(rows.size()), place = chance().range(0, rowCount);
      const AssistOptionData& row = rows[static_cast<std::size_t>(place)];
      setAssistOption(type, page, slot, row.Id, roll, assistValue(row, roll));
      if (!wanted.hasAbility(place) ||
          static_cast<int32>(roll.itemClass) < wanted.lowestClass(rowCount).value_or(0))
        continue;
      if (roll.itemClass >= told)
        tell(normal ? ACHIEVE_UPPER_ASSIST : ACHIEVE_UPPER_ASSIST_ADVANCED, roll, row.Id, 0);
      assistOptionLocked = true;
      change.upload().raise(Player::OnHigherAssistOptionAcquired, type, row.Id, slot,
                            static_cast<ItemClass>(roll.itemClass));
      break;
    }

  if (const int64 rolls = series.paidSlots; normal && rolls > 0)
    change.tutorial(TutorialQuestType::FATE_MODIFICATION, rolls)
        .quest(AchievementDataId::PERMANENT_DRAW_FATE_MODIFICATION, rolls);
  if (series.spent() > 0) change.title(series.inDiamonds() ? TitleGroup::FATE : TitleGroup::FATE_2);
  series.audit(ClientLoggingSubType::CD_DAS, ClientLoggingSubType::CG_DAS,
               series.inDiamonds() ? WantedOptions{0, 0} : WantedOptions::of(AssistOptType::ADVANCED));
  change.recount().raise(Player::OnAssistOptionChanged);
}

int32 PlayerOptions::GetAvailableAssistOptionSlotCount(AssistOptType type) const {
  int32 open = 0;
  while (open < fateSlots && account().MaxStageNo >= fateSlotStage(type, open)) ++open;
  return open;
}

void PlayerOptions::UpdateAssistOptionPage(AssistOptType type, int32 page) {
  if (page < 0 || page > 2) return;
  if (type == AssistOptType::ADVANCED)
    store().UpdateAdvancedAssistOptionPage(static_cast<uint8>(page));
  else
    store().UpdateAssistOptionPage(static_cast<uint8>(page));
  store().SaveCurrentPresetConfig();
  Change().recount().raise(Player::OnAssistOptionChanged);
}
