#include "workshop/StateCopies.h"

#include <thread>

#include "codec/Stream.h"
#include "net/BinaryLog.h"
#include "net/NetworkManager.h"
#include "player/Rules.h"
#include "records/Difference.h"
#include "records/StateExchange.h"
#include "records/StateTable.h"
#include "server/GameServer.h"
#include "workshop/Script.h"

namespace {

PropertyStorage stateIn(std::string_view stream) {
  PropertyStorage state;
  if (!readStream(stream, wireTypeOf<PropertyStorage>(), &state)) return PropertyStorage(true);
  state.FillGaps();
  return state;
}

// An upload has no answer: it has come when the server knows its time.
PropertyStorage uploaded(GameServer& server, const UserProperty& user) {
  for (int triesLeft = 1000;; --triesLeft) {
    PropertyStorage state = stateIn(server.stateOf(user.UserNo));
    if (state.UserProp->LastUpdated == user.LastUpdated || triesLeft == 0) return state;
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
}

// Only parts that have a file of their own are in all three.
std::string differenceOfParts(const PropertyStorage& a, const PropertyStorage& b) {
  std::string found;
  eachPart([&](const auto& part) {
    if (!found.empty() || part.kind == PropertySyncType::SEND_ALL) return;
    found = difference(a.*part.member, b.*part.member);
    if (!found.empty()) found.insert(0, part.name);
  });
  return found;
}

}  // namespace

std::string differenceOfCopies(Engine& engine, Script& script, GameServer& server) {
  auto isQuiet = [&] { return !NetworkManager::Instance->IsWaiting() && server.due() == 0; };
  const double scale = std::exchange(engine.time.scale, 0);
  script.comes(isQuiet);

  store().SetAchievementDataChanged();  // counters grow without a mark
  BinaryLog::Instance->SaveNow();
  PropertyStorage played = stateIn(writeStream(wireTypeOf<PropertyStorage>(), &store()));
  PropertyStorage saved(true);
  BinaryLog::Instance->snapshots().Load(saved);
  store().SendAll();
  script.comes(isQuiet);
  const PropertyStorage served = uploaded(server, *played.UserProp);
  engine.time.scale = scale;
  served.UserProp->ForceSync = played.UserProp->ForceSync;  // the server takes it back with the first upload

  takeServerParts(saved, played);  // as a login does: ranks and claims are never saved for their own sake
  if (auto found = differenceOfParts(played, saved); !found.empty())
    return "game and files differ in " + found;
  takeServerParts(played, served);  // which the game only hears of at a login
  if (auto found = differenceOfParts(played, served); !found.empty())
    return "game and server differ in " + found;
  return "";
}
