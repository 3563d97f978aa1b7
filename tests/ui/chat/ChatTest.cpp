#include "player/ContentsNotification.h"
#include "player/PlayerAccess.h"
#include "player/social/ChatRules.h"
#include "support/OtherPlayer.h"
#include "ui/chat/BroadcastText.h"
#include "ui/chat/ChatOrder.h"
#include "ui/chat/ChatView.h"

namespace {

std::string wordsOf(const std::vector<Chat>& lines) {
  std::string words;
  for (const Chat& line : lines) words += line.Content.str() + " ";
  return words;
}

std::size_t nodesIn(const Node& node) {
  std::size_t count = 1;
  for (const Node* child : node.children()) count += nodesIn(*child);
  return count;
}

}  // namespace

TEST(ChatOrder, holdsWhenTranslationsAreLateWrongOrNeverCome) {
  ChatOrder order(2'147'484);  // a player whose line ids are too big for int32 and become negative
  auto ask = [&](const char* words) { return *order.addForeign({.Content = words}, Language::JAPANESE, 0); };
  const auto late = ask("a&b"), quick = ask("c"), wrong = ask("d"), lost = ask("e");
  order.add({.Content = "f"});
  EXPECT_EQ(late.text, "-2147483295&a&b&ja");

  order.answer(quick.id, formatText("{0}&C&more", quick.id));
  order.answer(wrong.id, "17&D");
  EXPECT_EQ(wordsOf(order.takeReady(1)), "");
  order.answer(late.id, formatText("{0}&A", late.id));
  EXPECT_EQ(wordsOf(order.takeReady(2)), "A C d ");
  EXPECT_EQ(wordsOf(order.takeReady(ChatOrder::patience)), "e f ");
  order.answer(lost.id, formatText("{0}&E", lost.id));
  EXPECT_EQ(wordsOf(order.takeReady(99)), "");

  const auto same = ask("salt & pepper");
  order.answer(same.id, formatText("{0}&salt & pepper", same.id));
  EXPECT_EQ(wordsOf(order.takeReady(0)), "salt & pepper ") << "the service doesn't know this line";

  for (std::size_t i = 0; i < ChatOrder::mostAsked; ++i) ask("x");
  EXPECT_FALSE(order.addForeign({.Content = "y"}, Language::JAPANESE, 0))
      << "a silent service isn't asked for ever";
}

TEST(Chat, playersTalkBlockAndReport) {
  RunningGame game("--account mid");
  game.arrive();
  OtherPlayer kim("Kim"), troll("<b>Troll");
  auto say = [](OtherPlayer& who, const std::string& words, ChatType channel = ChatType::CHAT) {
    ASSERT_EQ(who.ask(ChatReqPacket{.Type = channel, .Message = words}), SUCCESS);
  };
  say(kim, "hello mid");
  EXPECT_TRUE(shows(game, "lastChat", "Kim hello mid"));

  game->play("tap btnChatting; tap tabServer");
  EXPECT_TRUE(shows(game, "serverView", "hello mid"));
  for (const char* tab : {"Server", "Guild", "Whole", "Npc"}) {
    game->play(formatText("tap tab{0}; type inputField to {0}; enter; wait 4", tab));
    EXPECT_TRUE(shows(game, "chatViewList", formatText("to {0}", tab)));
  }
  for (const char* heard : {"hello mid", "to Server", "to Whole"})
    EXPECT_EQ(troll.hear<ChatNotifyPacket>().ChatList.at(0).Content, heard);

  say(troll, "<color=red>{0}\nboo");
  game->tap("tabServer");
  ASSERT_TRUE(shows(game, "serverView", "<color=red>{0} boo"));
  game->play("tap serverView/reportBtn#1; type ChatViolationReport/inputField Kim; tap quote/btnReport");
  game->play("tap violationReportBtn; tap blockBtn; back");
  EXPECT_TRUE(DataGame::Instance->clientStoredData.IsBlockUser("<b>Troll"));
  say(troll, "unheard");
  game->wait(10);
  say(kim, "bye");
  ASSERT_TRUE(shows(game, "serverView", "bye"));
  EXPECT_EQ(readable(game, "serverView").find("unheard"), std::string::npos);
  DataGame::Instance->clientStoredData.AddBlockUser("Lee");
  game->play("tap serverView/reportBtn; tap blockUserListBtn");
  game->play("tap Button_Unblock; wait 0.1; tap Button_Unblock; wait 1");  // a double tap
  EXPECT_EQ(DataGame::Instance->clientStoredData.BlockUserList.size(), 1);
  game->play("tap Button_Unblock; back; back");
  EXPECT_TRUE(DataGame::Instance->clientStoredData.BlockUserList.empty());

  // After many messages, only the last lines are kept, and the list is still scrolled to its end. The pauses
  // are needed, because the server limits how often a player can write.
  auto pause = [] { dynamic_cast<SteppedClock&>(Application::clock()).step(4); };
  auto flood = [&](const std::string& last) {
    for (std::size_t i = 0; i < 2 * ChatView::mostLines; ++i) {
      pause();
      say(kim, "line");
      game->wait(0.1);
    }
    pause();
    say(kim, last);
    EXPECT_TRUE(shows(game, "serverView", last));
    game->wait(0.1);
    return nodesIn(game->await("serverView"));
  };
  EXPECT_EQ(flood("first"), flood("second"));
  EXPECT_NEAR(game->await("serverView/scroll").get<ScrollView>()->position(), 0, 0.001);
  game->play("back; wait 6");
  EXPECT_FALSE(ContentsNotification::Instance->IsContentsAvailable(NotificationType::NEW_CHATTING));
}

