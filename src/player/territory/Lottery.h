// The player's ticket in the lottery. The server makes the draw. The pot and the winners are in PlayerChat.h.
#pragma once

#include "player/account/Quota.h"

constexpr Quota lotteryTickets{ContentQuotaType::LOTTERY};

int32 lotteryTicket();  // the number on the ticket, or 0
// Takes one of the day's tickets and requests the number from the server. If the server refuses, the ticket
// is given back.
void buyLotteryTicket(int32 number);
