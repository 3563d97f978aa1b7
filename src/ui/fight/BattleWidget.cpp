/*
 * Turns the current battle into one line about its boss. The battle's StageNo is the key: most
 * modes look up their own table row with it and then add a step or a count to the name. Where a
 * needed row is missing, the line stays empty.
 */
#include "ui/fight/BattleWidget.h"

#include "app/DataGame.h"
#include "tables/CommonData.h"

using enum BattleContentsType;

std::string bossLine(const Battle& battle) {
  const CommonData& tables = battle.tables();
  const int32 stage = battle.StageNo;
  auto nameOfCreature = [&](int32 id) {
    const CreatureData* creature = tables.GetCreature(id);
    return creature ? GetText(creature->NameAlias) : "";
  };
  auto atStep = [](int32 step, const std::string& name) {
    return formatText("[{0}] {1}", GetText("TEXT_CONTENTS_STEP", step), name);
  };
  switch (battle.BattleContentsType()) {
    case PROMOTION: {
      const MilitaryRankData* rank = tables.GetMilitaryRankByBattleId(stage);
      return rank && !rank->BossList.empty() ? nameOfCreature(rank->BossList[0]) : "";
    }
    case DUNGEON:
      // The last two digits of the stage are the step: 1207 gives step 7.
      return atStep(stage % 100, GetText(battle.BattleContentsData().BossNameAlias));
    case DEVILS_WORLD: {
      const DevilAbilityData* devil = tables.GetDevilAbilitydDataByBattleId(stage);
      return devil ? atStep(stage % 100, GetText(devil->NameAlias)) : "";
    }
    case RAID: {
      const RaidData* raid = tables.GetRaidDataByBattleId(stage);
      if (!raid) return "";
      return formatText("{0} x{1}", GetText(battle.BattleContentsData().BossNameAlias),
                        raid->MaxStage - battle.NumberOfMonsterKills());
    }
    case RELIC_WAR: {
      const RelicWarData* relic = tables.GetRelicWarDataByBattleId(stage);
      // Counts steps from the first battle of this war: with a BattleStartId of 1011, stage 1013
      // gives 13 - 11 + 1 = step 3.
      return relic ? atStep(stage % 100 - relic->BattleStartId % 100 + 1, nameOfCreature(relic->BossId)) : "";
    }
    case DIMENSION_PLUNDER: {
      const DimensionPlunderData* dimension = tables.GetDimensionPlunderDataByBattleId(stage);
      return dimension ? nameOfCreature(dimension->BossId) : "";
    }
    case TOWER:
    case HUNTING: {
      constexpr int32 crowd = 10;
      // The row is only needed as proof that this step exists; nothing is read from it.
      if (!tables.GetDimensionTowerData(stage % 100)) return "";
      // Counts down from ten enemies: after 3 kills the line ends in x7, and further kills beyond
      // ten leave it at x0.
      return formatText("{0} x{1}", GetText(battle.BattleContentsData().BossNameAlias),
                        std::max(crowd - battle.NumberOfMonsterKills(), 0));
    }
    default:
      return "";
  }
}
