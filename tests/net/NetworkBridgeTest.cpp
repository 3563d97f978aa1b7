#include <gtest/gtest.h>

#include <latch>

#include "Peer.h"
#include "base/Random.h"
#include "net/NetworkBridge.h"

namespace {

using enum NetworkEvent;

class NetworkBridgeTest : public testing::Test {
 protected:
  NetworkBridgeTest() {
    heardEvents = bridge.NetworkStatusChangedEvent.subscribe([this](NetworkEvent event) {
      events.push_back(event);
      eventTimes.push_back(now);
    });
  }

  // Runs one frame. Only `seconds` count as passed time, so a slow network thread can't cause timeouts.
  void frame(double seconds = 0) {
    now += seconds;
    bridge.Update(now);
    if (bridge.IsConnected())
      bridge.Receive([this](const Packet& packet) {
        messages.push_back({packet.protocol, std::string(packet.payload)});
      });
  }
  bool happens(NetworkEvent event) {
    return eventually([&] {
      frame();
      return !events.empty() && events.back() == event;
    });
  }
  void connect() {
    bridge.Connect("127.0.0.1", peer.port());
    ASSERT_TRUE(happens(Connected));
    ASSERT_TRUE(eventually([&] { return peer.accept(); }));
  }

  SystemClock clock;
  Network network{clock};
  Peer peer;
  NetworkBridge bridge{network};
  Subscription heardEvents;
  double now = 0;
  std::vector<NetworkEvent> events;
  std::vector<double> eventTimes;
  std::vector<Said> messages;
};

TEST_F(NetworkBridgeTest, hearsWhatComesInPieces) {
  connect();
  Random random(3);
  std::vector<Said> said;
  std::string bytes;
  for (int i = 0; i < 200; ++i) {
    said.push_back({i, std::string(static_cast<std::size_t>(random.range(0, i % 20 ? 100 : 30'000)), 'a')});
    bytes += Peer::frames(said.back());
  }
  for (std::string_view rest = bytes; !rest.empty();) {
    auto piece = rest.substr(0, static_cast<std::size_t>(random.range(1, 9000)));
    peer.say(piece);
    rest.remove_prefix(piece.size());
    frame();
  }
  EXPECT_TRUE(eventually([&] {
    frame();
    return messages.size() == said.size();
  }));
  EXPECT_EQ(messages, said);
}

TEST_F(NetworkBridgeTest, sendsInOrderHoweverMuch) {
  connect();
  std::vector<Said> sent;
  for (int i = 0; i < 1000; ++i) {  // 13 MB; a connection that has to hold back more than 16 MB is closed
    sent.push_back({i, std::string(static_cast<std::size_t>(i % 10 ? i : 131'062), 'b')});
    EXPECT_TRUE(bridge.Send({i, 0, sent.back().payload}));
  }
  EXPECT_FALSE(bridge.Send({1, 0, std::string(131'063, 'b')}));
  EXPECT_TRUE(eventually([&] { return peer.heard().size() == sent.size(); }));
  EXPECT_EQ(peer.heard(), sent);
}

TEST_F(NetworkBridgeTest, lastWordsAreHeardBeforeTheEnd) {
  connect();
  peer.say({59, "blocked"});
  ASSERT_TRUE(peer.hangUpAndWait());
  frame();
  EXPECT_EQ(messages, (std::vector<Said>{{59, "blocked"}}));
  EXPECT_EQ(events, std::vector{Connected});
  EXPECT_TRUE(happens(Disconnected));
  EXPECT_FALSE(bridge.Send({1, 0, "x"}));
}

TEST_F(NetworkBridgeTest, renewsALostConnectionOnce) {
  connect();
  peer.hangUp();
  EXPECT_TRUE(happens(Disconnected));
  EXPECT_TRUE(happens(Connected));
  ASSERT_TRUE(eventually([&] { return peer.accept(); }));
  bridge.Send({12, 0, "again"});
  EXPECT_TRUE(eventually([&] { return peer.heard() == std::vector<Said>{{12, "again"}}; }));

  peer.refuse();
  peer.hangUp();
  EXPECT_TRUE(happens(NotConnected));
  for (int i = 0; i < 20; ++i) frame(1);
  EXPECT_EQ(events, (std::vector{Connected, Disconnected, Connected, Disconnected, NotConnected}));
}

TEST_F(NetworkBridgeTest, triesOnWhileTheDeviceIsOffTheNet) {
  connect();
  bridge.reachable = [](const std::string&) { return false; };
  peer.refuse();
  peer.hangUp();
  EXPECT_TRUE(happens(Disconnected));
  double lost = now;
  auto pass = [&](NetworkEvent event) {
    return eventually([&] {
      frame(0.05);
      return events.back() == event;
    });
  };
  // The client tries after 0, 2, 6 and 12 seconds, and reports the third failure.
  EXPECT_TRUE(pass(NotConnected));
  EXPECT_GE(now - lost, 6);
  EXPECT_LT(now - lost, 8.2);
  peer.listen();
  EXPECT_TRUE(pass(Connected));
  EXPECT_GE(now - lost, 12);
}

TEST_F(NetworkBridgeTest, aFirstAttemptThatFailsOffTheNetIsReported) {
  bridge.reachable = [](const std::string&) { return false; };
  peer.refuse();
  bridge.Connect("127.0.0.1", peer.port());
  EXPECT_TRUE(happens(NotConnected));  // the bridge only tries again after a lost connection
}

TEST_F(NetworkBridgeTest, anAttemptWithoutAnAnswerIsReportedButMaySucceedLater) {
  std::latch held(1), released(1);
  const auto caller = network.connect("127.0.0.1", peer.port(), {.opened = [&] {
                                        held.count_down();
                                        released.wait();  // holds up the network's thread
                                      }});
  held.wait();
  bridge.Connect("127.0.0.1", peer.port());
  frame(1.9);
  EXPECT_EQ(events, std::vector<NetworkEvent>());
  frame(0.2);
  EXPECT_EQ(events, std::vector{NotConnected});
  released.count_down();
  EXPECT_TRUE(happens(Connected));
}

TEST_F(NetworkBridgeTest, aLinkThatIsClosedDuringItsLookupNeverConnects) {
  connect();
  auto link = std::make_shared<std::shared_ptr<Link>>();
  auto hasEnded = std::make_shared<std::atomic<bool>>(false);
  // Handlers run on the network's thread, so the lookup can't end before the link is closed.
  const auto caller = network.connect("127.0.0.1", peer.port(), {.opened = [=, this] {
                                        *link = network.connect("localhost", peer.port(),
                                                                {.closed = [=] { *hasEnded = true; }});
                                        (*link)->close();
                                      }});
  ASSERT_TRUE(eventually([&] { return peer.accept(); }));
  ASSERT_TRUE(eventually([&] { return hasEnded->load(); }));
  std::this_thread::sleep_for(std::chrono::milliseconds(100));  // a wrong connection would arrive by then
  EXPECT_FALSE(peer.accept());
}

TEST_F(NetworkBridgeTest, brokenStreamEndsTheConnection) {
  connect();
  peer.say({1, "good"});
  peer.say(std::string("\x09\0\0\0\0\0\0\0\0\0", 10));
  EXPECT_TRUE(happens(Disconnected));
  EXPECT_EQ(messages, (std::vector<Said>{{1, "good"}}));
}

TEST_F(NetworkBridgeTest, newConnectionTakesThePlaceOfTheOld) {
  connect();
  Peer other;
  bridge.Connect("127.0.0.1", other.port());
  EXPECT_TRUE(eventually([&] { return peer.left(); }));
  EXPECT_TRUE(eventually([&] {
    frame();
    return events == std::vector{Connected, Connected};
  }));
}

TEST_F(NetworkBridgeTest, endsWhileMuchIsGoingOn) {
  connect();
  for (int i = 0; i < 50; ++i) {
    bridge.Send({i, 0, std::string(100'000, 'x')});
    peer.say({i, std::string(3000, 'y')});
  }
}

}  // namespace
