#include "ui/shared/AdOrFree.h"

#include "app/AdMobManager.h"
#include "player/Rules.h"

void adOrFree(Component& screen, std::function<void()> earned) {
  if (player().AdsRemoved()) return earned();
  AdMobManager::Instance->OnFinishedRewarded = [asker = Weak<Component>(&screen), earned] {
    if (asker) earned();
  };
  AdMobManager::Instance->ShowRewardedAd();
}
