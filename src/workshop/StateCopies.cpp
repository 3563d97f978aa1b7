#include "workshop/StateCopies.h"

#include <thread>

#include "base/Files.h"
#include "base/FreePath.h"
#include "codec/Stream.h"
#include "net/BinaryLog.h"
#include "net/NetworkManager.h"
#include "player/PlayerAccess.h"
#include "records/Difference.h"
#include "records/StateExchange.h"
#include "records/StateTable.h"
#include "server/GameServer.h"
#include "workshop/Script.h"

namespace {

std::string streamOf(const PropertyStorage& state) {
  return writeStream(wireTypeOf<PropertyStorage>(), &state);
}

// Uploads have no answer, so this waits up to 10 seconds until the server has the same state. Returns the
// first difference that remains, or an empty text.
std::string differenceFromServer(GameServer& server, const PropertyStorage& played) {
  for (int triesLeft = 1000;; --triesLeft) {
    std::string found = differenceOfStates(servedCopy(server, played.UserNo()), played);
    if (found.empty() || triesLeft == 0) return found;
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  }
}

}  // namespace

PropertyStorage stateIn(std::string_view stream) {
  PropertyStorage state;
  if (!readStream(stream, wireTypeOf<PropertyStorage>(), &state)) return PropertyStorage(true);
  state.FillGaps();
  return state;
}

PropertyStorage servedCopy(GameServer& server, int64 userNo) {
  PropertyStorage state = stateIn(server.stateOf(userNo));
  state.UserProp->LastUpdated = state.UserProp->LastUpdated.addTicks(1);
  return state;
}

std::string differenceOfStates(PropertyStorage a, const PropertyStorage& b) {
  std::string found;
  takeServerParts(a, b);
  eachPart([&](const auto& part) {
    if (!found.empty() || part.kind == PropertySyncType::SEND_ALL) return;
    found = difference(a.*part.member, b.*part.member);
    if (!found.empty()) found.insert(0, part.name);
  });
  return found;
}

void recordStates(Engine& engine, const std::filesystem::path& folder) {
  makePrivateFolder(folder);
  auto record = [folder](const PropertyStorage& state) {
    writeFile(freePath(folder / "state"), streamOf(state));
  };
  engine.lasting()
      .addChild("StateRecorder")
      .add<Component>()
      .listen(BinaryLog::Instance->snapshots().Saving, record);
}

std::string differenceOfCopies(Engine& engine, Script& script, GameServer& server) {
  auto isQuiet = [&] { return !NetworkManager::Instance->IsWaiting() && server.unansweredMessages() == 0; };
  const double scale = std::exchange(engine.time.scale, 0);
  script.comes(isQuiet);

  BinaryLog::Instance->MarkUrgent();
  BinaryLog::Instance->Upload();
  const PropertyStorage played = stateIn(streamOf(store()));
  PropertyStorage saved(true);
  BinaryLog::Instance->snapshots().Load(saved);
  script.comes(isQuiet);
  const std::string lastUpload = differenceFromServer(server, played);
  engine.time.scale = scale;

  if (auto found = differenceOfStates(saved, played); !found.empty())
    return "files and game differ in " + found;
  return lastUpload.empty() ? "" : "server and game differ in " + lastUpload;
}
