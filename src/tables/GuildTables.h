// Guild levels, buffs, assaults, shop and emblems, and the relic war.
#pragma once

#include "tables/Table.h"

class GuildTables {
 public:
  void read(TableReader&) {}
};
