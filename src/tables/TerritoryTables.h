// Buildings of the territory and its soldiers.
#pragma once

#include "tables/Table.h"

class TerritoryTables {
 public:
  void read(TableReader&) {}
};
