#include <algorithm>

#include "engine/Templates.h"
#include "engine/widgets/Slider.h"
#include "player/PlayerAccess.h"
#include "player/shop/Summons.h"
#include "ui/shop/Goddess.h"
#include "widgets/ItemSlot.h"
#include "widgets/TabStrip.h"

namespace {

// The goddess and her dresses, which are unlocked by the summon levels.
class UIShopDrawGoddess : public View {
  PARTS((Goddess, goddessAnimator), (Slider, slider), (Label, sliderText, "slider/Text"),
        (TabStrip, costumeBtnList), (Node, costumeChangedEffect))

  void created() override {
    costumeBtnList->setCount(Goddess::gowns);
    costumeBtnList->chosen = [this](int tab) { changeCostume(tab + 1); };
  }

  void redraw() override {
    const int32 total = totalSummonLevel();
    int32 goal = summonLevelOfGown(Goddess::gowns);
    costumeBtnList->tabs.fill(Goddess::gowns, [&](TabStrip::Tab& tab, int i) {
      const int32 needed = summonLevelOfGown(i + 1);
      const bool locked = total < needed;
      if (locked) goal = std::min(goal, needed);
      tab.text->setText(std::to_string(i + 1));
      tab.mask->setActive(locked);
      tab.button->setInteractable(!locked);
    });
    costumeBtnList->choose(Goddess::chosenGown() - 1);
    sliderText->setText(formatText("{0} / {1}", total, goal));
    slider->setValue(static_cast<float>(total) / static_cast<float>(goal));
  }

  void changeCostume(int32 gown) {
    if (goddessAnimator->wear(gown)) player().ChangeGoddessNo(gown);
    CreateEffectFromObjectPool(*costumeChangedEffect, "UIEffect/UI_eff_ella", 1.1);
  }
};

}  // namespace

COMPONENT(UIShopDrawGoddess)
