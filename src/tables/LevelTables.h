// Experience by level, stats and the abilities that gold buys.
#pragma once

#include "tables/Table.h"

class LevelTables {
 public:
  void read(TableReader&) {}
};
