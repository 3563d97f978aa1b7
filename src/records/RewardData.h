// One reward: a kind of item, which one and how many. It stands in many table rows and travels in replies.
#pragma once

#include "records/GameEnums.h"
#include "records/Record.h"

// DataId names a row of the kind's own table; gold, diamonds and experience need none.
OBJECT_RECORD(RewardData, (::ItemType, ItemType), (int32, DataId), (double, Value));
