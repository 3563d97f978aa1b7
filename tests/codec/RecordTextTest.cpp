#include <gtest/gtest.h>

#include "codec/RecordText.h"
#include "records/messages/Connection.h"

template <class Record>
static std::string read(std::string_view text) {
  Record record;
  readRecordText(text, wireTypeOf<Record>(), &record);
  return recordText(wireTypeOf<Record>(), &record, Secrets::Shown);
}

TEST(RecordText, masksSecrets) {
  ReconnectReqPacket request{.Guid = "the key", .ResumeToken = "the token", .PacketVer = "0.55"};
  std::string masked = recordText(wireTypeOf<ReconnectReqPacket>(), &request);
  EXPECT_EQ(masked,
            "ReconnectReqPacket\n  Guid: string = ***\n  ResumeToken: string = ***\n"
            "  PacketVer: string = \"0.55\"\n");
  EXPECT_THROW(read<ReconnectReqPacket>(masked), RecordTextError);
}

TEST(RecordText, keepsEverySign) {
  ClientLogReqPacket line{.ClientLog = "a \"b\" \\ c\n\t\x01 ü, the same object as x"};
  std::string text = recordText(wireTypeOf<ClientLogReqPacket>(), &line);
  EXPECT_EQ(read<ClientLogReqPacket>(text), text);
}

TEST(RecordText, namesTheLineThatIsWrong) {
  const char* cases[] = {
      "ClientLogReqPacket\n  LogType: int32 = 1\n  Wrong: int32 = 1",
      "ClientLogReqPacket\n  LogType: int32 = 1\n  LogValue1: int32 = 1",
      "ClientLogReqPacket\n  LogType: int32 = 1\n  LogValue1: int64 = one",
      "ClientLogReqPacket\n  LogType: int32 = 1\n  ClientLog: string = \"open",
      "ClientLogReqPacket\n  LogType: int32 = 1\n      LogValue1: int64 = 1",
  };
  for (std::string_view text : cases) {
    try {
      read<ClientLogReqPacket>(text);
      ADD_FAILURE() << text;
    } catch (const RecordTextError& error) {
      EXPECT_TRUE(std::string_view(error.what()).starts_with("line 3: ")) << error.what();
    }
  }
}
