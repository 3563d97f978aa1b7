#include "ui/fight/UIWorld.h"

#include "app/Application.h"
#include "app/Items.h"
#include "app/Popup.h"
#include "engine/Templates.h"
#include "net/BinaryLog.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "ui/buffs/PremiumBuffItem.h"
#include "ui/buffs/PremiumBuffPopup.h"
#include "ui/challenge/RankingWindow.h"
#include "ui/fight/EquipmentDropInfo.h"
#include "ui/main/Navigation.h"
#include "ui/rewards/OfflinewReward.h"
#include "ui/shared/OpenCondition.h"

namespace {

constexpr int32 surveyStage = 99;

// Creates a notice on the top canvas. Notices remove themselves.
template <class Notice>
Notice* makeNotice(const char* name) {
  Node& canvas = PopupManager::Instance->canvas(PopupManager::CanvasType::Top);
  Node* made = canvas.engine().templates->make(name, canvas);
  return made ? made->get<Notice>() : nullptr;
}

// Returns whether the player would see a window that opens now. Windows on the top canvas would cover it, and
// power saving would hide it.
bool wouldBeSeen() {
  const PopupManager& popups = *PopupManager::Instance;
  return popups.canvas(PopupManager::CanvasType::Popup).opacity > 0 &&
         std::ranges::none_of(popups.canvas(PopupManager::CanvasType::Top).children(),
                              [](const Node* child) { return child->active() && child->get<StackPopup>(); });
}

}  // namespace

void UIWorld::created() {
  listenToBattle();
  listenToResults();
  listen(Player::OnAttendanceAvailable, [this] { start(ShowAttendance()); });
  listen(reply<PremiumBuffNotifyPacket>(), &UIWorld::showPremiumBuff);
  listen(Player::OnItemPurchased, &UIWorld::AddEquipmentDropInfo);
  listen(Player::OnTutorialQuestShortcut, &UIWorld::openContents);
  listen(Player::OnChattingOpenChanged, [this] { popupChatting->setActive(true); });
  stageTitle->setActive(false);
  bindButtons();
}

void UIWorld::bindButtons() {
  btnLeagueBattle->clicked = [] { Battle::Instance->GoLeagueBattle(); };
  btnAchievement->clicked = [] { openPopup("AchievementPopup"); };
  btnBuffItem->clicked = [] { openPopup("BuffItemPopup"); };
  btnChatting->clicked = [this] { popupChatting->setActive(true); };
  btnGuild->clicked = [this] { ShowGuild(false); };
  btnMainNotice->clicked = [this] { ShowMainNotice(); };
  btnRanking->clicked = [this] { ShowRanking(); };
  btnMailbox->clicked = [] { openPopup("MailPopup"); };
  btnPassPackage->clicked = [] { openPopup("PassPackagePopup"); };
  btnLeaguePackge->clicked = [] { openPopup("LimitedPackagePopup"); };
  btnTerritory->clicked = [this] { ShowTerritory(); };
  btnContinuousBattle->clicked = [this] { ShowContinuousBattle(); };
  btnContents->clicked = [] { openPopup("ContentsPopup"); };
  btnleagueLeft->clicked = [this] { moveLeague(-1); };
  btnleagueRight->clicked = [this] { moveLeague(1); };
  btnHuntingLeft->clicked = [this] { moveHuntingGround(-1); };
  btnHuntingRight->clicked = [this] { moveHuntingGround(1); };
  btnGoHunting->clicked = [] { Battle::Instance->GoHunting(); };
  btnBattleAdvice->clicked = [] { openPopup("BattleAdvicePopup"); };
  btnBetaSurvey->clicked = [this] { ShowBetaSurvey(); };
  btnSoldierInfo->clicked = [] { openPopup("SoldierPlayInfoPopup"); };
  offlineReward->get<Button>()->clicked = [this] { showOfflineReward(); };
}

