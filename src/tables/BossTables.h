// The world boss, the devils and the regions to plunder.
#pragma once

#include "tables/Table.h"

class BossTables {
 public:
  void read(TableReader&) {}
};
