#include "net/PropertySync.h"

#include "codec/Frame.h"
#include "codec/Payload.h"
#include "net/Messages.h"
#include "records/StateExchange.h"
#include "records/messages/Connection.h"

namespace {

bool sendIfItFits(const PropertySyncReqPacket& request) {
  std::string payload = writePayload(request);
  return payload.size() <= frame::largestPayload &&
         sendPayload(PROTOCOL::PROPERTY_SYNC_REQ, std::move(payload));
}

bool upload(const PropertyStorage& storage, const std::set<PropertySyncType>& kinds) {
  auto copy = makeUpload(storage, [&](PropertySyncType kind) { return kinds.contains(kind); });
  // Makes the upload a little older than the device's copy. If both had the same time, the next login would
  // ask the player whether to continue with the server's copy.
  copy->UserProp = std::make_shared<UserProperty>(*storage.UserProp);
  copy->UserProp->LastUpdated = storage.UserProp->LastUpdated.addTicks(-1);
  return sendIfItFits({copy});
}

bool uploadAhead(const PropertyStorage& storage, PropertySyncType kind) {
  auto copy = makeUpload(storage, [=](PropertySyncType other) { return other == kind; });
  copy->UserProp = nullptr;
  copy->MailList = {};
  return sendIfItFits({copy});
}

}  // namespace

void PropertySync::Sync(const PropertyStorage& storage) {
  if (!isConnected()) return;
  std::set<PropertySyncType> changed;
  for (const auto& [kind, name] : members<PropertySyncType>())
    if (snapshots_.DataChanged(kind)) changed.insert(kind);

  if (!upload(storage, changed)) {
    // The state is too large for one message, so its parts are sent first, one by one. The server keeps them
    // until it receives the last message, which contains UserProp.
    for (PropertySyncType kind : changed)
      if (!uploadAhead(storage, kind)) logError("{} is too large to be uploaded", nameOf(kind));
    upload(storage, {});
  }
  for (PropertySyncType kind : changed) snapshots_.ResetDataChanged(kind);
  sent_.merge(changed);
}

void PropertySync::SendAgain() {
  for (PropertySyncType kind : std::exchange(sent_, {})) snapshots_.SetDataChanged(kind);
}
