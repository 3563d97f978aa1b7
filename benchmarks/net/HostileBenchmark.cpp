// Measures how long a player waits for an answer while other clients attack the server, how much memory the
// server needs then, and what the frames of a player's game cost.
#include <benchmark/benchmark.h>

#include <utility>  // Asio uses it without including it
//
#include <boost/asio.hpp>
#include <deque>

#include "codec/ForgedState.h"
#include "codec/Frame.h"
#include "codec/Payload.h"
#include "engine/window/FrameTimes.h"
#include "net/DummyClientManager.h"
#include "records/messages/Account.h"
#include "records/messages/Chat.h"
#include "records/messages/Connection.h"
#include "start/Game.h"
#include "support/ServerPlace.h"

namespace {

using boost::asio::ip::tcp;

// The attackers: connections that never read, and players who reply to each answer at once.
class Mob {
 public:
  explicit Mob(const ServerPlace& place) : place(place) {}

  // Logs in, and calls `next` for each message that arrives.
  void talk(const char* account, std::function<void(Link&, const Packet&)> next) {
    auto link = std::make_shared<std::shared_ptr<Link>>();
    const ConnectReqPacket login{Secret(GameServer::seededKey(account))};
    *link = network_.connect("127.0.0.1", place.ports().game,
                             {.received = [=](const Packet& packet) { next(**link, packet); }});
    say(**link, login);
  }
  template <class Record>
  static void say(Link& link, const Record& record) {
    link.send({static_cast<int32>(protocolOf<Record>()), 0, writePayload(record)});
  }

  void add(int port, int count, const std::string& bytes = {}) {
    for (boost::system::error_code ignored; count > 0; --count) {
      tcp::socket& socket = sockets_.emplace_back(io_);
      socket.connect({boost::asio::ip::address_v4::loopback(), static_cast<unsigned short>(port)}, ignored);
      boost::asio::write(socket, boost::asio::buffer(bytes), ignored);
    }
  }

  const ServerPlace& place;

