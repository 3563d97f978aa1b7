// What the hero has hunted while the game was closed. It has been granted; an advert grants it once more.
#pragma once

#include "app/PopupManager.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Slider.h"
#include "player/PlayerOffline.h"

class OfflinewReward : public StackPopup {
 public:
  void SetData(const OfflineRewardData& reward);

  void created() override;
  void Hide() override;

 private:
  void showAds();
  void getAdsReward();
  void fillDrops();

  PARTS((Button, btnOk), (Button, btnAdReward), (Node, itemList), (Slider, sliderTime),
        (Label, offlineRewardTime), (Label, offlineRewardMaxTime), (Node, offlienReawrdFull),
        (Label, goldText), (Label, expText), (Label, diamondText), (Label, killCount),
        (Label, equipmentListDesc))
  OfflineRewardData reward_;
};
