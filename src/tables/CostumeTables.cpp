#include "tables/CostumeTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void CostumeTables::read(TableReader& read) {
  read(COSTUME, costumes_, available);
  read(COSTUME_FRAME, frames_, available);
  read(CHARACTER_TITLE, titles_, available | grouped);
}

const CostumeData* CostumeTables::GetCostumeData(int32 id) const {
  const CostumeData* costume = costumes_.find(CostumeType::COSTUME, id);
  return costume ? costume : costumes_.find(CostumeType::COSTUME_FRAME, id);
}
