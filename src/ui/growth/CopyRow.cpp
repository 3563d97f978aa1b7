/*
 * Fills the row from a CopyStep, reports the outcome of a try, and writes the bonus text. The row
 * keeps no step of its own, so show() must be called again whenever the copies or the level
 * change.
 */
#include "ui/growth/CopyRow.h"

#include "player/PlayerAccess.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/GrowthEffects.h"

void CopyRow::show(const CopyStep& step) {
  // At the maximum, spare copies can still be sold, so "MAX" appears only when none are left.
  const bool full = step.isAtMaximum(), done = full && step.copies < 1;
  count->setText(formatText("x{0}", step.copies));
  actionBtn->setInteractable(step.copies > 0);
  actionMax->setActive(done);
  actionText->setText(done ? "" : GetText(full ? "TEXT_EXTRACTION" : "TEXT_ENHANCEMENT"));
  actionProb->node().setActive(!done);
  actionProb->setText(full ? "100%" : formatText("{0} {1:N1}%", GetText("TEXT_SUCCESS_PROB"), step.percent));
}

void CopyRow::showTry(bool succeeded) {
  if (succeeded) CreateEffectFromObjectPool(*iconFrame, "UIEffect/MagicPillarBlastYellow", blastSeconds);
  toast(succeeded ? "TEXT_ENHANCEMENT_SUCCESS" : "TEXT_ENHANCEMENT_FAILURE");
}

std::string boostText(const CopyStep& step, std::string_view word) {
  auto written = [word](double value) {
    return word.empty() ? formatText("{0:N2}%", value) : formatText("({0}) {1:N2}%", word, value);
  };
  if (!step.next) return written(step.value);
  // Below level 1 the left side is a plain "0%" without the word, as in "0% -> 1.50%".
  return formatText(AbilityFormat().step, step.level < 1 ? "0%" : written(step.value), written(*step.next));
}
