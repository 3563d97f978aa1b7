// Shows what the hero has gained while the game was closed or the computer slept. These gains are already
// paid. For an advert, the player gets them a second time.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Slider.h"
#include "player/account/PlayerOffline.h"
#include "widgets/UICharacterWidget.h"

class OfflinewReward : public StackPopup {
 public:
  void SetData(const OfflineRewardData& reward);

  void created() override;
  void Hide() override;

 private:
  void showDoubled(bool paid);
  void showAds();
  void getAdsReward();
  void fillDrops();
  void showSleeper();
  void showGains(float part);

  PARTS((Button, btnOk), (Button, btnAdReward), (Node, doubled), (Node, itemList), (Slider, sliderTime),
        (Label, offlineRewardTime), (Label, offlineRewardMaxTime), (Node, offlienReawrdFull),
        (Label, goldText), (Label, expText), (Label, diamondText), (Label, killCount),
        (Label, equipmentListDesc), (UICharacterWidget, hero), (Node, window, "Window"), (Node, drops),
        (ScrollView, scroll))
  OfflineRewardData reward_;
};
