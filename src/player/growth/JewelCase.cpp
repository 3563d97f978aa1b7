#include "player/growth/JewelCase.h"

#include <algorithm>

#include "player/PlayerAccess.h"

std::array<Ref<JewelProperty>, jewelSlots> wornJewels(JewelType type) {
  std::array<Ref<JewelProperty>, jewelSlots> worn;
  const auto deck = store().GetActiveJewelDeck(type);
  for (std::size_t slot = 0; deck && slot < std::min(worn.size(), deck->JewelInstanceIdList.size()); ++slot)
    worn[slot] = store().GetJewel(deck->JewelInstanceIdList[slot]);
  return worn;
}

std::vector<Ref<JewelProperty>> sortedJewels(JewelType worn, std::optional<JewelType> only) {
  std::vector<Ref<JewelProperty>> jewels;
  for (const auto& [id, jewel] : store().JewelList)
    if (!only || jewel->Type == *only) jewels.push_back(jewel);
  const auto deck = wornJewels(worn);
  std::ranges::sort(jewels, {}, [&](const Ref<JewelProperty>& jewel) {
    const auto slot = std::ranges::find(deck, jewel) - deck.begin();
    return std::tuple(slot, jewel->Type, -jewel->Grade, jewel->Id, -jewel->OptionValue, jewel->InstanceId);
  });
  return jewels;
}

std::array<Price, 2> jewelPayBack(JewelType type) {
  const double ratio = tables().GetRuleServer("DISMANTLE_JEWEL_PAY_BACK_RATIO");
  auto prices = player().GetJewelPrices(type);
  for (Price& price : prices) price.amount = static_cast<double>(whole(ratio * price.amount));
  return prices;
}
