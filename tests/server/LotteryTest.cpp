#include "Client.h"
#include "records/messages/Lottery.h"

using LotteryTest = ServerTest;

TEST_F(LotteryTest, takesOneTicketOfAPlayerWithAName) {
  Player player(port(), keyOf("mid")), nameless(port(), newKey());
  EXPECT_EQ(nameless.ask(BuyLotteryTicketsReqPacket{1}), INVALID_USER);
  for (int32 number : {0, -1, lotteryNumberCount + 1})
    EXPECT_EQ(player.ask(BuyLotteryTicketsReqPacket{number}), INVALID_PARAMETER);
  EXPECT_EQ(player.ask<BuyLotteryTicketsResPacket>(BuyLotteryTicketsReqPacket{7}).LotteryNumbers, 7);
  EXPECT_EQ(player.ask(BuyLotteryTicketsReqPacket{8}), ALREADY_PROCESSED);

  clock.step(24 * 3600);
  const auto result = player.hear<LotteryDrawResultsNotifyPacket>();
  const auto info = player.hear<LotteryInfoNotifyPacket>();
  EXPECT_EQ(info.PrevLotteryNumber, result.LotteryNumbers);
  EXPECT_EQ(info.LotteryWinnings, result.NextLotteryWinnings);
  EXPECT_EQ(player.ask(BuyLotteryTicketsReqPacket{8}), SUCCESS);
}

TEST_F(LotteryTest, goesOnAfterAClockThatWasAhead) {
  constexpr double day = 24 * 3600;
  for (double jump : {30 * day, -30 * day}) {
    server.reset();
    clock.step(jump);
    start();
    Player(port(), keyOf("mid"));
  }
  Player player(port(), keyOf("mid"));
  ASSERT_EQ(player.ask(BuyLotteryTicketsReqPacket{7}), SUCCESS);
  clock.step(day);
  player.hear<LotteryDrawResultsNotifyPacket>();
  EXPECT_EQ(player.ask(BuyLotteryTicketsReqPacket{8}), SUCCESS);
}

// Two players take each number, so two share the pot whichever number is drawn.
TEST_F(LotteryTest, drawsForDaysOnWhichItWasOffAndPaysOnce) {
  std::vector<std::string> keys;
  for (int32 number = 1; number <= lotteryNumberCount; ++number)
    for (const char* name : {"Ann", "Bob"}) {
      Player player(port(),
                    keys.emplace_back(newKey(name + std::string(1, static_cast<char>('a' + number)))));
      ASSERT_EQ(player.ask(BuyLotteryTicketsReqPacket{number}), SUCCESS);
    }
  Client visitor(port());
  visitor.send(ConnectReqPacket{Secret(keyOf("mid"))});
  const int32 pot = visitor.hear<LotteryInfoNotifyPacket>().LotteryWinnings;
  server.reset();
  clock.step(3 * 24 * 3600);
  start();
  start();

  int prizes = 0;
  double paid = 0;
  for (const std::string& key : keys) {
    Player player(port(), key);
    EXPECT_EQ(player.state.LotteryTicketProp->LotteryNumbers, 0);
    for (const auto& mail : player.state.GetAllMail()) {
      prizes += mail->Value > 0;
      paid += mail->Value;
    }
  }
  EXPECT_EQ(prizes, 2);
  EXPECT_LE(paid, pot);
}

// No player has a ticket, so only extras can win: the accounts that the server plays itself. A year without a
// winner is practically impossible.
TEST_F(LotteryTest, theSeededPlayersTakePart) {
  Player player(port(), keyOf("mid"));
  clock.step(365 * 24 * 3600);
  bool won = false;
  for (int day = 0; day < 365 && !won; ++day)
    won = !player.hear<LotteryDrawResultsNotifyPacket>().WinnerList.empty();
  EXPECT_TRUE(won);
}
