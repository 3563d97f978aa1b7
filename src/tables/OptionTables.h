// Options that are drawn: tattoos, bagua, assist options and jewels.
#pragma once

#include "tables/Table.h"

class OptionTables {
 public:
  void read(TableReader&) {}
};
