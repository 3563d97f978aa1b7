// The window with the buffs that the player gets by watching adverts. Each buff has its own level. The player
// can raise it after killing enough monsters while the buff was running.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"

struct AdBuffData;

class BuffItemPopup : public StackPopup {
 public:
  static double secondsLeft(int32 buffId);

  void created() override;
  void frame() override { dirty(); }  // shows the seconds left, and the kills

 protected:
  void redraw() override;

 private:
  ROW(ItemWiget, (Label, title, "Title"), (Node, iconFrame, "IconFrame"), (Label, level, "IconFrame/Level"),
      (Label, desc, "DescFrame/Desc"), (Node, timeIcon, "DescFrame/Icon"),
      (Label, leftTime, "DescFrame/LeftTime"), (Label, leftCount, "DescFrame/AvailableCount"),
      (Button, btnShowAds, "DescFrame/Button_Show"), (Node, film, "DescFrame/Button_Show/film"),
      (Label, btnShowAdsText, "DescFrame/Button_Show/Text"), (Slider, slider, "DescFrame/Slider"),
      (Label, exp, "DescFrame/Slider/Text"), (Button, btnLevelUp, "DescFrame/Button_LevelUp"),
      (Node, levelUpNotification, "DescFrame/Button_LevelUp/Notify"))
  ROWS((ItemWiget, itemList))
  PARTS((Node, hint))

  static void drawLevel(ItemWiget& row, const AdBuffData& buff);
  static void drawOffer(ItemWiget& row, const AdBuffData& buff);
  static void showAds(int32 buffId);
  static void levelUp(ItemWiget& row, int32 buffId);
};
