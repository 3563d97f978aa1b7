#include "player/territory/PlayerFollowers.h"

#include <algorithm>

#include "player/PlayerAccess.h"
#include "player/account/Quota.h"
#include "player/shop/GradeRoll.h"
#include "player/territory/MonsterRace.h"

using Progress = FollowerQuestProgressState;

namespace {

constexpr Quota errands{ContentQuotaType::FOLLOWER_QUEST}, picks{ContentQuotaType::PICK_RANDOM_CARD};

Progress progressOf(const FollowerQuestProperty& quest) { return static_cast<Progress>(quest.Progress); }

void setQuest(int32 slot, const FollowerQuestData& row, Progress progress) {
  const DateTime end = serverTime().addMinutes(row.RequiredTime);
  if (store().GetFollowerQuest(slot))
    store().UpdateFollowerQuest(slot, row.Id, end, static_cast<uint8>(progress));
  else
    store().AddFollowerQuest(std::make_shared<FollowerQuestProperty>(
        FollowerQuestProperty{player().UserNo(), slot, row.Id, end, static_cast<uint8>(progress)}));
  Change().raise(Player::OnFollowerQuestChanged);
}

// Returns a random quest that is offered in the player's league, chosen by weight.
const FollowerQuestData* drawQuest() {
  const int32 league = player().GetCurrentLeagueId();
  const auto weightOf = [league](const FollowerQuestData& row) {
    return row.LeagueId <= league ? row.Prob : 0;
  };
  int32 total = 0;
  for (const FollowerQuestData& row : tables().GetFollowerQuestDatas()) total += weightOf(row);

  int32 rest = chance().range(0, total);
  for (const FollowerQuestData& row : tables().GetFollowerQuestDatas()) {
    if (rest < weightOf(row)) return &row;
    rest -= weightOf(row);
  }
  return nullptr;
}

const ShopData* recruitmentOffer() { return tables().GetShopData(ShopType::SHOP_FOLLOWER, 1); }

}  // namespace

void PlayerFollowers::checkFollowerQuestRefreshTime() {
  const DateTime now = serverTime(), hourBegan = now.date().addHours(now.hour());
  if (store().GetFollowerQuestCount() == 0 || account().FollowerQuestUpdated < hourBegan)
    refreshFollowerQuest();
}

void PlayerFollowers::refreshFollowerQuest() {
  Change change;
  for (int32 slot = 0; slot < followerQuestSlots; ++slot) {
    auto quest = store().GetFollowerQuest(slot);
    if (quest && (progressOf(*quest) == Progress::ON_GOING || progressOf(*quest) == Progress::GET_REWARD))
      continue;
    const FollowerQuestData* row = drawQuest();
    if (!row) break;
    setQuest(slot, *row, Progress::NOT_CONFIRM);
  }
  store().UpdateFollowerQuestUpdateTime(serverTime());
}

void PlayerFollowers::AcceptFollowerQuest(int32 index) {
  if (!errands.admitsOrToast()) return;
  auto quest = store().GetFollowerQuest(index);
  if (!quest) return toast("TEXT_NOTIFICATION_NO_QUEST");
  if (progressOf(*quest) != Progress::NOT_CONFIRM) return toast("TEXT_NOTIFICATION_ALREADY_CONFIRM");
  const FollowerQuestData* row = tables().GetFollowerQuestData(quest->DataId);
  if (!row) return;
  const auto grade = static_cast<int32>(row->FellowerGrade);
  auto followers = store().GetFollower(grade);
  if (!followers || followers->Count < row->RequiredFellower)
    return toast("TEXT_NOTIFICATION_NOT_ENOUGHT_FOLLOWER_TO_COMPLETE_QUEST");

  Change change;
  errands.spend(change, "UQ, FQ, cur:{0}, Id:" + std::to_string(row->Id));
  store().UpdateFollower(grade, -row->RequiredFellower, 0);
  setQuest(index, *row, Progress::ON_GOING);
}

void PlayerFollowers::GetFollowerQuestReward(int32 index) {
  auto quest = store().GetFollowerQuest(index);
  if (!quest) return toast("TEXT_NOTIFICATION_NO_QUEST");
  if (progressOf(*quest) != Progress::GET_REWARD) return toast("TEXT_NOTIFICATION_QUEST_NOT_FINISHED");
  const FollowerQuestData* row = tables().GetFollowerQuestData(quest->DataId);
  if (!row) return;

  Change change;
  store().UpdateFollowerQuest(index, row->Id, quest->Finished, static_cast<uint8>(Progress::FINISHED));
  store().UpdateFollower(static_cast<int32>(row->FellowerGrade), row->RequiredFellower, 0);
  player().GiveReward(row->Reward);
  player().ShowItemAcquisitionNotification(row->Reward);
  audit("AD, FQ, val:{0}, cur:{1}, data:{2}", row->Reward.Value, account().Diamond, row->Id);
  change.raise(Player::OnFollowerQuestChanged);
}

