// Describes the player's state. It has some sixty kinds of maps, so this file is compiled in parallel with
// the messages.
#include "codec/Describe.h"
#include "records/StateTable.h"

template const WireType& describe::typeOf<Ref<PropertyStorage>>();
