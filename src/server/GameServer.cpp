#include "server/GameServer.h"

#include <fmt/format.h>
#include <sys/resource.h>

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
#include "server/FairQueue.h"
#include "server/Seeds.h"
#include "server/TextService.h"
#include "server/Translator.h"
#include "server/World.h"

namespace {

// Returns how many connections without a login each port may keep, so that there is always room for players.
std::size_t roomForGuests() {
  constexpr rlim_t plenty = 1024, ports = 3;
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);
  getrlimit(RLIMIT_NOFILE, &files);
  return std::min(plenty, files.rlim_cur / (2 * ports));
}

}  // namespace

// All rules run on one thread. It handles the received requests, stores the changes, and then sends the
// answers. So players never pay for something that a crashed server has forgotten.
struct GameServer::Inside {
  using Job = std::function<void(World&)>;

  Inside(const Settings& settings, const Clock& clock)
      : settings(settings), clock(clock), ports(settings.ports), database(settings.data / "server.db") {
    network.emplace(clock);
    lookup.emplace(mostGuests);
    translation.emplace(mostGuests);
    open("game", ports.game, [&](int port) {
      return network->listen(port, [this](std::shared_ptr<Link> link) { return welcome(std::move(link)); });
    });
    open("lookup", ports.lookup, [&](int port) {
      return lookup->listen(
          port, [address = fmt::format("127.0.0.1:{}", ports.game)](std::string_view) { return address; });
    });
    open("translation", ports.translation, [&](int port) {
      return translation->listen(port, [this](std::string_view question) { return translate(question); });
    });
    writeFile(settings.data / "ports",
              fmt::format("{} {} {}\n", ports.lookup, ports.game, ports.translation));
    thread = std::thread([this] { run(); });
  }

  ~Inside() {
    lookup.reset();
    translation.reset();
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
    if (!port) throw std::runtime_error(fmt::format("the {} port {} can't be used", what, wanted));
  }

  // Callable from any thread

  void post(Job job) {
    std::lock_guard lock(mutex);
    if (ending || ended) return;
    jobs.push_back(std::move(job));
    came.notify_one();
  }

  // Runs `question` on the server's thread and returns its answer; nothing if it throws or the server has
  // ended. Don't call this on the server's thread: it would wait for itself.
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

  // On the translation's thread

  std::optional<std::string> translate(std::string_view question) {
    if (!translator)
      ask([this](World& world) {
        translator.emplace(world.tableStore);
        return "";
      });
    return translator ? std::optional(translator->answer(question)) : std::nullopt;
  }

  // On the network's thread

  LinkHandlers welcome(std::shared_ptr<Link> link) {
    auto session = std::make_shared<Session>(std::move(link));
    post([=, this](World&) { admit(session); });
    return {.received = [=, this](const Packet& packet) { take(session, packet); },
            .closed = [=, this] { post([=](World&) { session->ended = true; }); }};
  }

  // A small message can be as much work as a large one, so it counts as 4 KiB.
  static std::size_t weightOf(std::string_view payload) {
    return std::max<std::size_t>(payload.size(), 4 << 10);
  }

  void take(const std::shared_ptr<Session>& session, const Packet& packet) {
    constexpr std::size_t mostOfPlayer = 8 << 20, mostOfGuest = 1 << 20;
    if ((session->waiting += weightOf(packet.payload)) > (session->loggedIn ? mostOfPlayer : mostOfGuest))
      return session->close();
    ++unansweredMessages;
    post([=, this,
          request = FairQueue::Request{packet.protocol, std::string(packet.payload)}](World&) mutable {
      session->heardAt = clock.seconds();
      queue.add(*session, std::move(request));
    });
  }

  // On the server's thread

  // If there are too many connections without a login, closes the oldest one.
  void admit(const std::shared_ptr<Session>& session) {
    sessions.insert(session);
    std::erase_if(guests, [](const auto& guest) { return guest->ended || guest->account; });
    guests.push_back(session);
    if (guests.size() <= mostGuests) return;
    guests.front()->close();
    guests.pop_front();
  }

  void seeOff(World& world) {
    std::erase_if(sessions, [&](const std::shared_ptr<Session>& session) {
      if (!session->ended || queue.waits(*session)) return false;
      if (session->account) world.logOut(*session->account);
      return true;
    });
  }

