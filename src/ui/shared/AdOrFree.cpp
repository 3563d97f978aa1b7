#include "ui/shared/AdOrFree.h"

#include "app/AdMobManager.h"
#include "engine/Templates.h"
#include "engine/View.h"
#include "player/PlayerAccess.h"

void adOrFree(Component& screen, std::function<void()> earned) {
  if (player().AdsRemoved()) return earned();
  AdMobManager::Instance->OnFinishedRewarded = [asker = Weak<Component>(&screen), earned] {
    if (asker) earned();
  };
  AdMobManager::Instance->ShowRewardedAd();
}

namespace {

class FilmSign : public View {
  void redraw() override { node().opacity = player().AdsRemoved() ? 0 : 1; }
};

COMPONENT(FilmSign)

}  // namespace
