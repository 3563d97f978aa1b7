// Dungeons, raids, the tower and the defensive battles.
#pragma once

#include "tables/Table.h"

class ChallengeTables {
 public:
  void read(TableReader&) {}
};
