#include "start/Game.h"

#include <nlohmann/json.hpp>
#include <thread>

#include "app/AdMobManager.h"
#include "app/BlockDetector.h"
#include "app/DataGame.h"
#include "app/FirebaseCrashInit.h"
#include "app/LocalNotification.h"
#include "app/ObjectPool.h"
#include "app/ParticleEffectManager.h"
#include "app/Popup.h"
#include "app/ResourceManager.h"
#include "app/SceneUtil.h"
#include "app/SocialManager.h"
#include "app/SoundManager.h"
#include "app/StopWatch.h"
#include "base/Files.h"
#include "engine/text/Markup.h"
#include "net/BinaryLog.h"
#include "net/DataPlay.h"
#include "net/DataServer.h"
#include "net/DummyClientManager.h"
#include "net/NetworkManager.h"
#include "player/ContentsNotification.h"
#include "player/Player.h"
#include "player/account/PostOffice.h"
#include "player/shop/IAPManager.h"
#include "player/social/Guild.h"
#include "workshop/Autoplayer.h"
#include "workshop/Monkey.h"
#include "workshop/Showcase.h"
#include "workshop/Watchers.h"

// Starts a server in the player's folder, unless one is already running there or the player has named another
// server. A second game with --account uses the server of the first.
void Game::findServer(Options& options) {
  if (options.ownServer) {
    try {
      server_ = std::make_unique<GameServer>(GameServer::Settings{.data = options.settings.data / "server",
                                                                  .tables = builtFolder("tables"),
                                                                  .ports = options.ports,
                                                                  .otherPorts = true,
                                                                  .seed = options.seedOrAny()},
                                             shell_.clock());
      options.ports = server_->ports();
    } catch (const GameServer::Running& other) {
      options.ports = other.ports;
    }
    options.network.lookupPort = options.ports.lookup;
  }
  // If the lookup fails, the game connects to its own server at this port. 0: the player has named another
  // server, whose port only the lookup can tell.
  options.network.gamePort = options.ownServer ? options.ports.game : 0;
  options.network.translationPort = options.ports.translation;
}

void Game::playAs(const std::string& account) {
  auto key = server_ ? server_->keyOf(account) : GameServer::seededKey(account);
  if (!key) throw std::runtime_error("there is no player " + account);
  ClientStoredData& stored = DataGame::Instance->clientStoredData;
  stored.Guid = *key;
  // Skips the story, except for a new player.
  if (account != "new") {
    stored.FirstOpen = true;
    for (auto talk : {Reserved::PrologueTalkOver, Reserved::HuntingGroundTalkOver})
      stored.ReservedBoolValues[talk] = true;
  }
}

// Tells the game's own server who plays on this device. If the server has lost its files, it takes the player
// back.
void Game::bringHero() {
  if (!server_) return;
  PropertyStorage state(true);
  BinaryLog::Instance->snapshots().Load(state);
  server_->takeBack(DataGame::Instance->clientStoredData.Guid, state.UserNo());
}

// Sets the clock of a fast run to the game time at which the last fast run with this data folder ended, if
// that is later than now. Then adds `hoursLater`.
void Game::continueFastClock(const std::filesystem::path& data, double hoursLater) {
  auto* clock = dynamic_cast<SteppedClock*>(&shell_.clock());
  if (!clock) return;
  fastClock_ = data / "fast-clock";
  DateTime ended(std::atoll(readFile(fastClock_, 32).value_or("").c_str()));
  if (ended > clock->utcTime()) clock->step(ended.secondsSince(clock->utcTime()) + 1);
  clock->step(hoursLater * 3600);
}

// Locks the data folder, so that one game at a time uses it. With --account the game uses the subfolder
// as-NAME, and the player's own account stays untouched.
void Game::takeFolder(Options& options) {
  const auto own =
      options.account.empty() ? options.settings.data : options.settings.data / ("as-" + options.account);
  if (options.network.bots == 0) folder_.emplace(own);
  continueFastClock(options.settings.data, options.hoursClosed);
  findServer(options);
  options.settings.data = own;
}

