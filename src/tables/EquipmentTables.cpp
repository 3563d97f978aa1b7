#include "tables/EquipmentTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void EquipmentTables::read(TableReader& read) { read(EQUIPMENT, equipment_, available | grouped); }

const EquipmentData* EquipmentTables::GetEquipmentData(int32 id) const {
  for (const auto& [type, name] : members<EquipmentType>())
    if (auto* equipment = equipment_.find(type, CreatureType::KNIGHT, id)) return equipment;
  return nullptr;
}
