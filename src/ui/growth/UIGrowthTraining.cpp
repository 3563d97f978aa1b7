// A training takes time, but the player can finish it at once with diamonds. Of the trainings whose stage or
// group isn't open yet, only the first one is shown.
#include "engine/Templates.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "player/PlayerAccess.h"
#include "player/growth/TrainingLine.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/GrowthEffects.h"
#include "ui/shared/GrowthPanel.h"
#include "ui/shared/OpenCondition.h"
#include "widgets/Countdown.h"
#include "widgets/LockCover.h"
#include "widgets/PriceButton.h"

namespace {

using Wait = TrainingLine::Wait;

Color colorOfGroup(int32 group) {
  constexpr uint32 colors[] = {0x3A3A57, 0x269422, 0x1E8BB2, 0xB81F1D, 0xF23AFE};
  return Color::rgb(group >= 1 && group <= std::ssize(colors) ? colors[group - 1] : 0xFFF419);
}

std::string bonusText(const AbilityInfo& bonus) {
  const bool added =
      bonus.FormulaType == AbilityFormulaType::SUM && bonus.Type != AbilityType::CRITICAL_DAMAGE;
  return abilityText(bonus, {.sign = added ? "+" : ""});
}

std::string conditionText(const TrainingInfoData& info, Wait wait) {
  if (wait == Wait::Stage) return openConditionText(info.OpenStageNo);
  if (wait == Wait::GroupBefore) return GetText("TEXT_TRAINING_NEXT_STEP");
  return GetText("TEXT_TRAINING_OPEN_CONDITION",
                 GetText(tables().GetTrainingInfoData(info.PrecedingTrainingId).NameAlias),
                 info.PrecedingTrainingLevelLimit);
}

TrainingLine lineOf(int32 id) { return TrainingLine(tables().GetTrainingInfoData(id)); }

bool isFarOff(Wait wait) { return wait == Wait::Stage || wait == Wait::GroupBefore; }

std::vector<int32> shownLines() {
  std::vector<int32> ids;
  bool teased = false;
  for (int32 id = 1; id <= tables().GetTrainingInfoDataCount(); ++id)
    if (!isFarOff(lineOf(id).waitsFor()) || !std::exchange(teased, true)) ids.push_back(id);
  return ids;
}

class UIGrowthTraining : public GrowthPanel {
  ROW(ItemWiget, (Image, bg), (Image, icon), (Node, content), (Label, textTitle), (Label, textLevel),
      (Label, textAbility), (Slider, sliderTime), (Label, textLeftTime, "content/sliderTime/Text"),
      (Button, btnTraining), (Label, textTraining, "content/btnTraining/Text_Name"),
      (Label, textDuration, "content/btnTraining/Text_Value"), (PriceButton, btnInstantComplete),
      (LockCover, frameMask))
  ROWS((ItemWiget, itemList))
  PARTS((ScrollView, scrollObj))

  void created() override { describe({.opensAt = "CONTENTS_LIMIT_FOR_TRAINING"}); }
  void shown() override { start(scrollToLastLine()); }
  void frame() override { dirty(); }  // the seconds left decide the price

  // Scrolls to the end of the list, because finished trainings are at its beginning.
  Routine scrollToLastLine() {
    co_await nextFrame();
    co_await nextFrame();  // when the list has its layout
    scrollObj->setPosition(0);
  }

  void updateItemList() override {
    itemList.fill(shownLines(), [](ItemWiget& row, int32 id) { show(row, lineOf(id)); });
  }

  static void show(ItemWiget& row, const TrainingLine& line) {
    const Wait wait = line.waitsFor();
    row.bg->tint = colorOfGroup(line.info.GroupNo);
    row.content->setActive(!isFarOff(wait));
    if (wait == Wait::Nothing)
      row.frameMask->open();
    else
      row.frameMask->lock(conditionText(line.info, wait));

    row.icon->setSprite("UI_Training", line.info.IconImg);
    row.textTitle->setText(formatText("{0} <size=23><color=#BEB5B6>Max Lv.{1}</color></size>",
                                      GetText(line.info.NameAlias), line.info.MaxLevel));
    row.textLevel->setText(formatText("Lv{0}", line.level()));
    row.textAbility->setText(bonusText(line.bonus()));
    row.sliderTime->setValue(static_cast<float>(line.partDone()));
    row.textLeftTime->setText(line.isAtMaximum() ? "" : durationText(line.secondsLeft()));
    showButtons(row, line);
  }

  static void showButtons(ItemWiget& row, const TrainingLine& line) {
    constexpr float trainFont = 30, maxFont = 40;
    constexpr float aboveDuration = 19, middle = 7;
    const int32 id = line.info.Id;
    row.btnTraining->node().setActive(!line.isRunning());
    row.btnTraining->setInteractable(!line.isAtMaximum() && line.waitsFor() == Wait::Nothing);
    row.textTraining->setText(line.isAtMaximum() ? "MAX" : GetText("TEXT_BTN_TRAINING"));
    row.textTraining->fontSize() = line.isAtMaximum() ? maxFont : trainFont;
    row.textTraining->node().position.y = line.isAtMaximum() ? middle : aboveDuration;
    row.textDuration->setText(line.isAtMaximum() ? "" : durationText(line.duration()));
    row.btnTraining->clicked = [id] { lineOf(id).start(); };

    const std::optional<Price> price = line.finishPrice();
    PriceButton& finish = *row.btnInstantComplete;
    finish.node().setActive(line.isRunning());
    finish.button->setInteractable(price.has_value());
    if (price) finish.setPrice(*price);
    finish.button->clicked = [id, &row] {
      if (lineOf(id).finishNow())
        CreateEffectFromObjectPool(row.icon->node(), "UIEffect/MagicCircleBlastYellow", blastSeconds);
    };
  }
};

}  // namespace

COMPONENT(UIGrowthTraining)
