// Rewards for watching an ad. On this machine the ads are our own: a short show, and a gift.
//
//   AdMobManager::Instance->OnFinishedRewarded = [this] { giveReward(); };
//   AdMobManager::Instance->ShowRewardedAd();
#pragma once

#include <functional>

#include "app/SingletonObject.h"

class AdMobManager : public SingletonObject<AdMobManager> {
 public:
  // Of whoever asked last. Called when the ad was watched to its end, and not before the next frame.
  std::function<void()> OnFinishedRewarded;

  // Without a loaded ad it says so, and loads one for the next time.
  void ShowRewardedAd();
  void LoadRewardedAd();

  // An ad that rewards nothing. Who has bought the ads away sees none.
  void ShowInterstital();
  void LoadInterstitialAd();
  void DestroyInterstital() { interstitialLoaded_ = false; }
  std::function<bool()> adsRemoved;  // the player's model answers

  void Init() override {}
  void frame() override;

 private:
  friend class RewardedAd;
  void show(const char* ad);
  void earned();

  bool started_ = false;
  bool loaded_ = false, interstitialLoaded_ = false;
};
