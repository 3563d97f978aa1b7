// Groceries, shops and the summon menu.
#pragma once

#include "tables/Table.h"

class ShopTables {
 public:
  void read(TableReader&) {}
};