// Shows the player why the game can't start. Creates only what is needed for this message.
void Game::refuseToStart(const char* alias, const std::string& why, Settings settings) {
  logError("the game can't start: {}", why);
  settings.leavesFilesAlone = true;
  add<Application>("Application", settings, shell_.clock(), [this] { shell_.quit(); });
  add<DataGame>("DataGame").Load();
  add<PopupManager>("PopupManager");
  add<Popup>("Popup");
  shell_.templates.make("Landscape", shell_.engine.scene());
  Popup::ShowOKCancel({.title = GetText("TEXT_CANT_START_TITLE"),
                       .content = GetText(alias, literal(why)),
                       .onOK = &Application::Quit,
                       .size = Popup::ExpandedSize});
  if (options_.shell.screen != Window::Screen::Shown && options_.steps.empty())
    shell_.quit();  // nobody can read the message
}

// Returns true if the server is still handling messages, so that no game time passes in a fast run. If the
// game doesn't wait for an answer, it first sleeps here until the server is ready, up to a second: with
// additional frames, a run with the same seed could end differently.
bool Game::isServerWorking() {
  constexpr int mostNaps = 5000;
  constexpr std::chrono::microseconds nap(200);
  if (!server_) return false;
  NetworkManager& network = *NetworkManager::Instance;
  for (int naps = 0; server_->unansweredMessages() > 0; ++naps) {
    if (network.IsWaiting() || naps == mostNaps) {
      network.KeepWaiting();
      return true;
    }
    std::this_thread::sleep_for(nap);
  }
  return false;
}

void Game::addManagers(const Options& options) {
  // A manager's constructor can use only the managers above it. Its Init() can use all of them.
  add<Application>("Application", options.settings, shell_.clock(), [this] { shell_.quit(); });
  add<ResourceManager>("ResourceManager");
  add<StopWatch>("StopWatch");
  add<FirebaseCrashInit>("FirebaseCrashInit");
  add<AdMobManager>("AdMobManager");
  add<SocialManager>("SocialManager");
  add<FaceBookInit>("FaceBookInit");
  add<LocalNotification>("LocalNotification");
  add<BlockDetector>("BlockDetector", shell_.clock());
  add<DataGame>("DataGame");
  add<SoundManager>("SoundManager");
  add<ObjectPool>("ObjectPool");
  add<ParticleEffectManager>("ParticleEffectManager");
  add<BinaryLog>("BinaryLog");
  add<DataPlay>("DataPlay");
  add<DataServer>("DataServer");
  add<ContentsNotification>("ContentsNotification");
  add<Guild>("Guild");
  add<Player>("Player");
  add<IAPManager>("IAPManager");
  add<PostOffice>("PostOffice");
  // Managers with visible nodes, from the lowest to the highest layer.
  add<PopupManager>("PopupManager");
  add<Popup>("Popup");
  add<NetworkManager>("NetworkManager", options.network);
  add<SceneFadeController>("SceneFadeController");
}

// `options_` keeps the options as they were given, while `options` gets the folder and the ports that this
// game really uses.
Game::Game(Options options) : shell_(options.shell), options_(options) {
  options.settings.leavesFilesAlone = !options.show.empty();
  try {
    if (options.show.empty()) takeFolder(options);
  } catch (const FolderLock::Taken& taken) {
    refuseToStart("TEXT_CANT_START_OPEN_ALREADY", taken.what(), options.settings);
    return;
  } catch (const std::exception& error) {
    refuseToStart("TEXT_CANT_START_FOLDER", error.what(), options.settings);
    return;
  }
  addManagers(options);
  running_ = true;

  AdMobManager::Instance->adsRemoved = [] { return Player::Instance->AdsRemoved(); };
  Random seeds(options.seedOrAny());
  for (Random* stream : {&Player::Instance->chance, &shell_.engine.visualRandom})
    stream->reseed(static_cast<uint64>(seeds.range(0, INT32_MAX)));
  if (!options.account.empty()) playAs(options.account);
  bringHero();

  shell_.works = [this] {
    return isServerWorking() || ResourceManager::Instance->GetLoadingProgressAll() < 1;
  };
  shell_.onlyListens = [] {
    return Player::Instance->ConnectSuccessReceived() && !NetworkManager::Instance->IsAboutToSend() &&
           ResourceManager::Instance->GetLoadingProgressAll() >= 1;
  };
  shell_.waits = [] { return NetworkManager::Instance->IsWaiting(); };
  if (options.show.empty())
    SceneUtil::Loading("Init", false);
  else
    Showcase::open(options.show, options.page);
}

