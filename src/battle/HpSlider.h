// Shows the hit points above a unit when it is hit.
#pragma once

#include "app/ObjectPool.h"
#include "battle/BattleUnit.h"
#include "engine/View.h"
#include "engine/widgets/Slider.h"

class HpSlider : public View {
  PARTS((Slider, slider), (Slider, backSlider))

 public:
  // Takes a bar from a pool. Returns null if the pool is empty.
  static HpSlider* takeFor(BattleUnit& unit, const char* address);
  void giveBack();

  void ShowFor(float seconds);
  void HideImmediate();
  // Called by the unit in each frame. `height` is the distance above the feet, in heights of the unit.
  void UpdateUi(float height);

  void created() override { HideImmediate(); }
  void shown() override { HideImmediate(); }

 private:
  UnitRef target_;
  double totalHp_ = 0;  // maximum when the bar was first shown; 0: not shown yet
  float visibleFor_ = 0;
};
