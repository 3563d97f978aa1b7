// The player's pieces of equipment, for both rules and screens.
#pragma once

#include <array>

#include "player/PlayerAccess.h"

constexpr int32 highestStep = 100;
constexpr std::array equipmentTypes = {
    EquipmentType::MAIN_WEAPON, EquipmentType::SHIELD,   EquipmentType::HELMET, EquipmentType::ARMOR,
    EquipmentType::RING,        EquipmentType::NECKLACE, EquipmentType::EARRING};

// Returns null if the player doesn't own the piece.
inline Ref<EquipmentProperty> ownedPiece(const EquipmentData& row) {
  return store().GetEquipment(row.EquipmentType, row.CreatureType, row.Id);
}

// Returns the owned piece of this type that gives the highest bonus when the hero wears it, or null if the
// player owns none.
Ref<EquipmentProperty> bestPiece(EquipmentType type);

// The number of copies that are merged into one piece of the next grade.
inline int32 copiesOfSynthesis() { return tables().ruleInt("EQUIPMENT_SYNTHESIS_AVAILABLE_COUNT"); }
// Pieces of the best grade can't be merged. Instead, copiesOfExtraction() copies give blood stones.
inline bool isBest(const EquipmentData& row) { return row.Grade == ItemGrade::GRADE_24; }
inline int32 copiesOfExtraction() { return tables().ruleInt("EQUIPMENT_EXTRACTION_AVAILABLE_COUNT"); }

inline bool canEnhance(const EquipmentProperty& piece) {
  return piece.EnhancementStep < highestStep && piece.Count >= 1;
}
// Whether the player can use copies of this piece: to enhance it, or after its last step to make a better
// piece or blood stones.
inline bool hasCopiesToSpend(const EquipmentData& row, const EquipmentProperty& piece) {
  if (piece.EnhancementStep < highestStep) return canEnhance(piece);
  return piece.Count >= (isBest(row) ? copiesOfExtraction() : copiesOfSynthesis());
}

// Returns the red dot for enhancing this type of equipment.
inline NotificationType enhancementDot(EquipmentType type) {
  constexpr auto first = static_cast<int32>(NotificationType::EQUIPMENT_ENHANCEMENT_WEAPON_AVAILABLE);
  return static_cast<NotificationType>(first + static_cast<int32>(type) - 1);
}
inline NotificationType synthesisDot(EquipmentType type) {
  constexpr auto first = static_cast<int32>(NotificationType::EQUIPMENT_SYNTHESIS_WEAPON_AVAILABLE);
  return static_cast<NotificationType>(first + static_cast<int32>(type) - 1);
}
