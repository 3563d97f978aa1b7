// A player for one test, with a few tables, scripted chance, and a clock that the test sets.
//
//   TEST_F(PlayerFixture, enhancesPets) {
//     begin({{PET, "data_id=1; available=y; max_level=5; base_cost=5; cost_grocery_id=7"}});
//     player().GiveReward({ItemType::PET, 1});
//     own(7, 5);                                                   // five of the grocery with the id 7
//     chance().script({0.5});                                      // the next rolls, from 0 to 1
//     EXPECT_EQ(raised(Player::OnPetChanged, [] { player().LevelUpPet(1, 1); }), 1);
//     player().LevelUpPet(1, 1);
//     EXPECT_EQ(told(), "TEXT_NOTIFICATION_NOT_ENOUGH_GROCERY");   // texts without a row show their alias
//     passTime(60);
//   }
//
// PlayerAccess.h is included: use player(), store(), account(), tables() and serverTime(). It is Saturday,
// 2026-03-14, at noon. Requests go nowhere until the test calls online(). Then heard<Request>() returns them,
// and say(answer) answers.
#pragma once

#include <gtest/gtest.h>

#include "app/Application.h"
#include "app/ObjectPool.h"
#include "app/Popup.h"
#include "app/SceneUtil.h"
#include "app/SocialManager.h"
#include "base/Files.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/View.h"
#include "engine/widgets/Label.h"
#include "net/BinaryLog.h"
#include "net/DataPlay.h"
#include "net/DataServer.h"
#include "net/NetworkManager.h"
#include "net/Peer.h"
#include "player/ContentsNotification.h"
#include "player/PlayerAccess.h"
#include "player/account/PostOffice.h"
#include "player/shop/IAPManager.h"
#include "player/social/Guild.h"
#include "support/TableFixture.h"
#include "support/TestFolder.h"

class PlayerFixture : public testing::Test {
 protected:
  PlayerFixture() {
    templates.read(
        "<templates><template name='Notify'><text name='Text'/></template>"
        "<template name='NetworkLoading'/><template name='CommonPopup'/><template name='SceneFade'/>"
        "<template name='Loading'/></templates>",
        "test");
    engine.templates = &templates;
  }

  // Hides errors about missing rules, because a test's tables contain only the rules that it needs.
  const LogCapture log{[](LogLevel, std::string_view line) {
    if (!line.starts_with("GetRuleServer")) fmt::print(stderr, "{}\n", line);
  }};

  // Starts the game's managers with these tables. All other tables have no rows, except for one text. Put
  // texts into "text_client", with columns such as alias and en.
  void begin(TestTables tables = {}) {
    std::filesystem::create_directories(folder / "tables");
    auto write = [&](const std::string& name, std::string_view rows) {
      writeFile(folder / "tables" / (name + ".xml"), documentOf(rows));
    };
    for (const char* texts : {"text_client", "text_preload"}) write(texts, "alias=TEXT; en=text");
    for (const auto& [name, rows] : tables) write(name, rows);
    beginWith({.assets = folder, .tables = folder / "tables", .data = folder / "data", .language = "en"});
  }
  void beginWith(Settings settings) {
    add<Application>(std::move(settings), clock, [this] { left = true; });
    add<DataGame>().Load();
    add<ObjectPool>();
    add<PopupManager>();
    add<Popup>();
    add<SceneFadeController>();
    add<SocialManager>().IsInitialized = true;
    add<DataServer>();
    add<NetworkManager>(NetworkSettings{.lookupPort = 1, .gamePort = server.port()});
    add<BinaryLog>();
    add<DataPlay>();
    add<ContentsNotification>();
    add<Guild>();
    add<IAPManager>();
    add<Player>();
    add<PostOffice>();
    frames();
    ObjectPool::Instance->CreatePool("Notify", 8);
    frames(9);

    // The account of somebody who has already played.
    UserProperty& user = account();
    user.UserNo = 1;
    user.UserName = "Kim";
    user.MaxStageNo = user.CurrentStageNo = user.CurrentLeagueNo = 1;
    user.Created = serverTime().addDays(-30);
    store().AddHero(CreatureType::KNIGHT,
                    std::make_shared<HeroProperty>(
                        HeroProperty{.UserNo = 1, .Type = 1, .DataId = 1, .Level = 1, .EquipState = 1}));
    store().AddHeroStatus(std::make_shared<HeroStatusProperty>(HeroStatusProperty{.UserNo = 1, .DataId = 1}));
  }

  template <class T, class... Args>
  T& add(Args&&... args) {
    return engine.lasting().addLayer("Manager").add<T>(std::forward<Args>(args)...);
  }
  void frames(int count = 1) {
    for (; count > 0; --count) {
      engine.update(1.0 / 30);
      engine.finish(nullptr);
    }
  }

  void passTime(double seconds) { clock.step(seconds); }
  void setTime(DateTime now) { DataServer::Instance->SetServerTime(now); }
  static void own(int32 grocery, int64 count) {
    player().UpdateItem(ItemType::GROCERY, grocery, count, 0, true);
  }

  // Returns how often `call` raises the event.
  template <class... Args, class Call>
  int raised(Event<Args...>& event, Call&& call) {
    int times = 0;
    Subscription hearing = event.subscribe([&](Args...) { ++times; });
    call();
    return times;
  }
  static bool dot(NotificationType kind) {
    View::allDirty();  // needed because tests change the state without a Change object
    return ContentsNotification::Instance->IsContentsAvailable(kind);
  }

  // Returns the toasts since the last call, one line for each.
  std::string told() {
    std::string lines;
    Node& canvas = PopupManager::Instance->canvas(PopupManager::CanvasType::Top);
    for (int i = 0; i < 6; ++i) {
      Popup::Process();
      for (Node* child : std::vector(canvas.children())) {
        if (child->name != "Notify") continue;
        lines += (lines.empty() ? "" : "\n") + child->child("Text")->get<Label>()->text();
        ObjectPool::Instance->ReleaseObject(child);
      }
      frames(4);
    }
    return lines;
  }

  // Connects the game to a server that the test plays.
  void online() {
    NetworkManager::Instance->ConnectToServer();
    clock.step(10);
    engine.update(10);  // after 10 seconds, the game connects without a lookup
    engine.finish(nullptr);
    ASSERT_TRUE(comes([&] { return server.accept(); }));
    ASSERT_TRUE(comes([] { return isConnected(); }));
  }
  template <class Condition>
  bool comes(Condition condition) {
    return eventually([&] {
      frames();
      return condition();
    });
  }
  // Returns the next request of this type, and drops all others before it.
  template <class Request>
  Request heard() {
    auto& all = server.heard();
    bool found = comes([&] {
      server.heard();
      while (!all.empty() && all.front().protocol != static_cast<int32>(protocolOf<Request>()))
        all.erase(all.begin());
      return !all.empty();
    });
    EXPECT_TRUE(found) << Request::recordName;
    return found ? server.take<Request>() : Request{};
  }
  template <class Answer>
  void say(const Answer& answer) {
    server.say(answer);
  }

  // Declared before the engine, so that the folder exists until the engine has ended: the game may still save
  // then.
  TestFolder folder{"vorn-player"};
  SteppedClock clock;
  Templates templates;
  bool left = false;  // the game has asked to end
  Peer server;
  Engine engine;
};
