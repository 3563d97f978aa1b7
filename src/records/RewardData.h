// A reward: the kind of item, which one, and how many. Many table rows and answers contain it.
#pragma once

#include "records/GameEnums.h"
#include "records/Record.h"

// DataId is a row of the table for this kind of item. Gold, diamonds and experience don't need it.
OBJECT_RECORD(RewardData, (::ItemType, ItemType), (int32, DataId), (double, Value));
