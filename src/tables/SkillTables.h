// Skills, what raises them, and their collections.
#pragma once

#include "tables/Table.h"

class SkillTables {
 public:
  void read(TableReader&) {}
};
