#include "tables/ShopTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void ShopTables::read(TableReader& read) {
  read(GROCERY, groceries_, lastWins, [](GroceryData&, const TableCells& cells) {
    if (!cells.text("idalias", nullptr)) cells.fail("idalias", "is needed");
  });
  read(SHOP, shops_, available | anyCase);
  read(SUMMON, summons_, grouped);
}
