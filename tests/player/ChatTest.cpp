#include "records/messages/Lottery.h"
#include "support/PlayerFixture.h"

namespace {

struct ChatTest : PlayerFixture {
  static Chat line(ChatType type, std::string content, int32 server = 0, ItemGrade grade = {}) {
    Chat chat;
    chat.Type = type;
    chat.Content = std::move(content);
    chat.ServerNo = server;
    chat.SystemMsgType = SystemMsgType::ACQUIRE_UPPER_SKILL;
    chat.ItemGrade = grade;
    return chat;
  }
  static std::string lines(ChatType type) {
    std::string all;
    for (const Chat& chat : *player().GetChatList(type)) all += chat.Content.str() + ";";
    return all;
  }
};

TEST_F(ChatTest, keepsWhatConcernsThePlayer) {
  begin({{SYSTEM_CHAT, "msg_type=ACQUIRE_UPPER_SKILL; league=LEAGUE_18; item_grade=GRADE_12"}});
  ChatNotifyPacket message;
  for (int i = 0; i < 20; ++i) message.ChatList.push_back(line(ChatType::CHAT, std::to_string(i)));
  message.ChatList.push_back(line(ChatType::CHAT, "of another server", 9));
  message.ChatList.push_back(line(ChatType::SYSTEM_BROADCAST, "common", 0, ItemGrade::GRADE_11));
  message.ChatList.push_back(line(ChatType::SYSTEM_BROADCAST, "rare", 0, ItemGrade::GRADE_12));
  message.ChatList.push_back(line(static_cast<ChatType>(77), "?"));
  received<ChatNotifyPacket>()(message);
  EXPECT_EQ(lines(ChatType::CHAT), "5;6;7;8;9;10;11;12;13;14;15;16;17;18;19;");
  EXPECT_EQ(lines(ChatType::SYSTEM_BROADCAST), "rare;");
  EXPECT_TRUE(dot(NotificationType::NEW_SYSTEM_CHATTING));
  player().ClearChatList(ChatType::SYSTEM_BROADCAST);
  EXPECT_FALSE(dot(NotificationType::NEW_SYSTEM_CHATTING));

  // The chat's own dot disappears when the player opens the chat, even if other tabs have unread lines.
  EXPECT_TRUE(dot(NotificationType::NEW_CHATTING));
  ContentsNotification::Instance->RemoveNotification(NotificationType::NEW_CHATTING);
  EXPECT_FALSE(dot(NotificationType::NEW_CHATTING));
  message.ChatList = {line(ChatType::GUILD_CHAT, "new")};
  received<ChatNotifyPacket>()(message);
  EXPECT_TRUE(dot(NotificationType::NEW_CHATTING));
}

TEST_F(ChatTest, tellsOfTheLotteryWhereThereIsOne) {
  begin({{"text_client", "alias=TEXT_LOTTERY_WINNERS; en=@0 win @1"},
         {CONTENT_QUOTA, "type=LOTTERY; sub_type=1; charging_value=1; available=y"}});
  player().initContentQuota();
  store().UpdateLotteryNumbers(5);
  received<LotteryDrawResultsNotifyPacket>()({3, 100, 200, {"A", "<b>"}});
  EXPECT_EQ(player().LotteryWinnings, 200);
  EXPECT_EQ(store().GetLotteryTicketProperty()->LotteryNumbers, 0);
  EXPECT_TRUE(dot(NotificationType::LOTTERY_FREE_QUOTA_REMAINED));
  std::string told = lines(ChatType::CHAT);
  EXPECT_EQ(told.substr(0, 26), "TEXT_TODAY_LOTTERY_NUMBERS");
  EXPECT_EQ(told.find("<b>"), told.npos);  // a name is never read as markup
}

}  // namespace