Price PlayerFollowers::GetRecruitmentPrice() const {
  return recruitmentOffer() ? diamonds(recruitmentOffer()->PriceValue) : Price{};
}

bool PlayerFollowers::RequestFollowerRecruitment(bool free) {
  const Quota recruitments{ContentQuotaType::FOLLOWER_RECRUITMENT, free ? freeRecruitment : paidRecruitment};
  if (!recruitments.admitsOrToast()) return false;
  Change change;
  if (!free) {
    const Price price = GetRecruitmentPrice();
    if (!recruitmentOffer() || !change.pay(price)) return false;
    auditSpent(whole(price.amount),
               formatText("CD, FRP, val:{0}, cur:{1}", -price.amount, account().Diamond));
  }
  return recruitments.spend(change, free ? "UQ, FRF, cur:{0}" : "UQ, FRP, cur:{0}");
}

ItemGrade PlayerFollowers::pickRandomFollower() {
  if (!recruitmentOffer()) return ItemGrade::GRADE_1;
  const RandomBoxData& box = tables().GetRandomBoxData(recruitmentOffer()->Reward.DataId);
  return static_cast<ItemGrade>(GradeRoll(box, chance()).grade);
}

void PlayerFollowers::HireFollower(ItemGrade grade) {
  const auto number = static_cast<int32>(grade);
  if (store().GetFollower(number))
    store().UpdateFollower(number, 1, 1);
  else
    store().AddFollower(
        std::make_shared<FollowerProperty>(FollowerProperty{player().UserNo(), number, 1, 1}));
  audit("HFR, grade:{0}, Count:{1}", number, store().GetFollower(number)->Count);
  Change().tutorial(TutorialQuestType::FOLLOWER).raise(Player::OnFollowerQuestChanged);
}

void PlayerFollowers::CreateMonsterRaceInfo() {
  std::vector<int32>& runners = MonsterRaceInfo.MonsterIdList;
  if (!runners.empty()) return;
  std::vector<int32> others;
  for (int32 i = 0; i < tables().GetMonsterRaceDataCount(); ++i)
    others.push_back(tables().GetMonsterRaceDataByIndex(i)->MonsterId);
  while (runners.size() < MonsterRace::lanes && !others.empty()) {
    runners.push_back(chance().oneOf(others));
    std::erase(others, runners.back());
  }
}

void PlayerFollowers::GiveMonsterRaceReward(int32 rank) {
  Change change;
  const RewardData prize = MonsterRace::prizeOf(rank);
  player().GiveReward(prize.ItemType, prize.DataId, prize.Value, true);
  audit("AD, MR, val:{0}, cur:{1}", prize.Value, account().Diamond);
  resetMonsterRaceInfo();
  change.tutorial(TutorialQuestType::MONSTER_RACE).raise(Player::OnMonsterRaceChanged);
}

void PlayerFollowers::PickRandomCard(int32 dataId) {
  const RandomCardData& card = tables().GetRandomCardData(dataId);
  Change change;
  if (!picks.spend(change, "UQ, PKCR, cur:{0}, id:{1}")) return;

  if (card.AbilityType == AbilityType::NONE) {
    auto dealt = store().GetItem(ItemType::RANDOMCARD, dataId);
    const int64 amount = dealt ? dealt->Count : 0;
    player().GiveReward(ItemType::DIAMOND, 0, static_cast<double>(amount), true);
    audit("AD, RDCD, val:{0}, cur:{1}", amount, account().Diamond);
  } else if (auto running = store().GetItem(ItemType::RANDOMCARD_BUFF, dataId)) {
    // The buff may have ended without being removed yet.
    const DateTime from = std::max(running->Expired, serverTime());
    store().UpdateItemExpiredTime(ItemType::RANDOMCARD_BUFF, dataId, from.addMinutes(card.Duration));
    change.recount();
  } else {
    player().UpdateItem(ItemType::RANDOMCARD_BUFF, dataId, 1, card.Duration);
    change.recount();
  }
  change.tutorial(TutorialQuestType::RANDOM_CARD);
}
