// Events and mini-games.
#pragma once

#include "tables/Table.h"

class EventTables {
 public:
  void read(TableReader&) {}
};