TEST(Chat, rulesAndNews) {
  using enum ChatSender::Outcome;
  RunningGame game("--account mid");
  game.arrive();
  ChatSender sender;
  const std::pair<std::string, ChatSender::Outcome> tries[] = {
      {"", Kept},
      {" \n ", Kept},
      {std::string(60, 'x'), Kept},
      {"/coupon ", WantsCoupon},
      {std::string(59, 'x'), Sent},
      {std::string(59, 'x'), Kept},  // the same line again, before the server has confirmed it
      {"/coupon of mine", Sent},
      {"third", Sent},
      {"one too many", Kept},
  };
  for (const auto& [text, outcome] : tries) EXPECT_EQ(sender.say(ChatType::CHAT, text), outcome) << text;
  game->wait(ChatSender::TOO_MANY_CHAT_BLOCK_TIME - 3);
  EXPECT_EQ(sender.say(ChatType::CHAT, "too early"), Kept);
  game->wait(4);
  EXPECT_EQ(sender.say(ChatType::CHAT, "again"), Sent);

  // For each kind of news, at least one of these ids gives a complete text, and no id causes an error.
  for (int32 kind = 1; kind < static_cast<int32>(SystemMsgType::SystemMsgType_End); ++kind) {
    Chat news{.Name = "Kim", .Content = "unknown", .SystemMsgType = static_cast<SystemMsgType>(kind)};
    std::string known;
    for (int32 id : {-1, 1, 2, 3, 101, 1001})
      for (int64 value : {int64{-1} << 40, int64{1}}) {
        news.DataId = id;
        news.Value = value;
        if (std::string text = broadcastText(news); text != "unknown") known = text;
      }
    EXPECT_FALSE(known.empty() || known.starts_with("TEXT_") || known.find('@') != known.npos)
        << nameOf(news.SystemMsgType) << ": " << known;
  }
}

TEST(Chat, theCompanionAnswersInTheLanguageOfTheDevice) {
  RunningGame game("--account mid --language de");
  game->play("arrive; tap btnChatting; tap tabNpc; type inputField Gold; enter");
  EXPECT_TRUE(shows(game, "npcView", GetText("TEXT_NPC_TALK_GOLD")));
}

TEST(Chat, theCompanionOpensItOnce) {
  RunningGame game("--account new");
  game->play("arrive; tap btnTerritory");
  auto hearOut = [&](const char* alias, int lines) {
    for (int line = 0; line < lines; ++line) {
      game->await("DialoguePopup/next");
      EXPECT_EQ(game->text("DialoguePopup/text"), GetText(formatText(alias, line)));
      game->play("tap DialoguePopup/btnAction; wait 0.5");
    }
    EXPECT_FALSE(game->find("DialoguePopup"));
  };
  hearOut("TEXT_NPC_PROLOGUE_TAKL_{0}", 4);
  game->play("back");
  EXPECT_TRUE(shows(game, "npcView", GetText("TEXT_NPC_CHAT_TAKL_1")));
  game->play("back");
  hearOut("TEXT_NPC_HUNTING_GROUND_TAKL_{0}", 2);
  game->play("tap btnChatting; back; wait 1");
  EXPECT_FALSE(game->find("DialoguePopup"));
}
