// The player's state has some sixty kinds of maps: a file of its own, to compile beside the messages.
#include "codec/Describe.h"
#include "records/StateTable.h"

template const WireType& describe::typeOf<Ref<PropertyStorage>>();
