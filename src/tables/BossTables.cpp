#include "tables/BossTables.h"

#include <algorithm>

#include "tables/TableReader.h"

using enum CommonDataType;

void BossTables::read(TableReader& read) {
  read(WORLD_BOSS, worldBosses_, firstWins);
  auto tiers = read.rows<WorldBossChallengeRewardData>(WORLD_BOSS_CHALLENGE_REWARD, enabled);
  std::ranges::stable_sort(tiers, {}, &WorldBossChallengeRewardData::Damage);
  read.file(WORLD_BOSS_CHALLENGE_REWARD, worldBossRewards_, std::move(tiers));
  read(WORLD_BOSS_RANKING_REWARD, worldBossRankingRewards_);
  read(DEVIL_ABILITY, devils_, available | grouped);
  read(DEVIL_CHALLENGE_REWARD, devilRewards_, available | grouped);
  read(DIMENSION_PLUNDER, plunder_, firstWins);
}
