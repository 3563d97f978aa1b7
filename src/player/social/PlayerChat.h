// Chat lines, the lottery and the prize draws. The newest line is the last one in its list.
#pragma once

#include <string>
#include <vector>

#include "records/messages/Chat.h"

struct LotteryDrawResultsNotifyPacket;
struct LotteryInfoNotifyPacket;
struct PrizeDrawInfoNotifyPacket;
struct PrizeEntryResultsNotifyPacket;

// The three prizes of the day, with their numbers and winners.
struct EventPrizeInfo {
  int32 PrizeDay = 0;
  std::vector<int32> PrizeWinningNumberList;
  std::vector<std::string> PrizeWinnerList;
};

class PlayerChat {
 public:
  const std::vector<Chat>* GetChatList(ChatType type) const;
  void ClearChatList(ChatType type);
  void ShowTutorialChat();
  void SendGreetingsChat();

  int32 LotteryWinnings = 0, PrevLotteryWinnings = 0, PrevLotteryNumber = 0, PrevLotteryWinnersCount = 0;
  std::string LotteryWinner;  // names of the last winners
  ::EventPrizeInfo EventPrizeInfo;

  void takeChat(const ChatNotifyPacket& message);
  void takeLotteryDraw(const LotteryDrawResultsNotifyPacket& message);
  void takeLotteryInfo(const LotteryInfoNotifyPacket& message);
  void takePrizeEntry(const PrizeEntryResultsNotifyPacket& message);
  void takePrizeDraw(const PrizeDrawInfoNotifyPacket& message);

 private:
  void announce(std::vector<std::string> lines, int32 costumeOfLast = 0);
  void npcSays(std::string content);
  std::vector<Chat> lists_[5];  // indexed by ChatType
};
