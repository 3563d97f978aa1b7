// The mastery tree, hero passives and transcendence.
#pragma once

#include "tables/Table.h"

class MasteryTables {
 public:
  void read(TableReader&) {}
};
