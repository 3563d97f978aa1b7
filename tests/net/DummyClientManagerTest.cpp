#include <mutex>

#include "NetGame.h"
#include "base/Files.h"
#include "net/DummyClientManager.h"
#include "records/messages/LoginData.h"

namespace {

// A server that lets every bot in.
class Crowd {
 public:
  explicit Crowd(Network& network) {
    port = network.listen(0, [this](std::shared_ptr<Link> link) {
      return LinkHandlers{.received = [this, link](const Packet& packet) { answer(*link, packet); }};
    });
  }
  std::vector<std::string> arrivals() {
    std::lock_guard lock(mutex_);
    std::vector<std::string> sorted = arrivals_;
    std::ranges::sort(sorted);
    return sorted;
  }
  int port = 0;

 private:
  void answer(Link& link, const Packet& packet) {
    std::lock_guard lock(mutex_);
    std::string_view payload = packet.payload;
    auto say = [&]<class Answer>(const Answer& answer, int32 seqNo) {
      EXPECT_TRUE(link.send({static_cast<int32>(protocolOf<Answer>()), seqNo, writePayload(answer)}));
    };
    if (CreateUserReqPacket create; packet.protocol == 6 && readPayload(payload, create)) {
      arrivals_.push_back("new " + create.Name.str());
      say(CreateUserSuccessResPacket{.Guid = "key of " + create.Name.str()}, 0);
    }
    if (ConnectReqPacket connect; packet.protocol == 9 && readPayload(payload, connect)) {
      arrivals_.push_back(connect.Guid);
      // Sends the messages in the wrong order. Bots read them by sequence number, so account 3 is read last
      // and replaces the others.
      for (int32 number : {1, 3, 2}) {
        auto account = std::make_shared<UserProperty>();
        account->UserNo = number;
        say(ConnectUserNotifyPacket{account}, number);
      }
    }
  }

  std::mutex mutex_;
  std::vector<std::string> arrivals_;
};

class DummyClientManagerTest : public NetGame {
 protected:
  SystemClock time;
  Network network{time};
};

TEST_F(DummyClientManagerTest, botsLogInWithTheirAccounts) {
  Crowd crowd(network);
  begin();
  NetworkSettings settings{.gamePort = crowd.port, .bots = 20};
  auto keys = folder / "keys";
  writeFile(keys, "first\nsecond\n");
  std::vector<std::string> expected = {"first", "second"};
  for (int i = 3; i <= 20; ++i)
    for (const char* arrival : {"new bot", "key of bot"}) expected.push_back(arrival + std::to_string(i));
  std::ranges::sort(expected);

  DummyClientManager bots(network, settings, keys);
  auto done = [&] {
    bots.Update(0);
    return crowd.arrivals().size() == expected.size() && bots.clients()[1].state().UserNo() == 3;
  };
  EXPECT_TRUE(eventually(done));
  EXPECT_EQ(crowd.arrivals(), expected);
  EXPECT_EQ(std::ranges::count(readFile(keys).value_or(""), '\n'), 20);
}

}  // namespace
