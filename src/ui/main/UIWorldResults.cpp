#include "app/PopupManager.h"
#include "player/Rules.h"
#include "ui/main/LeagueOverlays.h"
#include "ui/main/UIWorld.h"

void UIWorld::listenToResults() {
  listen(Player::OnBattleResult,
         [this](BattleResult result, int32 before, int32 now, const std::vector<RewardData>&) {
           start(showBattleResult(result, before, now));
         });
  listen(Battle::OnItemDropped, [](ItemType type, int32 dataId, double value) {
    bool told = type == ItemType::GROCERY || type == ItemType::EQUIPMENT;
    if (told && PopupManager::Instance->GetPopupCount() == 0)
      player().ShowItemAcquisitionNotification(type, dataId, std::trunc(value), 0.65);
  });
}

Routine UIWorld::showBattleResult(BattleResult result, int32 prevStageNo, int32 currentStageNo) {
  co_await seconds(0.05);
  resultMotion_.kill();
  Node& overlay = *battleResult;
  overlay.setActive(true);
  overlay.get<BattleResultOverlay>()->SetData(result);
  overlay.opacity = 1;
  overlay.scale = {1, 1};
  resultMotion_ = engine().tweens.play(scaleTo(overlay, {1.25f, 1.25f}, 0.1, Ease::QuadIn));
  resultMotion_.append(scaleTo(overlay, {1, 1}, 0.1, Ease::QuadOut))
      .interval(Battle::Instance->ContinuousBattleMode() ? 0.9 : 1.4)
      .append(fadeTo(overlay, 0, 0.3))
      .call([&overlay] { overlay.setActive(false); });

  if (prevStageNo < currentStageNo) PopupManager::Instance->ShowPopup<BossKillReward>("BossKillReward");
  const LeagueData* before = tables().GetLeague(prevStageNo);
  const LeagueData* now = tables().GetLeague(currentStageNo);
  if (!before || !now || now->League < before->League || now->DataId == before->DataId) co_return;
  leaguePromotion->setActive(true);
  leaguePromotion->get<LeaguePromotionOverlay>()->SetData(prevStageNo, currentStageNo);
  player().ChangeCurrentLanguage(now->DataId - 1);
  UpdateLeagueIcon();
}
