#include "ui/fight/JackpotResultPopup.h"

#include "app/DataGame.h"
#include "base/NumberText.h"
#include "engine/Templates.h"

void JackpotResultPopup::SetData(int32 ratio, int64 rewardValue) {
  constexpr double dismissDelay = 2.3, popInSeconds = 0.2;
  ratioDesc->setText(GetText("TEXT_EVENT_JACKPOT_WINNER", ratio));
  rewardText->setText(ToMoneyString(rewardValue));
  motion_.restart(node(), 0).popIn().hold(dismissDelay - popInSeconds).leave(0);
}

COMPONENT(JackpotResultPopup)
