#include "net/PropertySync.h"

#include <algorithm>

#include "codec/Frame.h"
#include "net/Messages.h"
#include "records/StateExchange.h"
#include "records/messages/Connection.h"

void PropertySync::Sync(const PropertyStorage& storage) {
  if (!isConnected()) return;
  Kinds changed;
  for (const auto& [kind, name] : members<PropertySyncType>())
    if (snapshots_.DataChanged(kind)) changed.push_back(kind);
  upload(storage, changed);
}

void PropertySync::upload(const PropertyStorage& storage, const Kinds& kinds) {
  auto copy = makeUpload(storage, [&](PropertySyncType kind) { return std::ranges::count(kinds, kind) > 0; });
  // The device's copy is the newer one: at equal times the next login would ask which of them goes on.
  copy->UserProp = std::make_shared<UserProperty>(*storage.UserProp);
  copy->UserProp->LastUpdated = storage.UserProp->LastUpdated.addTicks(-1);
  std::string payload = writePayload(PropertySyncReqPacket{copy});

  // A part that is absent counts as unchanged, so what is too large for one message goes out in two.
  if (payload.size() > frame::largestPayload && kinds.size() > 1) {
    auto middle = kinds.begin() + std::ssize(kinds) / 2;
    upload(storage, {kinds.begin(), middle});
    upload(storage, {middle, kinds.end()});
    return;
  }
  if (!sendPayload(PROTOCOL::PROPERTY_SYNC_REQ, std::move(payload)))
    return logError("a part of the player's state is too large to be uploaded");
  for (PropertySyncType kind : kinds) {
    snapshots_.ResetDataChanged(kind);
    sent_.insert(kind);
  }
}

void PropertySync::SendAgain() {
  for (PropertySyncType kind : std::exchange(sent_, {})) snapshots_.SetDataChanged(kind);
}
