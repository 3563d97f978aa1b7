// How often things may be done, and when they are counted anew.
#pragma once

#include "tables/Table.h"

class QuotaTables {
 public:
  void read(TableReader&) {}
};
