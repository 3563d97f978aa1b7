#include "start/CanvasLoading.h"

#include "app/DataGame.h"
#include "app/ResourceManager.h"
#include "app/SceneUtil.h"
#include "app/SoundManager.h"
#include "base/Format.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "net/DataPlay.h"
#include "player/Player.h"
#include "records/messages/Ranking.h"

void CanvasLoading::created() {
  bool firstRun = DataGame::Instance->clientStoredData.Guid.empty();
  loadingText->setAlias(
      formatText("UI_TEXT_LOADING_TITLE_{0}", firstRun ? 0 : engine().visualRandom.range(0, 8)));
  rankerTitle->setActive(false);
  showProgress(0);
}
void CanvasLoading::started() {
  SoundManager::Instance->PlaySFX("SOUND_SFX_INTRO");
  start(ProcLoad());
}

void CanvasLoading::showProgress(float part) {
  progBar->setValue(part);
  progText->setText(numberText(part * 100, "#0.#") + "%");
}

Routine CanvasLoading::ProcLoad() {
  ResourceManager::Instance->LoadAll();
  for (;;) {
    float loaded = ResourceManager::Instance->GetLoadingProgressAll();
    showProgress(loaded * 0.5f);
    if (loaded >= 1) break;
    co_await nextFrame();
  }
  DataPlay::Instance->CreateObjectPool();
  while (!DataPlay::Instance->IsCreatePool()) {
    showProgress(0.5f + DataPlay::Instance->CreatePoolProgress() * 0.4f);
    co_await nextFrame();
  }
  showProgress(1);

  if (Player::Instance->StageRankerList.size() > 2) {
    updateRankerInfo();
    co_await FadeInRankerTitle(0.8f);
    co_await seconds(1);
  } else {
    co_await seconds(0.1);
  }
  // The prologue counts as seen when it begins, so it is shown only once, even if the player leaves during
  // it.
  ClientStoredData& stored = DataGame::Instance->clientStoredData;
  bool seen = std::exchange(stored.FirstOpen, true);
  if (!seen) DataGame::Instance->SaveClientStoredData();
  SceneUtil::Loading(seen ? "Main" : "Prologue", true);
}

void CanvasLoading::updateRankerInfo() {
  loadingText->node().setActive(false);
  progBar->node().setActive(false);
  road->setActive(false);
  rankerList.fill(3, [](Ranker& row, int i) {
    const StageRankingUser& ranker = *Player::Instance->StageRankerList[static_cast<std::size_t>(i)];
    row.widget->UpdateInfo(ranker.UserName, ranker.GuildName, ranker.PetId, ranker.CostumeId);
  });
}

Routine CanvasLoading::FadeInRankerTitle(float duration) {
  rankerTitle->opacity = 0;
  rankerTitle->setActive(true);
  for (float elapsed = 0; elapsed < duration;) {
    elapsed += delta();
    rankerTitle->opacity = std::min(elapsed / duration, 1.f);
    co_await nextFrame();
  }
  rankerTitle->opacity = 1;
}

COMPONENT(CanvasLoading)
