// Shows adverts, with or without a reward. On this machine, each advert is a short show that belongs to the
// game.
//
//   AdMobManager::Instance->OnFinishedRewarded = [this] { giveReward(); };
//   AdMobManager::Instance->ShowRewardedAd();
#pragma once

#include <functional>

#include "app/SingletonObject.h"

class AdMobManager : public SingletonObject<AdMobManager> {
 public:
  // Called if the player has watched the advert to its end, in the next frame at the earliest. Set this
  // before each advert.
  std::function<void()> OnFinishedRewarded;

  // Shows an advert with a reward. If none is loaded, tells the player and loads one for the next time.
  void ShowRewardedAd();
  void LoadRewardedAd();

  // Shows an advert without a reward, unless the player has bought the product that removes adverts. If none
  // is loaded, only loads one for the next time.
  void ShowInterstital();
  void LoadInterstitialAd();
  void DestroyInterstital() { interstitialLoaded_ = false; }
  std::function<bool()> adsRemoved;  // whether the player has paid to remove adverts

  void Init() override {}
  void frame() override;

 private:
  friend class RewardedAd;
  void show(const char* ad);
  void earned();

  bool started_ = false;
  bool loaded_ = false, interstitialLoaded_ = false;
};
