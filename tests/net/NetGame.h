// A game without a window. The test plays its server.
#pragma once

#include <gtest/gtest.h>

#include "Peer.h"
#include "app/Application.h"
#include "app/DataGame.h"
#include "app/ObjectPool.h"
#include "app/Popup.h"
#include "app/SocialManager.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "net/BinaryLog.h"
#include "net/DataPlay.h"
#include "net/DataServer.h"
#include "net/NetworkManager.h"
#include "records/messages/Connection.h"
#include "support/TestFolder.h"

// A clock whose time zone can change, as summer time does.
struct ZonedClock : SteppedClock {
  DateTime localTime() const override { return utcTime().addHours(zoneHours); }
  DateTime utcTime() const override { return SteppedClock::localTime(); }
  double zoneHours = 0;
};

class NetGame : public testing::Test {
 protected:
  NetGame() {
    templates.load("assets/templates");
    engine.templates = &templates;
  }

  // Adds the managers that a login needs.
  void begin() { begin({.lookupPort = nobody.number()}); }
  void begin(NetworkSettings settings) {
    addManager<Application>(engine, "Application", Settings{.data = folder}, clock, [this] { ++quits; });
    addManager<DataGame>(engine, "DataGame").Load();
    addManager<ObjectPool>(engine, "ObjectPool");
    addManager<DataServer>(engine, "DataServer");
    addManager<PopupManager>(engine, "PopupManager");
    addManager<Popup>(engine, "Popup");
    settings.gamePort = hasUsualServer ? server.port() : 0;
    addManager<NetworkManager>(engine, "NetworkManager", settings);
    addManager<BinaryLog>(engine, "BinaryLog");
    addManager<DataPlay>(engine, "DataPlay");
    frame();
    ObjectPool::Instance->CreatePool("Notify", 3);
    for (int i = 0; i < 4; ++i) frame();
  }

  void frame(double seconds = 0.001) {
    clock.step(seconds);
    engine.update(seconds);
    engine.finish(nullptr);
  }
  // Waits in real time for the network's thread. No game time passes.
  template <class Condition>
  bool comes(Condition condition) {
    return eventually([&] {
      frame(0);
      return condition();
    });
  }

  // Gives everything that might still happen enough time.
  void rest() {
    for (int i = 0; i < 50; ++i) {
      frame();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
  }

  // Returns the next request, which must be of this type.
  template <class Request>
  Request heard() {
    bool found = comes([&] { return !server.heard().empty(); });
    EXPECT_TRUE(found) << Request::recordName;
    if (!found) return {};
    EXPECT_EQ(nameOf(static_cast<PROTOCOL>(server.heard().front().protocol)), nameOf(protocolOf<Request>()));
    return server.take<Request>();
  }
  template <class Answer>
  void say(const Answer& answer) {
    server.say(answer);
  }

  // Connects to the server's usual address after ten seconds, because there is no lookup service.
  void connect() {
    NetworkManager::Instance->ConnectToServer();
    frame(10);
    ASSERT_TRUE(comes([&] { return server.accept(); }));
  }
  // Returns an answer with the versions of the client's own tables, so that it downloads none.
  VersionSuccessResPacket versions() const {
    VersionSuccessResPacket answer;
    for (int32 table = 1; table <= static_cast<int32>(CommonDataType::COUNT); ++table) {
      auto type = static_cast<CommonDataType>(table);
      answer.CommonDataVersions.push_back({DataGame::Instance->store().version(type), type});
    }
    return answer;
  }
  void logIn() {
    DataGame::Instance->clientStoredData.Guid = "key";
    connect();
    heard<VersionReqPacket>();
    say(versions());
    heard<ConnectReqPacket>();
    say(ConnectSuccessResPacket{.ServerTime = DateTime(2026, 1, 2), .ResumeToken = "first"});
    ASSERT_TRUE(comesOn(DateTime(2026, 1, 2)));
  }
  // Waits for an answer that sets the server's clock to this day.
  bool comesOn(DateTime day) {
    return comes([=] { return DataServer::Instance->GetServerTime().date() == day; });
  }

  bool shows(std::string_view node) { return engine.findShown(node) != nullptr; }

  TestFolder folder{"vorn-net"};
  ZonedClock clock;
  Templates templates;
  int quits = 0;
  bool hasUsualServer = true;  // the client uses it if the lookup service doesn't answer
  HeldPort nobody;
  Peer server;
  Engine engine;
};
