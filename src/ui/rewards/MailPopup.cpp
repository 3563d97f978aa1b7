#include "ui/rewards/MailPopup.h"

#include <algorithm>

#include "app/Amounts.h"
#include "app/Items.h"
#include "engine/Templates.h"
#include "engine/text/Markup.h"
#include "net/Messages.h"
#include "player/account/PostOffice.h"
#include "player/account/PrivateBuffName.h"
#include "player/account/Superfluous.h"
#include "player/quests/QuestState.h"
#include "ui/shared/RewardFlight.h"

namespace {

// Returns the mails without those that the player has already claimed.
template <class Mails>
Mails withoutClaimed(Mails mails) {
  std::erase_if(mails, [](const auto& mail) { return PostOffice::Instance->isClaimed(*mail); });
  return mails;
}

// Returns the mails that the player can claim all at once. Buffs aren't among them, because a buff starts
// when its mail is claimed.
List<Ref<MailProperty>> mailsToGetTogether() {
  return withoutClaimed(store().GetAllMailExcept(ItemType::PRIVATE_BUFF));
}

constexpr auto firstLevelReward = static_cast<int32>(AchievementDataId::LEVEL_REWARD_START);
constexpr auto lastLevelReward = static_cast<int32>(AchievementDataId::LEVEL_REWARD_END);

// Returns the rewards for hero levels that weren't claimed yet.
std::vector<const AchievementData*> levelRewards() {
  std::vector<const AchievementData*> levels;
  for (int32 id = firstLevelReward; id <= lastLevelReward; ++id) {
    const AchievementData* level = tables().GetAchievementData(id, 0);
    if (level && !isRewarded(id)) levels.push_back(level);
  }
  return levels;
}

}  // namespace

void MailPopup::created() {
  listen(reply<ReceiveMailItemSuccessRes>(), &MailPopup::celebrate);
  btnGetAll->clicked = [this] { getItemAll(); };
}

void MailPopup::redraw() {
  const List<Ref<MailProperty>> mails = withoutClaimed(store().GetAllMail());
  const std::vector<const AchievementData*> levels = levelRewards();
  itemList.fill(static_cast<int>(mails.size() + levels.size()), [&](MailListItem& row, int place) {
    const auto i = static_cast<std::size_t>(place);
    if (i < mails.size())
      drawMail(row, mails[i]);
    else
      drawLevelReward(row, *levels[i - mails.size()]);
    row.ready->setActive(row.btnGet->interactable());
  });
  empty->setActive(mails.empty() && levels.empty());
  btnGetAll->setInteractable(!mailsToGetTogether().empty() ||
                             std::ranges::any_of(levels, [](auto* level) { return isReached(level->Id); }));
}

void MailPopup::drawMail(MailListItem& row, const Ref<MailProperty>& mail) {
  row.icon->setSprite(GetItemIconSprite(mail->AttachItemType, mail->AttachItemId));
  row.count->setText("x" + amountText(mail->Value));
  row.content->setText(literal(mail->AttachItemType == ItemType::PRIVATE_BUFF
                                   ? privateBuffName(mail->AttachItemId)
                                   : GetText(mail->Title)));
  row.content->color = {};
  row.bottom->setText(GetText("TEXT_EXPIRED_DATE", mail->ExpiredTime.text()));
  row.btnGet->setInteractable(true);
  const bool startsBuff = mail->AttachItemType == ItemType::PRIVATE_BUFF;
  row.btnGet->doubleTap = startsBuff ? Button::DoubleTap::No : Button::DoubleTap::Yes;
  row.btnGet->clicked = [this, &row, mail] {
    claimedAt_ = row.icon->node().canvasPosition();
    claim({mail});
  };
}

void MailPopup::drawLevelReward(MailListItem& row, const AchievementData& level) {
  const std::string amount = formatText("{0:N0}", whole(level.Reward.Value));
  row.icon->setSprite(GetItemIconSprite(ItemType::DIAMOND, 0));
  row.count->setText("x" + amount);
  row.content->setText(GetText("TEXT_LEVEL_REWARD_LOCKED", level.TargetCount));
  row.content->color = Color::rgb(0xFFED00);
  row.bottom->setText(GetText("TEXT_LEVEL_REWARD_DIAMOND", amount));
  row.btnGet->setInteractable(isReached(level.Id));
  row.btnGet->doubleTap = Button::DoubleTap::Yes;
  row.btnGet->clicked = [this, &row, level] {
    claimedAt_ = row.icon->node().canvasPosition();
    getLevelReward(level);
  };
}

void MailPopup::getLevelReward(const AchievementData& level) {
  player().GiveAchievementReward(level.Id, 1);
  showRewardFlight(level.Reward, claimedAt_);
}

void MailPopup::getItemAll() {
  claimedAt_ = btnGetAll->node().canvasPosition();
  for (const AchievementData* level : levelRewards())
    if (isReached(level->Id)) getLevelReward(*level);
  claim(mailsToGetTogether());
}

void MailPopup::claim(const List<Ref<MailProperty>>& mails) {
  for (const auto& mail : mails)
    if (!isSuperfluous({mail->AttachItemType, mail->AttachItemId, mail->Value}))
      toCelebrate_.insert(mail->InstanceId);
  PostOffice::Instance->claim(mails);
  dirty();
}

// Shows the rewards of the mails that were claimed in this window. The game also claims mails for other
// windows, and these show the rewards themselves.
void MailPopup::celebrate(const ReceiveMailItemSuccessRes& answer) {
  std::vector<RewardData> rewards;
  for (const Ref<MailProperty>& mail : answer.MailPropList)
    if (mail && toCelebrate_.erase(mail->InstanceId) && isShown())
      addReward(rewards, {mail->AttachItemType, mail->AttachItemId, mail->Value});
  for (const RewardData& reward : rewards) showRewardFlight(reward, claimedAt_);
}

COMPONENT(MailPopup)
