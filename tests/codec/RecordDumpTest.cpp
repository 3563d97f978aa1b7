#include <gtest/gtest.h>

#include "base/Files.h"
#include "codec/Payload.h"
#include "codec/RecordDump.h"
#include "records/messages/Connection.h"
#include "support/FullState.h"

// Returns the stream as a payload that is packed without compression.
static std::string storedPayload(const std::string& stream) {
  auto size = static_cast<uint16>(stream.size());
  auto bytesOf = [](auto number) { return std::string(reinterpret_cast<char*>(&number), sizeof number); };
  return bytesOf(int32{size + 5}) + '\x01' + bytesOf(size) + bytesOf(static_cast<uint16>(~size)) + stream;
}

TEST(RecordDump, givesBackTheBytesOfAnyWriter) {
  for (const auto& file : std::filesystem::directory_iterator("tests/codec/samples")) {
    if (file.path().extension() != ".nrbf") continue;
    std::string stream = readFile(file.path()).value();
    for (const std::string& bytes : {stream, packStream(stream), storedPayload(stream)})
      EXPECT_TRUE(dumpedBytes(dumpText(bytes, Secrets::Shown)) == bytes) << file.path();
  }
}

TEST(RecordDump, needsOnlyTheValuesOfOurOwnFiles) {
  auto state = makeFullState();
  eachPart([&](const auto& part) {
    std::string bytes = writeMember(*state, part.name), text = dumpText(bytes, Secrets::Shown);
    EXPECT_EQ(text.find("\n#"), text.npos) << part.name;
    EXPECT_TRUE(dumpedBytes(text) == bytes) << part.name;
  });
}

TEST(RecordDump, writesAValueThatWasChanged) {
  std::string text = dumpText(readFile("tests/codec/samples/list-records.nrbf").value(), Secrets::Masked);
  text.replace(text.find("= 12"), 4, "= 13");
  VersionSuccessResPacket changed;
  ASSERT_TRUE(readStream(dumpedBytes(text), wireTypeOf<VersionSuccessResPacket>(), &changed));
  EXPECT_EQ(changed.CommonDataVersions[0].Version, 13);
}

TEST(RecordDump, givesNoSecretAway) {
  ConnectReqPacket request{.Guid = "the key"};
  std::string payload = storedPayload(writeStream(wireTypeOf<ConnectReqPacket>(), &request));
  EXPECT_EQ(dumpText(payload, Secrets::Masked),
            "# payload\nConnectReqPacket\n  Guid: string = ***\n  Language: Language = KOREAN (0)\n");
  EXPECT_THROW(dumpText("no record", Secrets::Masked), RecordTextError);
}
