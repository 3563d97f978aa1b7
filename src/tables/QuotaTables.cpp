#include "tables/QuotaTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void QuotaTables::read(TableReader& read) { read(CONTENT_QUOTA, quotas_, available); }
