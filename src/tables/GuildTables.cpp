#include "tables/GuildTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void GuildTables::read(TableReader& read) {
  read(GUILD_LEVEL, levels_);
  read(GUILD_BUFF, buffs_);
  read(GUILD_ASSAULT, assaults_);
  read(GUILD_SHOP, shop_);
  read(GUILD_EMBLEM, emblems_);
  read(RELIC_WAR, relics_, available | grouped);
  read(RELIC_BUFF, relicBuffs_, grouped);
}

GuildTables::Progress GuildTables::progress(int64 contribution) const {
  Progress progress = {contribution};
  for (const GuildLevelData& level : levels_.rows()) {
    progress.next = level.Exp;
    if (progress.current < level.Exp) break;
    progress.current -= level.Exp;
  }
  return progress;
}