Game::~Game() { leave(); }

bool Game::leave() {
  if (!std::exchange(running_, false)) return true;
  const bool saved = BinaryLog::Instance->Leave();
  if (!saved) logError("writing fails: this device doesn't have the latest changes");
  if (!fastClock_.empty()) writeFile(fastClock_, std::to_string(shell_.clock().utcTime().ticks()));
  return saved;
}

bool Game::run() {
  script().play(options_.steps);
  if (running_) {
    if (!options_.tour.pictures.empty()) return Tour(shell_, script(), options_.tour).walk() == 0;
    if (options_.fuzzActions > 0) {
      fuzz();
      return true;
    }
    if (options_.autoplay) autoplay();
  }
  shell_.run();
  return running_;
}

void Game::autoplay() {
  constexpr double mostMegabytes = 450;
  Watchers watchers(shell_.engine);
  const int errorsBefore = loggedErrors();
  auto isOver = [&] { return shell_.isOver() || loggedErrors() > errorsBefore; };
  Autoplayer player(script(), isOver, *options_.diary);
  if (options_.obeys)
    player.obey();
  else
    player.play();
  if (server_ && !shell_.quitting()) script().play("compare");
  const double memory = shell_.report().memoryMegabytes;
  if (options_.days > 0 && memory > mostMegabytes)
    logError("the game uses too much memory: {:.0f} MB", memory);
}

void Game::fuzz() {
  const uint64 seed = options_.seed.value_or(0);
  Watchers watchers(shell_.engine);
  try {
    Monkey(shell_.engine, script(), seed).play(options_.fuzzActions);
  } catch (const std::runtime_error& harm) {
    const std::filesystem::path finds = options_.finds();
    std::filesystem::create_directories(finds.parent_path());
    shell_.shot(finds.string() + ".png");
    const std::string account = options_.account.empty() ? "" : " --account " + options_.account;
    throw std::runtime_error(
        fmt::format("{}\nTo see it again: tools/in-empty-folder ./run{} --seed {} --fuzz {} --verbose\n"
                    "A picture and the player's folder: {}",
                    harm.what(), account, seed, options_.fuzzActions, finds.string()));
  }
}

std::string Game::report() {
  FrameReport report = shell_.report();
  nlohmann::ordered_json line{
      {"scene", shell_.engine.scene().name},    {"frames", report.frames},
      {"update_mean_ms", report.update.mean()}, {"update_99_ms", report.update.percentile99()},
      {"draw_mean_ms", report.draw.mean()},     {"draw_99_ms", report.draw.percentile99()},
      {"memory_mb", report.memoryMegabytes}};
  if (options_.days > 0) line["day"] = options_.days;
  if (options_.autoplay) line["stubborn_dots"] = options_.diary->stubbornDots();
  if (const Player& player = *Player::Instance; player.ConnectSuccessReceived()) {
    auto hero = player.GetMainHero();
    line["MaxStageNo"] = player.UserProperty().MaxStageNo;
    line["guide_quest"] = static_cast<int32>(Player::Instance->GetCurrentTutorialQuestId());
    line["hero_level"] = hero ? hero->Level : 0;
    line["gold"] = player.UserProperty().Gold;
    line["away_seconds"] = player.offlineReward.OfflineTime;
    line["diamonds"] = player.UserProperty().Diamond;
    line["played_seconds"] = player.getAchievementRepeatCount(AchievementDataId::PERMANENT_PLAY_TIME);
    if (options_.days > 0 && options_.report) line.update(options_.diary->ledger.close());
  }
  if (const DummyClientManager* bots = NetworkManager::Instance->bots())
    line["bots"] = {{"playing", bots->tally().playing},
                    {"uploads", bots->tally().uploads},
                    {"lost_uploads", bots->tally().lostUploads},
                    {"errors", bots->tally().errors}};
  return line.dump();
}
