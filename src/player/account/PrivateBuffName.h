// The name of a buff that comes by mail. The mail's own title is in the language in which it was written, and
// new players choose theirs after the first mail has arrived.
//
//   toast(privateBuffName(mail.AttachItemId));
#pragma once

#include <string>

#include "base/Types.h"

std::string privateBuffName(int32 id);  // empty if there is no such buff
