// The fights by their battle id, the maps and the hunting regions.
#pragma once

#include "tables/Table.h"

class StageTables {
 public:
  void read(TableReader&) {}
};
