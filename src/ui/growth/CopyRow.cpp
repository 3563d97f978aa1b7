#include "ui/growth/CopyRow.h"

#include "player/Rules.h"
#include "widgets/ItemSlot.h"

void CopyRow::show(const CopyStep& step) {
  const bool full = step.isAtMaximum(), done = full && step.copies < 1;
  count->setText(formatText("x{0}", step.copies));
  actionBtn->setInteractable(step.copies > 0);
  actionMax->setActive(done);
  actionText->setText(done ? "" : GetText(full ? "TEXT_EXTRACTION" : "TEXT_ENHANCEMENT"));
  actionProb->node().setActive(!done);
  actionProb->setText(full ? "100%" : formatText("{0} {1:N1}%", GetText("TEXT_SUCCESS_PROB"), step.percent));
}

void CopyRow::showTry(bool succeeded) {
  if (succeeded) CreateEffectFromObjectPool(*iconFrame, "UIEffect/MagicPillarBlastYellow", 2.1);
  toast(succeeded ? "TEXT_ENHANCEMENT_SUCCESS" : "TEXT_ENHANCEMENT_FAILURE");
}
