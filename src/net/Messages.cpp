#include "net/Messages.h"

#include <map>

#include "base/Log.h"
#include "codec/Frame.h"
#include "net/NetworkManager.h"

namespace {
std::map<PROTOCOL, Channel*>& channels() {
  static std::map<PROTOCOL, Channel*> all;
  return all;
}
}  // namespace

Channel::Channel(PROTOCOL id) { channels()[id] = this; }

Channel* Channel::find(PROTOCOL id) {
  auto found = channels().find(id);
  return found == channels().end() ? nullptr : found->second;
}

Event<PACKET_RESULT>& failed() {
  static Event<PACKET_RESULT> event;
  return event;
}

bool isConnected() { return NetworkManager::Instance && NetworkManager::Instance->IsConnected(); }

bool isAsked(PROTOCOL id) { return NetworkManager::Instance && NetworkManager::Instance->AwaitsAnswerTo(id); }

bool sendPayload(PROTOCOL id, std::string payload, GiveBack giveBack) {
  if (payload.size() > frame::largestPayload) {
    logWarning("Serialization error: Not enough buffer capacity: need {}, remaining {}, pos {}, cap {}",
               payload.size(), frame::largestPayload, frame::header, frame::largestMessage);
  } else if (isConnected()) {
    NetworkManager::Instance->Send({id, std::move(payload), std::move(giveBack)});
    return true;
  }
  if (giveBack) giveBack();
  return false;
}
