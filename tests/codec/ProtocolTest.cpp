#include <gtest/gtest.h>

#include "codec/Protocol.h"
#include "codec/WireType.h"

TEST(Protocol, answersFollowTheirRequests) {
  for (const auto& message : messages()) {
    SCOPED_TRACE(message.name);
    std::string base(message.name.substr(0, message.name.rfind('_')));
    int32 request = static_cast<int32>(message.id) - (message.name.ends_with("_RES")    ? 1
                                                      : message.name.ends_with("_FAIL") ? 2
                                                                                        : 0);
    if (request == static_cast<int32>(message.id)) continue;
    ASSERT_TRUE(findMessage(request));
    EXPECT_EQ(findMessage(request)->name, base + "_REQ");
    EXPECT_NE(message.busy, Message::Shows);
  }
}

TEST(Protocol, everyRecordIsKnownToTheCodec) {
  for (const auto& message : messages()) {
    if (message.record.empty()) continue;
    EXPECT_TRUE(findWireType(message.record)) << message.record;
    if (message.name.ends_with("_FAIL")) {
      EXPECT_EQ(findWireType(message.record)->fields.at(0).type->name, "PACKET_RESULT") << message.record;
    }
  }
  EXPECT_EQ(findMessage(static_cast<int32>(messages().front().id) - 1), nullptr);
  EXPECT_EQ(findMessage(static_cast<int32>(messages().back().id) + 1), nullptr);
  EXPECT_EQ(findMessage(84)->record, "");
  EXPECT_EQ(nameOf(protocolOf<ConnectDevilChallengegNotifyPacket>()), "CONNECT_DEVIL_CHALLENGE_NOTIFY");
}
