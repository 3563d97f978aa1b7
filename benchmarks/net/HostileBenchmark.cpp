// How long a player waits for an answer while others do their worst, and what the server's memory comes to.
#include <benchmark/benchmark.h>

#include <utility>  // which Asio forgets
//
#include <boost/asio.hpp>
#include <deque>

#include "codec/Frame.h"
#include "codec/Payload.h"
#include "net/DummyClientManager.h"
#include "records/messages/Connection.h"
#include "support/ServerPlace.h"

namespace {

using boost::asio::ip::tcp;

// Connections that say what they are told to, and never read.
class Mob {
 public:
  explicit Mob(const ServerPlace& place) : place(place) {}

  void add(int port, int count, const std::string& bytes = {}) {
    for (boost::system::error_code ignored; count > 0; --count) {
      tcp::socket& socket = sockets_.emplace_back(io_);
      socket.connect({boost::asio::ip::address_v4::loopback(), static_cast<unsigned short>(port)}, ignored);
      boost::asio::write(socket, boost::asio::buffer(bytes), ignored);
    }
  }

  const ServerPlace& place;

 private:
  boost::asio::io_context io_;
  std::deque<tcp::socket> sockets_;
};

template <class Record>
std::string framesOf(const Record& record, int times = 1) {
  const std::string payload = writePayload(record);
  std::string bytes;
  while (times-- > 0) appendFrames(bytes, {static_cast<int32>(protocolOf<Record>()), 0, payload});
  return bytes;
}

// Thirty uploads of a few kilobytes, each with one record so many times over.
template <int references>
void uploadBombs(Mob& mob) {
  auto state = std::make_shared<PropertyStorage>(true);
  state->FollowerQuestList.assign(references, std::make_shared<FollowerQuestProperty>());
  const ConnectReqPacket login{Secret(GameServer::seededKey("max"))};
  mob.add(mob.place.ports().game, 1, framesOf(login) + framesOf(PropertySyncReqPacket{state}, 30));
}

void askForTables(Mob& mob) {
  mob.add(mob.place.ports().game, 20, framesOf(DownloadDataReqPacket{CommonDataType::HUNTING}, 200));
}

void keepSilent(Mob& mob) {
  const ServerPorts ports = mob.place.ports();
  for (int port : {ports.game, ports.lookup, ports.translation}) mob.add(port, 1500);
}

// A newcomer looks the server up and logs in, again and again for two seconds.
void Hostile(benchmark::State& run, void (*attack)(Mob&)) {
  constexpr double longestWait = 0.25, watched = 2;
  const ServerPlace place;
  const auto server = place.startProgram();
  SystemClock clock;
  Network network(clock);
  DummyTally tally;
  DummyClient player(network, 0, GameServer::seededKey("mid"), tally);
  Mob mob(place);
  double worst = 0;
  for (auto _ : run) {
    attack(mob);
    for (const double end = clock.seconds() + watched; clock.seconds() < end;) {
      const double asked = clock.seconds();
      auto found = std::make_shared<std::atomic<bool>>(false);
      network.ask("127.0.0.1", place.ports().lookup, gameVersion,
                  [found](const auto& address) { *found = address.has_value(); });
      player.Connect(place.forBots(1));
      if (!eventually([&] { return player.Update(0), player.IsPlaying() && *found; }))
        return run.SkipWithError("the player isn't let in");
      worst = std::max(worst, clock.seconds() - asked);
    }
  }
  run.counters = {{"worst_ms", worst * 1000}, {"server_mb", server->mostMegabytes()}};
  run.SetLabel(worst <= longestWait ? "within the limits" : "BEYOND THE LIMITS");
}
BENCHMARK_CAPTURE(Hostile, hugeUploads, uploadBombs<2'000'000>)->Unit(benchmark::kSecond)->Iterations(1);
BENCHMARK_CAPTURE(Hostile, largestUploads, uploadBombs<400'000>)->Unit(benchmark::kSecond)->Iterations(1);
BENCHMARK_CAPTURE(Hostile, neverReading, askForTables)->Unit(benchmark::kSecond)->Iterations(1);
BENCHMARK_CAPTURE(Hostile, silent, keepSilent)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
