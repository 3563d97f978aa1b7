#include "ui/rewards/OfflinewReward.h"

#include "app/Amounts.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/shared/AdOrFree.h"
#include "widgets/Countdown.h"
#include "widgets/ItemSlot.h"

namespace {

int priority(ItemType type) {
  return type == ItemType::DIAMOND ? 0 : type == ItemType::GROCERY ? 1 : type == ItemType::EQUIPMENT ? 2 : 3;
}

std::string awayText(double seconds) {
  return "(" + GetText("TEXT_OFFLINE_REWARD_TIME") + ") " + durationText(seconds);
}

}  // namespace

void OfflinewReward::created() {
  btnOk->clicked = [this] { Hide(); };
  btnAdReward->clicked = [this] { showAds(); };
}

void OfflinewReward::SetData(const OfflineRewardData& reward) {
  reward_ = reward;
  reward_.results.clear();
  for (RewardData drop : reward.results) {  // add up rewards of the same kind, and drop fractions
    drop.Value = std::trunc(drop.Value);
    if (drop.Value > 0) addReward(reward_.results, drop);
  }
  std::ranges::stable_sort(reward_.results, [](const RewardData& a, const RewardData& b) {
    if (priority(a.ItemType) != priority(b.ItemType)) return priority(a.ItemType) < priority(b.ItemType);
    return a.ItemType == ItemType::EQUIPMENT && a.DataId < b.DataId;
  });
  double hours = tables().GetRuleServer("MAX_OFFLINE_REWARD_TIME");
  offlineRewardMaxTime->setText(formatText("Max {0} {1}", whole(hours), GetText("TEXT_HOUR")));
  killCount->setText(GetText("TEXT_NAMED_NUMBER", GetText("TEXT_SAVING_MODE_MONSTER_KILL_COUNT_PER_MIN"),
                             reward_.KillCountPerMin));
  offlineRewardTime->setText(awayText(reward_.OfflineTime));
  double part = hours > 0 ? reward_.OfflineTime / (hours * 3600.0) : 1;
  sliderTime->setValueSilently(static_cast<float>(part));
  offlienReawrdFull->setActive(part >= 1);
  showDoubled(false);
  fillDrops();
  showSleeper();
  showGains(0);
  engine().tweens.play(change<float>(
      *this, [] { return 0.f; }, [this](float part) { showGains(part); }, 1, 1, Ease::QuadOut));
}

void OfflinewReward::showSleeper() {
  const int32 worn = store().GetEquippedCostumeId(CostumeType::COSTUME);
  hero->show(MountType::NONE, HeroSkins::of(tables().GetCostumeData(CostumeType::COSTUME, worn),
                                            player().GetMainHero().get()));
  hero->ChangeAnimation("sleep", 1, true);
}

// Shows a part of each amount. `part` rises from 0 to 1, so the amounts count up.
void OfflinewReward::showGains(float part) {
  double diamonds = 0;
  for (const RewardData& reward : reward_.results)
    if (reward.ItemType == ItemType::DIAMOND) diamonds = reward.Value;
  goldText->setText(ToDamageString(std::trunc(reward_.Gold * part)));
  expText->setText(ToDamageString(std::trunc(reward_.Exp * part)));
  diamondText->setText(formatText("{0:N0}", whole(diamonds * part)));
}

void OfflinewReward::fillDrops() {
  itemList->clear();
  for (const RewardData& reward : reward_.results) {
    // Creates new slots instead of pooled ones, because after a long absence there are more kinds of things
    // than the pool has slots.
    if (reward.ItemType == ItemType::GROCERY) CreateItemSlot(*itemList, slotOf(reward), false);
    if (reward.ItemType != ItemType::EQUIPMENT) continue;
    if (const EquipmentData* piece = tables().GetEquipmentData(reward.DataId))
      CreateItemSlot(*itemList, slotOf(*piece, whole(reward.Value)), false);
  }
  equipmentListDesc->setText(formatText("<< {0} >>", GetText("TEXT_OFFLINE_REWARD_DROP_ITEM")));

  // The window is as high as needed, for up to two rows.
  constexpr float mostRows = 298;
  Arranger::arrangeAll(*itemList);
  const bool found = !itemList->children().empty();
  const float height = found ? std::min(itemList->size().y, mostRows) : 0;
  drops->setActive(found);
  equipmentListDesc->node().setActive(found);
  window->resize(window->size() + Vec2{0, height - scroll->node().size().y});
}

void OfflinewReward::showDoubled(bool paid) {
  btnAdReward->node().setActive(!paid);
  doubled->setActive(paid);
}

void OfflinewReward::showAds() {
  adOrFree(*this, [this] { getAdsReward(); });
}

void OfflinewReward::getAdsReward() {
  showDoubled(true);  // hides the button, so that the rewards are doubled only once
  Change change;
  player().UpdateMoney(reward_.Gold, 0);
  player().UpdateHeroExp(CreatureType::KNIGHT, 1, reward_.Exp);
  for (const RewardData& reward : reward_.results) {
    player().GiveReward(reward);
    Player::OnRewardTold(reward);
    if (reward.ItemType == ItemType::DIAMOND)
      audit("AD, ORAD, val:{0}, cur:{1}, time:{2}", reward.Value, account().Diamond, reward_.OfflineTime);
  }
  change.quest(AchievementDataId::DAILY_SHOW_ADS);
  audit("ORAD, time:{0}, gold:{1}, exp:{2}", reward_.OfflineTime, reward_.Gold, reward_.Exp);
  player().ShowItemAcquisitionNotification(ItemType::GOLD, 0, reward_.Gold, 0.65);
  player().ShowItemAcquisitionNotification(ItemType::EXP, 0, reward_.Exp, 0.65);
}

void OfflinewReward::Hide() {
  StackPopup::Hide();
  node().destroy();
}

COMPONENT(OfflinewReward)
