#include "player/account/PlayerMail.h"

#include <algorithm>
#include <map>

#include "player/PlayerAccess.h"
#include "player/account/PostOffice.h"
#include "player/account/PrivateBuffName.h"
#include "player/account/Superfluous.h"
#include "player/shop/PlayerEventGames.h"
#include "tables/CommonData.h"

namespace {

// If the player owns at least this many diamonds after opening mails, the state is uploaded at once.
constexpr int64 fortune = 500'000;

// Adds the mail's content to the rewards. A box with its own rewards is opened here, once for each unit. Any
// other box is a free draw of equipment: GiveReward() makes that.
void unpackMail(const MailProperty& mail, std::vector<RewardData>& rewards) {
  const int32 id = mail.AttachItemId;
  if (mail.AttachItemType != ItemType::RANDOM_BOX || tables().GetRandomBoxData(id).RandomRewardGroup <= 0)
    return addReward(rewards, {mail.AttachItemType, id, mail.Value});
  for (int64 times = std::max<int64>(whole(mail.Value), 1); times > 0; --times)
    for (const RandomRewardData& entry : CalcRandombox(tables(), id, chance()))
      addReward(rewards, {entry.RewardType, entry.Id, entry.ValueMin});
}

// Writes the audit lines of mails. Each line has what the player owns after that mail, although the rewards
// of all mails are only given together at the end.
class MailAudit {
 public:
  void add(const MailProperty& mail) {
    const int32 id = mail.AttachItemId;
    const int64 value = whole(mail.Value);
    if (mail.AttachItemType == ItemType::GROCERY) {
      int64& count = groceries_.try_emplace(id, player().GetItemCount(id)).first->second;
      count += value;
      audit("AG, ML, dataId:{0}, val:{1}, cur:{2}, title:{3}", id, value, count, mail.Title);
    } else if (mail.AttachItemType == ItemType::DIAMOND) {
      diamonds_ += value;
      audit("AD, ML, val:{0}, cur:{1}, title:{2}", value, diamonds_, mail.Title);
    }
  }
  int64 diamonds() const { return diamonds_; }

 private:
  int64 diamonds_ = account().Diamond;
  std::map<int32, int64> groceries_;
};

void showRewards(const std::vector<RewardData>& rewards, Change& change) {
  if (rewards.empty() || rewards.front().ItemType == ItemType::TREASURE_PLATE) return;
  if (rewards.size() > 1)
    change.raise(Player::OnItemAcquired, rewards);
  else if (rewards.front().ItemType == ItemType::PRIVATE_BUFF)
    notice(privateBuffName(rewards.front().DataId));
  else
    player().ShowItemAcquisitionNotification(rewards.front());
}

}  // namespace

void PlayerMail::InsertMail(std::string title, ItemType type, int32 itemId, double value) {
  InsertMail(std::move(title), type, itemId, value, serverTime().addDays(7));
}

void PlayerMail::InsertMail(std::string title, ItemType type, int32 itemId, double value, DateTime expires) {
  PostOffice::Instance->post(
      {0, player().UserNo(), std::move(title), "", type, itemId, value, serverTime(), expires});
}

void PlayerMail::GetMailItem(const List<Ref<MailProperty>>& mails) {
  Change change;
  MailAudit received;
  std::vector<RewardData> rewards;
  std::vector<const EventPrizeData*> prizes;
  for (const Ref<MailProperty>& mail : mails) {
    if (!mail) continue;
    store().RemoveMail(*mail);
    if (const EventPrizeData* prize = prizeIn(*mail)) {
      prizes.push_back(prize);
    } else {
      unpackMail(*mail, rewards);
      received.add(*mail);
    }
  }

  std::erase_if(rewards, isSuperfluous);
  for (const RewardData& reward : rewards) player().GiveReward(reward);
  showRewards(rewards, change);
  // Prizes are given last. A toast covers an earlier one that differs only in its number, so the few diamonds
  // for taking part in the draw would hide those of the prize.
  for (const EventPrizeData* prize : prizes) givePrize(*prize);
  change.raise(Player::OnMailChanged);
  if (received.diamonds() >= fortune) change.upload();
}
