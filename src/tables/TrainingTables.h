// Training lines, their times and values.
#pragma once

#include "tables/Table.h"

class TrainingTables {
 public:
  void read(TableReader&) {}
};
