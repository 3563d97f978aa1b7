// Describes the player's state. Its many kinds of maps take long to compile, so they are in a file of their
// own, which is compiled at the same time as the messages.
#include "codec/Describe.h"
#include "records/StateTable.h"

template const WireType& describe::typeOf<Ref<PropertyStorage>>();
