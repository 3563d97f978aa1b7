// The player's ticket in the lottery. The server draws; pot and winners are kept in PlayerChat.h.
#pragma once

#include "player/account/Quota.h"

constexpr Quota lotteryTickets{ContentQuotaType::LOTTERY};

int32 lotteryTicket();  // its number; 0 without one
// Takes one of the day's tickets and asks the server for the number. A refusal gives it back.
void buyLotteryTicket(int32 number);
