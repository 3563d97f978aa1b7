// Handles messages that change the player's state while the game is running.
#include "app/Application.h"
#include "engine/text/Markup.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/account/Deposits.h"
#include "player/account/PostOffice.h"
#include "player/shop/PlayerEventGames.h"
#include "records/messages/Account.h"
#include "records/messages/Connection.h"
#include "records/messages/Duel.h"
#include "records/messages/Lottery.h"
#include "records/messages/RaidAndTower.h"
#include "records/messages/WorldBoss.h"
#include "tables/CommonData.h"

namespace {

void take(const UserBlockNotifyPakcet& message) {
  store().SetBlock(static_cast<uint8>(message.Type), message.BlockTime);
  if (message.Type == BlockReasonType::BLACKLIST || message.Type == BlockReasonType::TEMPBAN)
    Application::Quit();
}
void take(const ChangeNickNameSuccessResPacket& message) {
  if (message.UserName.empty() || message.UserName == store().UserName()) return;
  if (player().UpdateUserName(message.UserName)) toast("TEXT_NOTIFICATION_CHANGE_NICKNAME");
}

void take(const PremiumBuffNotifyPacket& message) {
  player().UpdatePremiumBuff(message.PremiumBuffExpiredTime);
}
void take(const ChatNotifyPacket& message) { player().takeChat(message); }
void take(const LotteryDrawResultsNotifyPacket& message) { player().takeLotteryDraw(message); }
void take(const LotteryInfoNotifyPacket& message) { player().takeLotteryInfo(message); }
void take(const PrizeEntryResultsNotifyPacket& message) { player().takePrizeEntry(message); }
void take(const PrizeEntryResPacket& message) { takePrizeAnswer(message); }
void take(const PrizeDrawInfoNotifyPacket& message) { player().takePrizeDraw(message); }
void take(const BuyLotteryTicketsResPacket& message) { store().UpdateLotteryNumbers(message.LotteryNumbers); }

void take(const InsertMailSuccessRes& message) {
  if (message.MailProp) store().AddMail(message.MailProp);
  Player::OnMailChanged();
}
void take(const DeleteMailNotifyPacket& message) {
  if (message.MailProp) store().RemoveMail(*message.MailProp);
}
void take(const InstantCouponUseSuccessResPacket& message) {
  if (!message.Reward || PostOffice::Instance->claimFor(PROTOCOL::INSTANTCOUPON_USE_REQ)) return;
  player().GiveReward(*message.Reward);
  player().ShowItemAcquisitionNotification(*message.Reward);
  audit("AD, CP, val:{0}, cur:{1}", message.Reward->Value, account().Diamond);
}

void take(const SearchDuelTargetSuccessResPacket& message) { player().DuelTargetList = message.TargetList; }
void take(const SearchDuelTargetFailResPacket&) {
  Change().tutorial(TutorialQuestType::DUEL);  // there is no opponent, and the quest shouldn't wait for one
}
void take(const FinishDuelNotifyPacket& message) {
  auto ranking = store().GetRankingProperty();
  int32 before = ranking ? ranking->Rank : 0;
  store().UpdateDuelRank(message.CurrentRank);
  toast("TEXT_DUEL_DEFEATED", literal(message.ChallengerName), before, message.CurrentRank);
}
void take(const GetDuelRankingRewardSuccessResPacket& message) {
  if (message.Reward) player().GetDuelRankingReward(*message.Reward);
}
void take(const GetRaidRankingRewardSuccessResPacket& message) {
  if (message.Reward)
    player().GetRaidRankingReward(message.RaidId, static_cast<RaidType>(message.RaidType), *message.Reward);
}
void take(const WorldBossDamageNotifyPacket& message) {
  if (!message.Prop) return;
  store().SetWorldBossDamage(message.Prop);
  Player::OnWorldBossDamagePropChanged();
}

template <class... Messages>
void hear(Component& owner) {
  (owner.listen(received<Messages>(), [](const Messages& message) { take(message); }), ...);
}

}  // namespace

void PlayerLogin::hearServer(Component& owner) {
  hear<UserBlockNotifyPakcet, ChangeNickNameSuccessResPacket, PremiumBuffNotifyPacket, ChatNotifyPacket,
       LotteryDrawResultsNotifyPacket, LotteryInfoNotifyPacket, PrizeEntryResultsNotifyPacket,
       PrizeEntryResPacket, PrizeDrawInfoNotifyPacket, BuyLotteryTicketsResPacket, InsertMailSuccessRes,
       DeleteMailNotifyPacket, InstantCouponUseSuccessResPacket, SearchDuelTargetSuccessResPacket,
       SearchDuelTargetFailResPacket, FinishDuelNotifyPacket, GetDuelRankingRewardSuccessResPacket,
       GetRaidRankingRewardSuccessResPacket, WorldBossDamageNotifyPacket>(owner);
}

Price PlayerLogin::GetNicknamePrice() const {
  if (player().UserName() == Player::defaultName) return {};
  return diamonds(tables().ruleInt("CHANGE_NICKNAME_COST"));
}

bool PlayerLogin::UpdateUserName(const std::string& userName) {
  Change change;
  const Price price = GetNicknamePrice();
  store().UpdateUserName(userName);
  const Price paid = payForCompletedRequest(PROTOCOL::CHANGE_NICKNAME_REQ, price);
  if (!paid.isFree())
    auditSpent(whole(paid.amount), formatText("CD, NMC, val:{0}, cur:{1}", -paid.amount, account().Diamond));
  change.quest(AchievementDataId::TUTORIAL_CHANGE_USER_NAME).raise(Player::OnNicknameChanged);
  return price.isFree() || paid == price;
}
