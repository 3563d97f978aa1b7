#include "tables/BuffTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void BuffTables::read(TableReader& read) {
  read(AD_BUFF, adBuffs_, firstWins);
  read(PREMIUM_BUFF, premiumBuffs_, firstWins);
  read(PRIVATE_BUFF, privateBuffs_, firstWins);
  read(DAILY_BUFF, dailyBuffs_);
  read(BONUS_GAME_REWARD, bonusGameRewards_);
}
