// The hit points over a unit. They show themselves when he is hit.
#pragma once

#include "app/ObjectPool.h"
#include "battle/BattleUnit.h"
#include "engine/View.h"
#include "engine/widgets/Slider.h"

class HpSlider : public View {
  PARTS((Slider, slider), (Slider, backSlider))

 public:
  // From a pool; null when it is empty.
  static HpSlider* takeFor(BattleUnit& unit, const char* address);
  void giveBack();

  void ShowFor(float seconds);
  void HideImmediate();
  // Once a frame by its unit, over whose head it stands at so many times his height.
  void UpdateUi(float height);

  void created() override { HideImmediate(); }
  void shown() override { HideImmediate(); }

 private:
  UnitRef target_;
  double totalHp_ = 0;  // the most that he has had; 0: not seen yet
  float visibleFor_ = 0;
};
