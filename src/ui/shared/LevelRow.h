// A button that buys levels while it is held, and a row of a list with such a button.
//
//   ROWS((LevelRow, itemList))
//
//   itemList.fill(medals, [](LevelRow& row, const MedalInfoData& medal) {
//     const LevelStep step = medalStep(medal);
//     row.icon->setSprite("UI_Medal", medal.GoldIcon);
//     row.show(step, {.title = GetText(medal.NameAlias), .ability = abilityText(bonus, {}, step.next)});
//     row.onHold([&medal](int count) { player().LevelUpMedal(..., count); }, "UIEffect/MagicEnchantYellow");
//   });
//
// Their templates, LevelButton and LevelRow, are in ui/shared/GrowthPanel.xml.
#pragma once

#include "engine/widgets/Slider.h"
#include "player/growth/LevelStep.h"
#include "widgets/LockCover.h"
#include "widgets/PriceButton.h"
#include "widgets/UIButton.h"

// Shows the price of the next step or, if the step has no price, how many levels it adds, such as "+10". At
// the highest level, it shows "MAX".
class LevelButton : public PriceButton {
 public:
  // If the player can't pay, the button is grey, or with Tell it can be pressed and shows what is missing.
  enum class WhenPoor { Grey, Tell };

  void show(const LevelStep& step, WhenPoor whenPoor = WhenPoor::Grey);
  // Calls `raise` while the button is held, and plays the effect on `target` if the player could pay.
  void onHold(UIButton::DoAction raise, Node& target, std::string effect = {}, float scale = 1);

 private:
  PARTS((UIButton, hold, ""), (Node, maxText, "Text_Max"))
  LevelStep step_;
  bool taken_ = false;
};

struct LevelRow : Row {
  struct Texts {
    std::string title, ability;
    std::string level = {};  // below the picture
  };

  PARTS((Image, background, ""), (Image, icon), (LockCover, mask))
  LevelButton& button() const { return *node().below<LevelButton>(); }

  void show(const LevelStep& step, const Texts& texts,
            LevelButton::WhenPoor whenPoor = LevelButton::WhenPoor::Grey);
  void onHold(UIButton::DoAction raise, std::string effect = {}, float scale = 1) {
    button().onHold(std::move(raise), icon->node(), std::move(effect), scale);
  }

 private:
  PARTS((Label, titleText), (Label, levelText), (Label, abilityText), (Slider, progress))
};