  void run() {
    try {
      try {
        serve();
      } catch (const Database::Damaged& damage) {
        if (!sessions.empty()) throw;  // clients are connected: the next start uses the copy
        database.goBackToCopy(damage.what());
        serve();
      }
    } catch (const std::exception& error) {
      logError("the game server has stopped: {}", error.what());
    }
    {
      std::lock_guard lock(mutex);
      ended = true;
      jobs.clear();
    }
    network.reset();  // otherwise, clients would wait for answers that never come
  }

  void serve() {
    World world(database, TableStore(settings.tables, settings.data / "tables"), clock, settings.seed);
    auto areas = makeAreas(world);
    auto isPlayed = [](auto& entry) { return !entry.second->token.empty(); };
    if (std::ranges::all_of(world.accounts, isPlayed)) seedWorld(world);  // it's new, or its extras are lost
    while (work(world)) {
    }
  }

  // Does one round of work. Returns false if it was the last one.
  bool work(World& world) {
    using std::chrono::milliseconds;
    constexpr milliseconds idle(200), untilSomebodyReads(5);
    // Each message sent costs time. With many players, rounds are fewer, and each sends more at once.
    constexpr int playersPerMillisecond = 16;
    const auto players =
        std::ranges::count_if(sessions, [](auto& session) { return session->account != nullptr; });
    if (!busy) std::this_thread::sleep_for(milliseconds(players / playersPerMillisecond));

    std::unique_lock lock(mutex);
    if (!busy)
      came.wait_for(lock, unansweredMessages > 0 ? untilSomebodyReads : idle,
                    [this] { return ending || !jobs.empty(); });
    if (ending && jobs.empty() && !busy) return false;
    std::vector<Job> now = std::exchange(jobs, {});
    lock.unlock();

    world.passTime();
    for (Job& job : now) job(world);
    seeOff(world);
    int handled = 0;
    busy = queue.serve([&](Session& session, const FairQueue::Request& request) {
      session.waiting -= weightOf(request.payload);
      ++handled;
      // Skips requests of a client that has left before its login: nobody would get the answers.
      if (!session.account && session.ended) return;
      const bool wasLoggedIn = session.account;
      const std::size_t written = database.uncommitted(), said = session.said();
      world.requests.handle(session, request.protocol, request.payload);
      if (database.uncommitted() == written || session.said() == said) return;
      if (!world.requests.isUrgent(request.protocol)) session.waitForDisk(said);
      const bool isLogin = !wasLoggedIn && session.account;
      mustSync |= !isLogin;
    });
    seeOff(world);
    const bool isStored = database.commit(mustSync);
    if (isStored) mustSync = false;
    for (auto& session : sessions) session->flush(isStored);
    unansweredMessages -= handled;
    return true;
  }

  const Settings settings;
  const Clock& clock;
  ServerPorts ports;
  const std::size_t mostGuests = roomForGuests();

  std::mutex mutex;
  std::condition_variable came;
  std::vector<Job> jobs;
  bool ending = false;
  std::atomic<bool> ended = false;
  std::atomic<int> unansweredMessages = 0;

  // While the server runs, only its thread uses these.
  Database database;
  std::set<std::shared_ptr<Session>> sessions;
  std::deque<std::shared_ptr<Session>> guests;  // oldest first
  FairQueue queue;
  bool busy = false;
  bool mustSync = false;  // a power cut may undo logins, but no other answered request

  // Created on the server's thread, then only used by the translation's thread.
  std::optional<Translator> translator;

  std::thread thread;
  std::optional<Network> network;
  std::optional<TextService> lookup, translation;
};

GameServer::GameServer(Settings settings, const Clock& clock) {
  try {
    inside_ = std::make_unique<Inside>(settings, clock);
  } catch (const FolderLock::Taken&) {
    ServerPorts ports;
    std::istringstream(readFile(settings.data / "ports").value_or("")) >> ports.lookup >> ports.game >>
        ports.translation;
    throw Running(fmt::format("another server uses {}", settings.data.string()), ports);
  }
}
GameServer::~GameServer() = default;

const ServerPorts& GameServer::ports() const { return inside_->ports; }
int GameServer::unansweredMessages() const { return inside_->ended ? 0 : inside_->unansweredMessages.load(); }

std::optional<std::string> GameServer::keyOf(const std::string& player) {
  auto key = inside_->ask([&](World& world) {
    Account* account = world.findKey(seededKey(player));  // the player may have been renamed
    if (!account) account = world.findName(player);
    return account ? account->key : "";
  });
  return key == "" ? std::nullopt : key;
}

void GameServer::takeBack(const std::string& key, int64 userNo) {
  inside_->post([=](World& world) { world.takeBack(key, userNo); });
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
