#include "ui/challenge/DamageRewardPopup.h"

#include <algorithm>
#include <functional>

#include "app/Amounts.h"
#include "app/Items.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "engine/widgets/ScrollView.h"
#include "player/PlayerAccess.h"
#include "player/challenge/Challenges.h"
#include "player/growth/Bonuses.h"
#include "widgets/RewardTier.h"

namespace {

struct Tier {
  double damage;
  RewardData reward, second;
  bool reached;
  bool secondLocked = false;
};

class DamageRewardPopup : public StackPopup {
 public:
  void Show(std::function<std::vector<Tier>()> tiers) {
    tiers_ = std::move(tiers);
    redraw();
    auto best = std::ranges::find_if(itemList, [](ItemWiget& row) { return row.mine->active(); });
    best != itemList.end() ? scroll->show(best->node()) : scroll->setPosition(1);
  }

  void redraw() override {
    const std::vector<Tier> tiers = tiers_();
    if (!tiers.empty()) grocery1Name->setText(GetItemName(tiers[0].reward.ItemType, tiers[0].reward.DataId));
    itemList.fill(tiers, [](ItemWiget& row, const Tier& tier) {
      const bool second = tier.second.Value > 0;
      row.tier->show(ToDamageString(tier.damage), tier.reward,
                     second && !tier.secondLocked ? tier.second : RewardData{});
      row.rewardLock2->setActive(second && tier.secondLocked);
      row.mine->setActive(tier.reached);
    });
  }

 private:
  ROW(ItemWiget, (RewardTier, tier, ""), (Node, rewardLock2, "Item_2_Lock"), (Node, mine, "Mine"))
  ROWS((ItemWiget, itemList))
  PARTS((ScrollView, scroll), (Label, grocery1Name))

  std::function<std::vector<Tier>()> tiers_ = [] { return std::vector<Tier>(); };
};

COMPONENT(DamageRewardPopup)

void show(const std::string& popup, std::function<std::vector<Tier>()> tiers) {
  PopupManager::Instance->ShowPopup<DamageRewardPopup>(popup)->Show(std::move(tiers));
}

template <class Row>
std::vector<Tier> tiersOf(BattleContentsType mode, TableRows<Row> rows, const Row* reached) {
  std::vector<Tier> tiers;
  for (const Row& row : rows) {
    const auto [first, second] = damageRewards(mode, row.RewardList);
    tiers.push_back({row.Damage, first, second, &row == reached});
  }
  return tiers;
}

std::vector<Tier> worldBossTiers() {
  auto record = store().GetWorldBossDamage();
  const auto* reached = tables().GetWorldBossChallengeReward(record ? record->BestDamage : 0);
  std::vector<Tier> tiers;
  for (const WorldBossChallengeRewardData& row : tables().GetWorldBossChallengeRewards())
    tiers.push_back({.damage = row.Damage,
                     .reward = {row.RewardType, 0, row.RewardValue},
                     .second = {row.RewardType2, row.RewardDataId2, row.RewardValue2},
                     .reached = &row == reached,
                     .secondLocked = !isOpen("CONTENTS_LIMIT_FOR_ELIXIR_2")});
  return tiers;
}

}  // namespace

void showDevilRewards(int32 devil) {
  show("DevilChallengeReward", [devil] {
    auto record = store().GetDevilChallenge(devil);
    return tiersOf(BattleContentsType::DEVILS_WORLD, tables().GetDevilChallengeRewards(devil),
                   tables().GetDevilChallengeReward(devil, record ? record->MaxDamage : 0));
  });
}

void showRaidRewards(int32 raidId) {
  show("RaidChallengeReward", [raidId] {
    auto record = store().GetRaidRanking(raidId);
    return tiersOf(BattleContentsType::RAID, tables().GetRaidChallengeRewards(raidId),
                   tables().GetRaidChallengeReward(raidId, record ? record->MaxDamage : 0));
  });
}

void showWorldBossRewards() { show("WorldBossChallengeReward", worldBossTiers); }
