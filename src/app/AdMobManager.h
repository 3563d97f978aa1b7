// Rewards for watching adverts. On this machine the adverts are our own: a short show and a gift.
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

  // Shows an advert without a reward, except to players who have bought the adverts off.
  void ShowInterstital();
  void LoadInterstitialAd();
  void DestroyInterstital() { interstitialLoaded_ = false; }
  std::function<bool()> adsRemoved;  // set by the player's model

  void Init() override {}
  void frame() override;

 private:
  friend class RewardedAd;
  void show(const char* ad);
  void earned();

  bool started_ = false;
  bool loaded_ = false, interstitialLoaded_ = false;
};
