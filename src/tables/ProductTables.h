// Products, packages, passes and VIP tiers.
#pragma once

#include "tables/Table.h"

class ProductTables {
 public:
  void read(TableReader&) {}
};