void UIWorld::started() {
  if (DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::PrologueTalkOver]) {
    start(ShowAttendance());
    if (std::exchange(player().AppUpdated, false)) openPopup("UpdateInfoPopup");
  }
  offerOfflineReward();
  listen(BinaryLog::OnTimeAway, [this] { offerOfflineReward(); });
  PopupManager::Instance->ShowPopup<StackPopup>("RankingPopup", false);
  btnBetaSurvey->node().setActive(!Application::addresses().homePage.empty());
}

void UIWorld::offerOfflineReward() {
  const bool gained = player().offlineReward.Gold > 0 || player().offlineReward.Exp > 0;
  offlineReward->setActive(gained);
  engine().tweens.killOf(*offlineReward);
  offlineReward->rotation = 0;
  if (gained) engine().tweens.play(shake(*offlineReward, 15, 0.3, 10)).interval(0.9).loop(-1);
}

// Opens the window with the reward for the time away. The reward moves into the window, because the player
// may get another one while the window is open.
void UIWorld::showOfflineReward() {
  PopupManager::Instance->ShowPopup<OfflinewReward>("OfflineRewardPopup", true, PopupManager::CanvasType::Top)
      ->SetData(std::exchange(player().offlineReward, {}));
  offlineReward->setActive(false);
}

// Opens the windows of the daily and the weekly gift if the player can claim them. Waits until nothing hides
// them: otherwise, the player could close them with the back key without seeing them.
Routine UIWorld::ShowAttendance() {
  co_await until(wouldBeSeen);
  if (player().IsAttendanceAvailable()) openPopup("AttendancePopup");
  if (player().IsWeeklyAttendanceAvailable()) openPopup("WeeklyAttendancePopup");
}

void UIWorld::frame() {
  updateBuffs();
  if (!player().ServerMergerProp) btnMainNotice->node().setActive(false);
  const Battle& battle = *Battle::Instance;
  if (!battle.ContinuousBattleMode())
    numberOfConsecutiveWins->setText(formatText("{0}/{1}", battle.NumberOfConsecutiveWins, 3));
  btnSoldierInfo->node().setActive(battle.GetTerritorySoldierCount() > 0);
  float timeLimit = battleMode(battleContentsType_).countdown;
  sliderBossChallengeTimeLimit->setValueSilently(timeLimit > 0 ? battle.PassedTime / timeLimit : 0);
  updateLocks();
  updateLeagueArrows();
  makeWayForResults();

  bool climbing = battle.BattleContentsType() == BattleContentsType::LEAGUE && battle.RankerChallenge() &&
                  battle.ReservedBattleContentsType() != BattleContentsType::HUNTING &&
                  !popupBattleMode->active();
  btnGoHunting->node().setActive(climbing);
  btnBattleAdvice->node().setActive(climbing && isOpen("BATTLE_ADVISE_OPEN_STAGE"));
}

void UIWorld::updateBuffs() {
  DateTime now = serverTime();
  for (Node* icon : buffs->children())
    if (const auto* buff = icon->get<PremiumBuffItem>()) icon->setActive(buff->runs(now));
}

void UIWorld::showPremiumBuff(const PremiumBuffNotifyPacket& news) {
  if (news.UserName.empty()) return;  // sent after a broken connection
  if (!premiumBuffNotice_) premiumBuffNotice_ = makeNotice<PremiumBuffPopup>("PremiumBuffPopup");
  if (premiumBuffNotice_) premiumBuffNotice_->SetData(news.PremiumBuffId, news.UserName);
}

void UIWorld::AddEquipmentDropInfo(ItemType type, int32 dataId, double value, bool shopPurchase) {
  if (type != ItemType::EQUIPMENT || shopPurchase) return;
  if (auto* notice = makeNotice<EquipmentDropInfo>("WorldEffect/EquipmentDropInfo"))
    notice->Show(dataId, static_cast<int32>(value), true);
}

