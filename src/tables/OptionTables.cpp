#include "tables/OptionTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void OptionTables::read(TableReader& read) {
  read(TATTOO, tattoos_, firstWins);
  read(BAGUA, bagua_, grouped, [](BaguaData& bagua, const TableCells&) {
    if (bagua.Type != BaguaType::ADVANCED) bagua.Type = BaguaType::NORMAL;
  });
  read(ASSIST_OPTION, assistOptions_, firstWins);
  read(JEWEL_ABILITY, jewels_, firstWins);
  read(JEWEL_CRAFT, jewelCrafts_);
}
