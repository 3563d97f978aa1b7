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
  std::vector<RewardData> rewards;
  int64 diamonds = account().Diamond;
  std::map<int32, int64> groceries;  // how many the player owns after each mail
  std::vector<const EventPrizeData*> prizes;
  for (const Ref<MailProperty>& mail : mails) {
    if (!mail) continue;
    store().RemoveMail(*mail);
    if (const EventPrizeData* prize = prizeIn(*mail)) {
      prizes.push_back(prize);
      continue;
    }
    const int32 id = mail->AttachItemId;
    const int64 value = whole(mail->Value);
    // A box with its own rewards is opened here, once for each unit. Any other box is a free draw of
    // equipment: GiveReward() makes that.
    if (mail->AttachItemType == ItemType::RANDOM_BOX && tables().GetRandomBoxData(id).RandomRewardGroup > 0) {
      for (int64 times = std::max<int64>(value, 1); times > 0; --times)
        for (const RandomRewardData& entry : CalcRandombox(tables(), id, chance()))
          addReward(rewards, {entry.RewardType, entry.Id, entry.ValueMin});
    } else {
      addReward(rewards, {mail->AttachItemType, id, mail->Value});
    }

    if (mail->AttachItemType == ItemType::GROCERY) {
      int64& count = groceries.try_emplace(id, player().GetItemCount(id)).first->second;
      audit("AG, ML, dataId:{0}, val:{1}, cur:{2}, title:{3}", id, value, count += value, mail->Title);
    } else if (mail->AttachItemType == ItemType::DIAMOND) {
      audit("AD, ML, val:{0}, cur:{1}, title:{2}", value, diamonds += value, mail->Title);
    }
  }

  std::erase_if(rewards, isSuperfluous);
  for (const RewardData& reward : rewards) player().GiveReward(reward);
  if (!rewards.empty() && rewards.front().ItemType != ItemType::TREASURE_PLATE) {
    if (rewards.size() > 1)
      change.raise(Player::OnItemAcquired, rewards);
    else if (rewards.front().ItemType == ItemType::PRIVATE_BUFF)
      notice(privateBuffName(rewards.front().DataId));
    else
      player().ShowItemAcquisitionNotification(rewards.front());
  }
  // Prizes are given last. A toast covers an earlier one that differs only in its number, so the few diamonds
  // for taking part in the draw would hide those of the prize.
  for (const EventPrizeData* prize : prizes) givePrize(*prize);
  change.raise(Player::OnMailChanged);
  if (diamonds >= fortune) change.upload();
}
