// Achievements and attendance rewards.
#pragma once

#include "tables/Table.h"

class AchievementTables {
 public:
  void read(TableReader&) {}
};
