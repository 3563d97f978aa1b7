// Messages for the lottery and the festival's prize draw. In both, all players of a server play for the same
// prizes.
#pragma once

#include "records/messages/PacketResult.h"

// A lottery ticket has a number from 1 to lotteryNumberCount. The number 0 means that the player has no
// ticket.
constexpr int32 lotteryNumberCount = 20;

RECORD(BuyLotteryTicketsReqPacket, (int32, LotteryNumbers));
RECORD(BuyLotteryTicketsResPacket, (int32, LotteryNumbers));
FAILURE(BuyLotteryTicketsFailPacket);
RECORD(LotteryDrawResultsNotifyPacket, (int32, LotteryNumbers), (int32, WinnerLotteryWinnings),
       (int32, NextLotteryWinnings), (List<Text>, WinnerList));
RECORD(LotteryInfoNotifyPacket, (int32, LotteryWinnings), (int32, PrevLotteryWinnings),
       (int32, PrevLotteryNumber), (List<Text>, PrevWinnerList));

// RewardNo is the prize that the entry has won, from 1 to 3, or 0 if it has won nothing.
RECORD(PrizeEntryReqPacket);
RECORD(PrizeEntryResPacket, (int32, DrawNumber), (int32, RewardNo));
FAILURE(PrizeEntryFailPacket);
RECORD(PrizeEntryResultsNotifyPacket, (int32, PrizeDay), (int32, RewardNo), (Text, Winner));
RECORD(PrizeDrawInfoNotifyPacket, (int32, PrizeDay), (int32, PrizeWinningNumber1),
       (int32, PrizeWinningNumber2), (int32, PrizeWinningNumber3), (Text, PrizeWinner1), (Text, PrizeWinner2),
       (Text, PrizeWinner3));
