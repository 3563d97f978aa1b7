#include "app/PopupManager.h"
#include "player/PlayerAccess.h"
#include "player/account/Deposits.h"
#include "ui/challenge/ChallengeResultPopup.h"
#include "ui/fight/BattleResultOverlay.h"
#include "ui/fight/BossKillReward.h"
#include "ui/fight/FirstPlaceRewardOverlay.h"
#include "ui/fight/JackpotResultPopup.h"
#include "ui/fight/LeaguePromotionOverlay.h"
#include "ui/fight/UIWorld.h"
#include "ui/guide/DialoguePopup.h"

namespace {
// The fight counts from now on. So if the game ends before the player taps OK, the next login pays the reward
// and doesn't give the entry back.
void keepForNextLogin(const std::vector<ChallengeResult::Prize>& prizes) {
  std::vector<RewardData> spoils;
  for (const ChallengeResult::Prize& prize : prizes)
    if (prize.item.Value > 0) spoils.push_back(prize.item);
  Deposits::Instance->replaceEntry(spoils);
}
}  // namespace

void UIWorld::listenToResults() {
  listen(Player::OnBattleResult,
         [this](BattleResult result, int32 before, int32 now, const std::vector<RewardData>&) {
           start(showBattleResult(result, before, now));
         });
  listen(Player::OnFirstPlaceAchieved, [this](LeagueType league) {
    firstPlaceReward->get<FirstPlaceRewardOverlay>()->SetData();
    start(showNpcDialogue(DialogueType::FIRST_PLACE, league, 1.5));
  });

  auto endsIn = [this]<class... Values>(Event<Values...>& event, auto describe) {
    listen(event, [this, describe](Values... values) {
      ChallengeResult result = describe(values...);
      if (result.claim) keepForNextLogin(result.prizes);
      start(showChallengeResult(std::move(result)));
    });
  };
  endsIn(Player::OnDungeonResult, dungeonResult);
  endsIn(Battle::OnRaidResult, raidResult);
  endsIn(Battle::OnDuelWin, duelResult);
  endsIn(Player::OnDevilsWorldResult, devilsWorldResult);
  endsIn(Battle::OnGuildAssaultWin, guildAssaultResult);
  endsIn(Battle::OnTowerResult, towerResult);
  endsIn(Player::OnDefensiveBattleResult, towerResult);
  endsIn(Player::OnRelicWarResult, relicWarResult);
  endsIn(Battle::OnRelicPlunderSuccess, relicPlunderResult);

  listen(Player::OnEventJackpotResult, [](int32 ratio, int64 diamonds) {
    if (auto* popup = PopupManager::Instance->ShowPopup<JackpotResultPopup>("JackpotResultPopup"))
      popup->SetData(ratio, diamonds);
  });
  listen(Battle::OnItemDropped, [](ItemType type, int32 dataId, double value) {
    bool told = type == ItemType::GROCERY || type == ItemType::EQUIPMENT;
    if (told && PopupManager::Instance->GetPopupCount() == 0)
      player().ShowItemAcquisitionNotification(type, dataId, std::trunc(value), 0.65);
  });
}

Routine UIWorld::showBattleResult(BattleResult result, int32 prevStageNo, int32 currentStageNo) {
  co_await seconds(0.05);
  if (duelStart_) duelStart_->destroy();  // the result takes its place
  battleResult->get<BattleResultOverlay>()->SetData(result);
  if (prevStageNo < currentStageNo) BossKillReward::Show();

  const LeagueData* before = tables().GetLeague(prevStageNo);
  const LeagueData* now = tables().GetLeague(currentStageNo);
  if (!before || !now || now->League < before->League || now->DataId == before->DataId) co_return;
  leaguePromotion->get<LeaguePromotionOverlay>()->SetData(*before, *now);
  player().ChangeCurrentLanguage(now->DataId - 1);
  UpdateLeagueIcon();
  start(showNpcDialogue(DialogueType::PROMOTED, now->League, 2.5));
}

Routine UIWorld::showNpcDialogue(DialogueType type, LeagueType league, double delay) {
  co_await seconds(delay);
  const Battle& battle = *Battle::Instance;  // the next fight may have started
  if (battle.InBattle() && battle.BattleContentsType() != BattleContentsType::HUNTING) co_return;
  DialoguePopup::Show(type, static_cast<int>(league));
}

Routine UIWorld::showChallengeResult(ChallengeResult result) {
  co_await seconds(1.2);
  if (auto* popup = PopupManager::Instance->ShowPopup<ChallengeResultPopup>(result.popup))
    popup->SetData(std::move(result));
}
