// The player's pieces of equipment, as the rules and the screens both look at them.
#pragma once

#include <array>

#include "player/Rules.h"

constexpr int32 highestStep = 100;
constexpr std::array equipmentTypes = {
    EquipmentType::MAIN_WEAPON, EquipmentType::SHIELD,   EquipmentType::HELMET, EquipmentType::ARMOR,
    EquipmentType::RING,        EquipmentType::NECKLACE, EquipmentType::EARRING};

// Null when he hasn't got it.
inline Ref<EquipmentProperty> ownedPiece(const EquipmentData& row) {
  return store().GetEquipment(row.EquipmentType, row.CreatureType, row.Id);
}

// Spare copies that make one piece of the next grade.
inline int32 copiesOfSynthesis() { return tables().ruleInt("EQUIPMENT_SYNTHESIS_AVAILABLE_COUNT"); }
// The best pieces can't be merged: so many copies make a blood stone.
inline bool isBest(const EquipmentData& row) { return row.Grade == ItemGrade::GRADE_24; }
inline int32 copiesOfExtraction() { return tables().ruleInt("EQUIPMENT_EXTRACTION_AVAILABLE_COUNT"); }

inline bool canEnhance(const EquipmentProperty& piece) {
  return piece.EnhancementStep < highestStep && piece.Count >= 1;
}
// On its steps, and after the last one on a better piece or on blood stones.
inline bool hasCopiesToSpend(const EquipmentData& row, const EquipmentProperty& piece) {
  if (piece.EnhancementStep < highestStep) return canEnhance(piece);
  return piece.Count >= (isBest(row) ? copiesOfExtraction() : copiesOfSynthesis());
}

// The red dots of a place.
inline NotificationType enhancementDot(EquipmentType type) {
  constexpr auto first = static_cast<int32>(NotificationType::EQUIPMENT_ENHANCEMENT_WEAPON_AVAILABLE);
  return static_cast<NotificationType>(first + static_cast<int32>(type) - 1);
}
inline NotificationType synthesisDot(EquipmentType type) {
  constexpr auto first = static_cast<int32>(NotificationType::EQUIPMENT_SYNTHESIS_WEAPON_AVAILABLE);
  return static_cast<NotificationType>(first + static_cast<int32>(type) - 1);
}
