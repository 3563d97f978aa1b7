// Jewels and presets. Each of the four kinds of jewels has three decks of three slots; one of them counts.
#pragma once

#include <array>
#include <set>
#include <vector>

#include "player/Price.h"
#include "records/GameEnums.h"

class PlayerJewels {
 public:
  static constexpr int32 mostJewels = 50;

  std::array<Price, 2> GetJewelPrices(JewelType type) const;  // diamonds and a material, both are paid
  bool CraftJewel(JewelType type);
  // Jewels that were crafted since the player has last looked.
  const std::set<int32>& NewCraftJewels() const { return newJewels_; }
  void ClearNewCraftJewelMarks() { newJewels_.clear(); }
  void ClearNewCraftJewelMark(int32 instanceId) { newJewels_.erase(instanceId); }

  // Pays back a part of the price. Jewels in decks stay.
  void DismantleJewel(int32 instanceId);
  std::vector<int32> DismantleJewelBatch(const std::vector<JewelType>& types, ItemClass highestClass);

  void ChangeJewelPreset(JewelType type, int32 presetIndex);
  void ChangeJewelSlot(JewelType type, int32 instanceId, int32 slotIndex);
  void UnequipJewel(JewelType type, int32 instanceId);
  bool IsEquippedJewel(JewelType type, int32 instanceId) const;

  void LoadPreset(int32 presetIndex);  // of decks, pages and jewels together

 private:
  bool dismantleJewel(int32 instanceId, std::vector<RewardData>& yield);
  std::set<int32> newJewels_;
};
