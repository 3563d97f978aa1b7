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

// An ad over the whole screen. Whoever closes it early, by its button or the back key, gets nothing.
class RewardedAd : public StackPopup {
  PARTS((Button, btnExit), (Label, countdown), (Slider, progress), (Node, chest), (Node, gift))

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
    chest->setActive(false);
    gift->setActive(true);
    AdMobManager::Instance->earned();
    co_await seconds(1);
    Hide();
  }
  void Hide() override {
    node().destroy();
    AdMobManager::Instance->LoadRewardedAd();
  }
};
COMPONENT(RewardedAd)

void AdMobManager::frame() {
  if (started_ || !FirebaseCrashInit::Instance->IsInitialized) return;
  started_ = true;
  LoadRewardedAd();
  IsInitialized = true;
}

void AdMobManager::LoadRewardedAd() {
  loaded_ = !Application::refuses("ads");
  if (!loaded_) Popup::Notification(GetText("TEXT_AD_LOADING_FAILURE"));
}

void AdMobManager::ShowRewardedAd() {
  if (std::exchange(loaded_, false)) {
    engine().templates->make("RewardedAd", PopupManager::Instance->canvas(PopupManager::CanvasType::Top));
  } else {
    Popup::Notification(GetText("TEXT_AD_LOADING_FAILURE"));
    LoadRewardedAd();
  }
}

void AdMobManager::earned() {
  engine().post(this, [call = OnFinishedRewarded] {
    if (call) call();
  });
}
