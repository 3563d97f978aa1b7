#include <gtest/gtest.h>

#include "codec/Deflate.h"
#include "codec/Payload.h"
#include "records/messages/Connection.h"

static const ConnectReqPacket sent{.Guid = "key", .Language = Language::GERMAN};

static std::string length(int32 value) { return {reinterpret_cast<const char*>(&value), sizeof value}; }
static std::string packed(std::string_view compressed) {
  return length(static_cast<int32>(compressed.size())) + std::string(compressed);
}

TEST(Payload, carriesOneRecord) {
  std::string packet = writePayload(sent);
  std::string_view left = packet;
  ConnectReqPacket received;
  ASSERT_TRUE(readPayload(left, received));
  EXPECT_EQ(received.Guid, "key");
  EXPECT_EQ(received.Language, Language::GERMAN);
  EXPECT_FALSE(readPayload(left, received));
  EXPECT_TRUE(received.Guid.absent());
}

TEST(Payload, whenBrokenGivesTheEmptyRecord) {
  const std::string good = writePayload(sent);
  const struct {
    const char* what;
    std::string bytes;
    std::size_t left;
  } cases[] = {
      {"no payload", "", 0},
      {"half a length", "\x10\x01", 2},
      {"a negative length", length(-1) + "behind", 6},
      {"more than there is", length(7) + "behind", 6},
      {"above 4 MiB", length((4 << 20) + 1) + std::string((4 << 20) + 1, 'x'), (4 << 20) + 1},
      {"no DEFLATE data", packed("\xFF\xFF\xFF\xFF") + "behind", 6},
      {"no stream", packed(deflate("no stream")) + "behind", 6},
      {"half a stream", packed(deflate(inflate(good.substr(4))->substr(0, 150))) + "behind", 6},
      {"more than 16 MiB inflated", packed(deflate(std::string((16 << 20) + 1, '\0'))) + "behind", 6},
      {"another record", writePayload(ReconnectReqPacket{.Guid = "key"}) + "behind", 6},
  };
  for (const auto& broken : cases) {
    SCOPED_TRACE(broken.what);
    std::string_view left = broken.bytes;
    ConnectReqPacket received = sent;
    EXPECT_FALSE(readPayload(left, received));
    EXPECT_TRUE(received.Guid.absent());
    EXPECT_EQ(received.Language, Language::KOREAN);
    EXPECT_EQ(left.size(), broken.left);
  }
}