void UIWorld::updateLocks() {
  imgGuildLocked->setActive(!isOpen("CONTENTS_LIMIT_FOR_GUILD_ADMISSION"));
  if (const LeagueData* league = tables().GetLeague(account().MaxStageNo))
    imgRankingLocked->setActive(league->League < LeagueType::LEAGUE_2);
  imgCharacterInfoNotification->setActive(player().FrameUnlockNotification);

  TableRows<IapData> packages = tables().GetIapDatas(GetMarketType(), IapType::IAP_LEAGUE_PACKAGE);
  if (packages.empty()) return;
  btnLeaguePackge->node().setActive(packages.first([](const IapData& package) {
    return store().GetItem(ItemType::LEAGUE_PACKAGE, package.DataId) != nullptr;
  }));
}

// Shows the arrows that change the league. A player on the first stage of a new league can't choose that
// league yet.
void UIWorld::updateLeagueArrows() {
  int32 chosen = account().CurrentLeagueNo;
  bool free = !Battle::Instance->RankerChallenge();
  const LeagueData* best = tables().GetLeague(account().MaxStageNo);
  bool justEntered = best && player().GetLeagueRank(account().MaxStageNo) == best->StartingRank &&
                     chosen >= best->DataId - 1;
  btnleagueLeft->setInteractable(free);
  btnleagueRight->setInteractable(free);
  btnleagueLeft->node().setActive(free && chosen != 1);
  btnleagueRight->node().setActive(free && best && chosen < best->DataId && !justEntered);
}

void UIWorld::moveLeague(int step) {
  player().ChangeCurrentLanguage(step);
  UpdateLeagueIcon();
}
void UIWorld::moveHuntingGround(int step) {
  if (player().ChangeCurrentLanguage(step)) Battle::Instance->GoHunting();
}

void UIWorld::openContents(TutorialQuestType type) {
  switch (destinationOf(type).menu) {
    case Menu::Contents:
      openPopup("ContentsPopup");
      return TutorialShortcutEvent(type);
    case Menu::Territory:
      return ShowTerritory();
    case Menu::Buffs:
      return openPopup("BuffItemPopup");
    default:
      return;
  }
}

void UIWorld::ShowTerritory() {
  if (mayOpenMenuOrToast()) openPopup("TerritoryPopup");
}

void UIWorld::ShowGuild(bool force) {
  if (!isOpen("CONTENTS_LIMIT_FOR_GUILD_ADMISSION"))
    return toastOpenCondition("CONTENTS_LIMIT_FOR_GUILD_ADMISSION");
  if (force || mayOpenMenuOrToast()) openPopup("GuildPopup");
}

void UIWorld::ShowRanking() {
  if (!mayOpenMenuOrToast()) return;
  const LeagueData* league = tables().GetLeague(account().MaxStageNo);
  if (league && league->League < LeagueType::LEAGUE_2) return toast("TEXT_RANKING_AVAILABLE");
  askForRanking("RankingPopup");
}

void UIWorld::ShowMainNotice() {
  const auto& merger = player().ServerMergerProp;
  if (!merger) return;
  const ServerProperty& server = *player().ServerProp;
  Popup::ShowOKCancel(
      {.title = GetText("TEXT_DIMENSION_MERGER_INFO_TITLE"),
       .content =
           GetText("TEXT_DIMENSION_MERGER_INFO_DESC", server.ServerLevel, merger->MergedServerNo1,
                   server.ServerLevel, merger->MergedServerNo2, merger->NewServerLevel, merger->NewServerNo),
       .size = Popup::ExpandedSize,
       .align = 0});
}

void UIWorld::ShowBetaSurvey() {
  if (account().MaxStageNo < surveyStage) return toast("TEXT_BETA_SURVEY_CONDITION");
  Application::OpenURL(Application::addresses().homePage);
}

void UIWorld::UpdateLeagueIcon() { showLeague(tables().GetLeagueDatas().row(account().CurrentLeagueNo - 1)); }

void UIWorld::showLeague(const LeagueData* league) {
  if (!league) return;
  leagueIcon->setSprite("UI_LeagueIcon", league->IconImg);
  leagueName->setText(GetText("TEXT_LEAGUE_NAME", GetText(league->NameAlias)));
}

COMPONENT(UIWorld)
