#include <gtest/gtest.h>

#include "codec/Protocol.h"
#include "codec/WireType.h"

TEST(Protocol, answersFollowTheirRequests) {
  for (const auto& message : messages()) {
    if (message.role() != Message::Answers && message.role() != Message::Refuses) continue;
    SCOPED_TRACE(message.name);
    const Message* request = findMessage(static_cast<int32>(message.request()));
    ASSERT_TRUE(request);
    EXPECT_EQ(request->name, std::string(message.name.substr(0, message.name.rfind('_'))) + "_REQ");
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
