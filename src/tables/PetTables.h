// Rings, their collections, and pets.
#pragma once

#include "tables/Table.h"

class PetTables {
 public:
  void read(TableReader&) {}
};