 private:
  SystemClock clock_;
  Network network_{clock_};
  boost::asio::io_context io_;
  std::deque<tcp::socket> sockets_;
};

std::string framesOf(PROTOCOL id, const std::string& payload, int times) {
  std::string bytes;
  while (times-- > 0)
    if (!appendFrames(bytes, {static_cast<int32>(id), 0, payload}))
      throw std::length_error("too large for a message");
  return bytes;
}
template <class Record>
std::string framesOf(const Record& record, int times = 1) {
  return framesOf(protocolOf<Record>(), writePayload(record), times);
}

// Sends thirty uploads. Each has only a few kilobytes, but refers to the same record many times.
template <int references>
void uploadBombs(Mob& mob) {
  auto state = std::make_shared<PropertyStorage>(true);
  state->FollowerQuestList.assign(references, std::make_shared<FollowerQuestProperty>());
  const ConnectReqPacket login{Secret(GameServer::seededKey("max"))};
  mob.add(mob.place.ports().game, 1, framesOf(login) + framesOf(PropertySyncReqPacket{state}, 30));
}

// Sends thirty small uploads. Each would become much larger if the server accepted it and wrote it again.
void uploadForgeries(Mob& mob) {
  auto state = std::make_shared<PropertyStorage>(true);
  const PropertySyncReqPacket request{state};
  const std::string payload = packStream(withSharedMaps(request, *state, 20'000, 1));
  const ConnectReqPacket login{Secret(GameServer::seededKey("max"))};
  mob.add(mob.place.ports().game, 1, framesOf(login) + framesOf(PROTOCOL::PROPERTY_SYNC_REQ, payload, 30));
}

// Two players keep sending letters to their own mailboxes, and claim each one as soon as it has arrived.
void writeLetters(Mob& mob) {
  const InsertMailReq letter{
      std::make_shared<MailProperty>(MailProperty{.Title = std::string(300, 'x'),
                                                  .Content = std::string(300, 'y'),
                                                  .ExpiredTime = DateTime(2100, 1, 1)})};
  for (const char* account : {"max", "new"})
    mob.talk(account, [=](Link& link, const Packet& packet) {
      constexpr int atOnce = 50;
      InsertMailSuccessRes put;
      std::string_view payload = packet.payload;
      if (packet.protocol == static_cast<int32>(PROTOCOL::CONNECT_RES))
        for (int i = 0; i < atOnce; ++i) Mob::say(link, letter);
      if (packet.protocol == static_cast<int32>(PROTOCOL::INSERT_MAIL_RES) && readPayload(payload, put))
        Mob::say(link, ReceiveMailItemReq{{put.MailProp}});
      if (packet.protocol == static_cast<int32>(PROTOCOL::INSERT_MAIL_FAIL) ||
          packet.protocol == static_cast<int32>(PROTOCOL::INSERT_MAIL_RES))
        Mob::say(link, letter);
    });
}

// Keeps buying gold rushes. The server notifies every player of the first three, and refuses the others.
void buyGoldRushes(Mob& mob) {
  const Text product = "VIP_111";
  mob.talk("max", [=](Link& link, const Packet& packet) {
    GetDeveloperPayloadSuccessResPacket ticket;
    std::string_view payload = packet.payload;
    switch (static_cast<PROTOCOL>(packet.protocol)) {
      case PROTOCOL::CONNECT_RES:
      case PROTOCOL::VERIFY_GOOGLE_RECEIPT_RES:
      case PROTOCOL::VERIFY_GOOGLE_RECEIPT_FAIL:
        return Mob::say(link, GetDeveloperPayloadReqPacket{IapPurchaseType::CASH, product});
      case PROTOCOL::GET_DEVELOPER_PAYLOAD_RES:
        readPayload(payload, ticket);
        return Mob::say(link,
                        VerifyGoogleReceiptReqPacket{product, ticket.PurchaseToken, ticket.PurchaseToken});
      default:
        return;
    }
  });
}

// Two players write chat lines and news to everybody without a pause.
void floodChat(Mob& mob) {
  for (const char* account : {"max", "new"})
    mob.talk(account, [said = 0](Link& link, const Packet& packet) mutable {
      const auto id = static_cast<PROTOCOL>(packet.protocol);
      constexpr int atOnce = 50;
      int answers = id == PROTOCOL::CHAT_RES || id == PROTOCOL::CHAT_FAIL ? 1 : 0;
      if (id == PROTOCOL::CONNECT_RES) answers = atOnce;
      for (; answers > 0; --answers)
        Mob::say(link, ChatReqPacket{.Type = ++said % 2 ? ChatType::CHAT : ChatType::SYSTEM_BROADCAST,
                                     .SystemMsgType = SystemMsgType::LEVEL_UP_MEDAL,
                                     .DataId = 1,
                                     .Message = std::string(50, 'x')});
    });
}

void askForTables(Mob& mob) {
  mob.add(mob.place.ports().game, 20, framesOf(DownloadDataReqPacket{CommonDataType::HUNTING}, 200));
}

void keepSilent(Mob& mob) {
  const ServerPorts ports = mob.place.ports();
  for (int port : {ports.game, ports.lookup, ports.translation}) mob.add(port, 1500);
}

// During the attack, a player looks up the server and logs in, again and again for two seconds.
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
BENCHMARK_CAPTURE(Hostile, forgedUploads, uploadForgeries)->Unit(benchmark::kSecond)->Iterations(1);
BENCHMARK_CAPTURE(Hostile, letters, writeLetters)->Unit(benchmark::kSecond)->Iterations(1);
BENCHMARK_CAPTURE(Hostile, goldRushes, buyGoldRushes)->Unit(benchmark::kSecond)->Iterations(1);
BENCHMARK_CAPTURE(Hostile, neverReading, askForTables)->Unit(benchmark::kSecond)->Iterations(1);
BENCHMARK_CAPTURE(Hostile, silent, keepSilent)->Unit(benchmark::kSecond)->Iterations(1);

// During the attack, another player's game hunts for some seconds. The times are those of its main thread, so
// other programs on the machine change little.
void Bystander(benchmark::State& run, void (*attack)(Mob&)) {
  constexpr double watched = 10;
  const ServerPlace place;
  const auto server = place.startProgram();
  Game game(Options::read({"--headless", "--report", "--account", "mid", "--connect", place.address(),
                           "--data", place.folder / "bystander"}));
  Script script = game.script();
  script.play("arrive; wait 3");
  Mob mob(place);
  FrameTimes frames;
  double worst = 0;
  for (auto _ : run) {
    if (attack) attack(mob);
    SystemClock clock;
    for (const double end = clock.seconds() + watched; clock.seconds() < end;) {
      const double before = workedMilliseconds();
      script.wait(Time::fixedStep / 2);  // one frame
      const double milliseconds = workedMilliseconds() - before;
      frames.add(milliseconds);
      worst = std::max(worst, milliseconds);
    }
  }
  run.counters = {{"mean_ms", frames.mean()}, {"99_ms", frames.percentile99()}, {"worst_ms", worst}};
}
BENCHMARK_CAPTURE(Bystander, inPeace, nullptr)->Unit(benchmark::kSecond)->Iterations(1);
BENCHMARK_CAPTURE(Bystander, forgedUploads, uploadForgeries)->Unit(benchmark::kSecond)->Iterations(1);
BENCHMARK_CAPTURE(Bystander, letters, writeLetters)->Unit(benchmark::kSecond)->Iterations(1);
BENCHMARK_CAPTURE(Bystander, goldRushes, buyGoldRushes)->Unit(benchmark::kSecond)->Iterations(1);
BENCHMARK_CAPTURE(Bystander, chat, floodChat)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
