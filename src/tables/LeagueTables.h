// The leagues, the promotions and the rewards of duels.
#pragma once

#include "tables/Table.h"

class LeagueTables {
 public:
  void read(TableReader&) {}
};
