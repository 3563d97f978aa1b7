#include "server/GameServer.h"

#include <fmt/format.h>

#include <atomic>
#include <condition_variable>
#include <future>
#include <mutex>
#include <optional>
#include <set>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "base/Files.h"
#include "codec/Stream.h"
#include "server/Areas.h"
#include "server/Console.h"
#include "server/Seeds.h"
#include "server/TextService.h"
#include "server/Translator.h"
#include "server/World.h"

// All rules run on one thread, in the order in which things come. What has come is handled, then stored, and
// only then answered: nobody hears of what a server that gets lost would forget.
struct GameServer::Inside {
  using Job = std::function<void(World&)>;

  Inside(const Settings& settings, const Clock& clock)
      : settings(settings), clock(clock), ports(settings.ports), database(settings.data / "server.db") {
    network.emplace(clock);
    texts.emplace();
    open("game", ports.game, [&](int port) {
      return network->listen(port, [this](std::shared_ptr<Link> link) { return welcome(std::move(link)); });
    });
    open("lookup", ports.lookup, [&](int port) {
      return texts->listen(
          port, [address = fmt::format("127.0.0.1:{}", ports.game)](std::string_view) { return address; });
    });
    open("translation", ports.translation, [&](int port) {
      return texts->listen(port, [this](std::string_view question) {
        return ask([&](World& world) {
          if (!translator) translator.emplace(world.tables());
          return translator->answer(question);
        });
      });
    });
    writeFile(settings.data / "ports",
              fmt::format("{} {} {}\n", ports.lookup, ports.game, ports.translation));
    thread = std::thread([this] { run(); });
  }

  ~Inside() {
    texts.reset();
    network.reset();
    {
      std::lock_guard lock(mutex);
      ending = true;
    }
    came.notify_one();
    thread.join();
  }

  void open(std::string_view what, int& port, const std::function<int(int)>& listen) {
    int wanted = port;
    port = listen(wanted);
    if (!port && settings.otherPorts) port = listen(0);
    if (!port) throw std::runtime_error(fmt::format("the {} port {} can't be had", what, wanted));
  }

  // From any thread

  void post(Job job) {
    std::lock_guard lock(mutex);
    if (ended) return;
    jobs.push_back(std::move(job));
    came.notify_one();
  }

  // Has the server's thread find something out; nothing when that fails or the server has ended.
  std::optional<std::string> ask(std::function<std::string(World&)> question) {
    auto task = std::make_shared<std::packaged_task<std::string(World&)>>(std::move(question));
    auto answer = task->get_future();
    post([task = std::move(task)](World& world) { (*task)(world); });
    try {
      return answer.get();
    } catch (const std::exception& error) {
      logError("{}", error.what());
      return std::nullopt;
    }
  }

  // On the network's thread

  LinkHandlers welcome(std::shared_ptr<Link> link) {
    auto session = std::make_shared<Session>(std::move(link));
    post([=, this](World&) { sessions.insert(session); });
    return {.received = [=, this](const Packet& packet) { take(session, packet); },
            .closed = [=, this] { post([=, this](World& world) { leave(world, session); }); }};
  }

  void take(const std::shared_ptr<Session>& session, const Packet& packet) {
    // Small messages can be as much work as large ones.
    constexpr std::size_t mostWaiting = 8 << 20, smallest = 16 << 10;
    std::size_t size = std::max(packet.payload.size(), smallest);
    if ((session->waiting += size) > mostWaiting) return session->close();
    ++due;
    post([=, this, protocol = packet.protocol, payload = std::string(packet.payload)](World& world) {
      session->waiting -= size;
      ++handled;
      if (sessions.contains(session)) world.requests.handle(*session, protocol, payload);
    });
  }

  // On the server's thread

  void leave(World& world, const std::shared_ptr<Session>& session) {
    sessions.erase(session);
    if (session->account) world.logOut(*session->account);
  }

  void run() {
    try {
      World world(database, TableStore(settings.tables, settings.data / "tables"), clock, settings.seed);
      auto areas = makeAreas(world);
      if (world.accounts.empty()) seedWorld(world);
      while (work(world)) {
      }
    } catch (const std::exception& error) {
      logError("the game server ends: {}", error.what());
    }
    std::lock_guard lock(mutex);
    ended = true;
    jobs.clear();
    for (auto& session : sessions) session->close();
  }

  // One turn; false when it was the last one.
  bool work(World& world) {
    constexpr auto idle = std::chrono::milliseconds(200);
    std::unique_lock lock(mutex);
    came.wait_for(lock, idle, [this] { return ending || !jobs.empty(); });
    if (ending && jobs.empty()) return false;
    std::vector<Job> now = std::exchange(jobs, {});
    lock.unlock();

    world.passTime();
    for (Job& job : now) job(world);
    database.commit();
    for (auto& session : sessions) session->flush();
    due -= std::exchange(handled, 0);
    return true;
  }

  const Settings settings;
  const Clock& clock;
  ServerPorts ports;

  std::mutex mutex;
  std::condition_variable came;
  std::vector<Job> jobs;
  bool ending = false;
  std::atomic<bool> ended = false;
  std::atomic<int> due = 0;

  // Of the server's thread alone.
  Database database;
  std::optional<Translator> translator;
  std::set<std::shared_ptr<Session>> sessions;
  int handled = 0;

  std::thread thread;
  std::optional<Network> network;
  std::optional<TextService> texts;
};

GameServer::GameServer(Settings settings, const Clock& clock) {
  try {
    inside_ = std::make_unique<Inside>(settings, clock);
  } catch (const Database::Taken&) {
    ServerPorts ports;
    std::istringstream(readFile(settings.data / "ports").value_or("")) >> ports.lookup >> ports.game >>
        ports.translation;
    throw Running(fmt::format("another server uses {}", settings.data.string()), ports);
  }
}
GameServer::~GameServer() = default;

const ServerPorts& GameServer::ports() const { return inside_->ports; }
int GameServer::due() const { return inside_->ended ? 0 : inside_->due.load(); }

std::optional<std::string> GameServer::keyOf(const std::string& player) {
  auto key = inside_->ask([&](World& world) {
    Account* account = world.findKey(seededKey(player));  // under whatever name
    if (!account) account = world.findName(player);
    return account ? account->key : "";
  });
  return key == "" ? std::nullopt : key;
}

std::string GameServer::command(const std::string& line) {
  return inside_->ask([&](World& world) { return runCommand(world, line); }).value_or("That went wrong.");
}

std::string GameServer::stateOf(int64 userNo) {
  auto write = [userNo](World& world) {
    const Account* account = world.find(userNo);
    return account ? writeStream(wireTypeOf<PropertyStorage>(), &account->state) : "";
  };
  return inside_->ask(write).value_or("");
}
