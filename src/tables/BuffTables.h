// Buffs for a time, and the rewards of the bonus games.
#pragma once

#include "tables/Table.h"

class BuffTables {
 public:
  void read(TableReader&) {}
};
