#include "player/account/PrivateBuffName.h"

#include "player/PlayerAccess.h"

std::string privateBuffName(int32 id) {
  const PrivateBuffData* buff = tables().GetPrivateBuffData(id);
  return buff ? GetText(buff->NameAlias, buff->AbilityInfo.Value, buff->Duration) : "";
}
