#include "app/AdMobManager.h"

#include "app/Application.h"
#include "app/DataGame.h"
#include "app/FirebaseCrashInit.h"
#include "app/Popup.h"
#include "app/PopupManager.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"

// An advert that covers the whole screen. It closes at its end, by its button or by the back key.
class FullScreenAd : public StackPopup {
  PARTS((Button, btnExit), (Label, countdown), (Slider, progress), (Node, show), (Node, gift))

  void created() override {
    btnExit->clicked = [this] { Hide(); };
    gift->setActive(false);
  }
  void started() override { start(play()); }

  Routine play() {
    constexpr float length = 5;
    for (float left = length; left > 0; left -= delta()) {
      countdown->setText(std::to_string(static_cast<int>(std::ceil(left))));
      progress->setValue(1 - left / length);
      co_await nextFrame();
    }
    countdown->setText("");
    progress->setValue(1);
    show->setActive(false);
    gift->setActive(true);
    watched();
    co_await seconds(1);
    Hide();
  }
  void Hide() override {
    node().destroy();
    closed();
  }

  virtual void watched() {}  // the player has watched the advert to its end
  virtual void closed() = 0;
};

class RewardedAd : public FullScreenAd {
  void watched() override { AdMobManager::Instance->earned(); }
  void closed() override { AdMobManager::Instance->LoadRewardedAd(); }
};
COMPONENT(RewardedAd)

class InterstitialAd : public FullScreenAd {
  void closed() override { AdMobManager::Instance->LoadInterstitialAd(); }
};
COMPONENT(InterstitialAd)

void AdMobManager::frame() {
  if (started_ || !FirebaseCrashInit::Instance->IsInitialized) return;
  started_ = true;
  LoadRewardedAd();
  LoadInterstitialAd();
  IsInitialized = true;
}

void AdMobManager::LoadRewardedAd() {
  loaded_ = !Application::refuses("ads");
  if (!loaded_) Popup::Notification(GetText("TEXT_AD_LOADING_FAILURE"));
}

void AdMobManager::ShowRewardedAd() {
  if (std::exchange(loaded_, false)) {
    show("RewardedAd");
  } else {
    Popup::Notification(GetText("TEXT_AD_LOADING_FAILURE"));
    LoadRewardedAd();
  }
}

void AdMobManager::LoadInterstitialAd() {
  interstitialLoaded_ = !Application::refuses("ads");
  if (!interstitialLoaded_) logInfo("interstitial ad failed to load an ad with error : refused");
}

void AdMobManager::ShowInterstital() {
  if (adsRemoved && adsRemoved()) return;
  if (std::exchange(interstitialLoaded_, false)) return show("InterstitialAd");
  logInfo("Interstitial ad is not ready yet.");
  LoadInterstitialAd();
}

void AdMobManager::show(const char* ad) {
  engine().templates->make(ad, PopupManager::Instance->canvas(PopupManager::CanvasType::Top));
}

void AdMobManager::earned() {
  engine().post(this, [call = OnFinishedRewarded] {
    if (call) call();
  });
}
