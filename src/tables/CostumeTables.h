// Costumes, costume frames and character titles.
#pragma once

#include "tables/Table.h"

class CostumeTables {
 public:
  void read(TableReader&) {}
};
