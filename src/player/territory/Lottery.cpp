#include "player/territory/Lottery.h"

#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/account/Deposits.h"
#include "records/messages/Lottery.h"

int32 lotteryTicket() {
  auto ticket = store().GetLotteryTicketProperty();
  return ticket ? ticket->LotteryNumbers : 0;
}

void buyLotteryTicket(int32 number) {
  if (lotteryTickets.left() < 1) return;
  if (!isConnected()) return toast("TEXT_PURCHASE_NO_CONNECTION");
  Change change;
  if (lotteryTickets.spend(change)) send(BuyLotteryTicketsReqPacket{number}, change.receipt());
}
