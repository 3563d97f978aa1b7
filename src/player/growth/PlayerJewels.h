// Jewels and presets. Each of the four types of jewels has three decks with three slots. Only the jewels in
// the active deck of each type give bonuses.
#pragma once

#include <array>
#include <set>
#include <vector>

#include "player/Price.h"
#include "records/GameEnums.h"

class PlayerJewels {
 public:
  static constexpr int32 mostJewels = 50;

  std::array<Price, 2> GetJewelPrices(JewelType type) const;  // in diamonds and in a material; both are paid
  bool CraftJewel(JewelType type);
  // Returns the ids of the jewels that were made since the player last looked at them.
  const std::set<int32>& NewCraftJewels() const { return newJewels_; }
  void ClearNewCraftJewelMarks() { newJewels_.clear(); }
  void ClearNewCraftJewelMark(int32 instanceId) { newJewels_.erase(instanceId); }

  // These remove jewels and pay back a part of their price. Jewels in decks are kept.
  void DismantleJewel(int32 instanceId);
  std::vector<int32> DismantleJewelBatch(const std::vector<JewelType>& types, ItemClass highestClass);

  void ChangeJewelPreset(JewelType type, int32 presetIndex);  // chooses the active deck
  void ChangeJewelSlot(JewelType type, int32 instanceId, int32 slotIndex);
  void UnequipJewel(JewelType type, int32 instanceId);
  bool IsEquippedJewel(JewelType type, int32 instanceId) const;

  // A preset remembers which decks of skills, masteries and jewels and which pages of fate were chosen. This
  // chooses them again.
  void LoadPreset(int32 presetIndex);

 private:
  bool dismantleJewel(int32 instanceId, std::vector<RewardData>& yield);
  std::set<int32> newJewels_;
};
