// The lottery: one number a day, the pot, and the result of the last draw.
#include "app/Amounts.h"
#include "app/HelpPopup.h"
#include "engine/Templates.h"
#include "engine/text/Markup.h"
#include "engine/widgets/Button.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/territory/Lottery.h"
#include "records/messages/Lottery.h"
#include "ui/main/Navigation.h"

namespace {

// The early return covers a draw without winners and also keeps the division below from a zero
// divisor. The share is a whole number: a prize of 1000 for 3 winners shows 333 each, and the
// remainder is dropped.
std::string winnersText() {
  const int32 prize = player().PrevLotteryWinnings, winners = player().PrevLotteryWinnersCount;
  if (prize <= 0 || winners <= 0) return GetText("TEXT_LOTTERY_TICKET_PREV_NO_WINNERS");
  return GetText("TEXT_LOTTERY_WINNERS", literal(player().LotteryWinner), ToMoneyString(prize / winners));
}

// The page has two states. Without a ticket, a tap marks a ball in firstNumber and the confirm
// button buys it; with a ticket, lotteryTicket() decides which ball is marked and the confirm
// button is hidden.
class UIContentsLotteryTicket : public View {
  ROW(ItemWiget, (Button, btnAction, ""), (Label, number, "Text"), (Node, selected, "Selected"))
  ROWS((ItemWiget, objList1))
  PARTS((Button, btnConfirm), (Button, btnHelp), (Node, lotteryDrawDesc), (Label, quotaInfo),
        (Label, lotteryWinnings), (Label, prevLotteryNumbers), (Label, prevLotteryWinnings),
        (Label, prevLotteryWinners))

  void created() override {
    // The marked number is kept until this reply arrives, not cleared when the purchase is sent.
    listen(reply<BuyLotteryTicketsResPacket>(), [this] {
      toast("TEXT_BUY_LOTTERY_TICKECT_COMPLETED");
      firstNumber = 0;
      dirty();
    });
    btnConfirm->clicked = [this] { buy(); };
    btnHelp->clicked = [] { showHelp("lottery"); };
  }

  void shown() override { firstNumber = 0; }

  void redraw() override {
    const int32 ticket = lotteryTicket();
    objList1.fill(lotteryNumberCount, [&](ItemWiget& ball, int place) {
      const int32 number = place + 1;
      ball.number->setText(numberText(number));
      // Balls are numbered from 1, so a firstNumber of 0 marks none of them. With ticket 7, ball 7
      // is marked at full opacity and the others fade to 0.4.
      ball.selected->setActive(number == (ticket ? ticket : firstNumber));
      ball.node().opacity = ticket && number != ticket ? 0.4f : 1;
      // Balls stay clickable after the purchase; pick() then answers with a toast instead of
      // changing the choice.
      ball.btnAction->clicked = [this, number] { pick(number); };
    });
    btnConfirm->node().setActive(!ticket);
    lotteryDrawDesc->setActive(ticket);
    quotaInfo->setText(formatText("{0}/{1}", lotteryTickets.left(), lotteryTickets.full()));

    lotteryWinnings->setText(ToMoneyString(player().LotteryWinnings));
    prevLotteryNumbers->setText(numberText(player().PrevLotteryNumber));
    prevLotteryWinnings->setText(ToMoneyString(player().PrevLotteryWinnings));
    prevLotteryWinners->setText(winnersText());
  }

  void pick(int32 number) {
    if (lotteryTicket()) return toast("TEXT_ALREADY_BUY_LOTTERY_TICKETS");
    firstNumber = number;
    dirty();
  }

  // The number is checked before the name, so a player who still has the default name is sent to
  // the rename screen only after choosing a number.
  void buy() const {
    if (firstNumber < 1) return toast("TEXT_PLEASE_SELECT_LOTTERY_NUMBERS");
    if (player().UserName() != Player::defaultName) return buyLotteryTicket(firstNumber);
    toast("TEXT_PLEASE_CHANGE_USER_NAME");
    openOnTop("ChangeUserName");
  }

  int32 firstNumber = 0;  // chosen, but not bought yet
};

COMPONENT(UIContentsLotteryTicket)

}  // namespace
