// The fights by their battle id, the maps and the hunting regions.
#pragma once

#include "tables/BattleParameter.h"
#include "tables/Table.h"

// One fight. The stages of the leagues are numbered from 1, all other fights stand above them.
TABLE_ROW(BattleContentsData, (int32, Id, "data_id"), (::ContentsType, ContentsType),
          // For each monster killed.
          (double, Gold), (int64, Exp), (int32, RandomBoxId, "random_box"),
          (std::string, BossNameAlias, "boss_name"),
          // The number of bosses; in a league the stage's place in its block, from 1 on.
          (int32, BossNo), (BattleParameter, BattleParam));

TABLE_ROW(MapData, (int32, Id, "data_id"), (std::string, SoundName),
          (std::string, TemplateName, "prefab_name"));

// The lists have an entry for each kind of monster: its weight out of 100, its size, and factors on rewards
// and stats.
TABLE_ROW(HuntingData, (int32, RegionId), (int32, MapId),
          (std::vector<int32>, CreatureIdList, "creature_{}", 3),
          (std::vector<int32>, CreatureProbList, "creature_{}_prob", 3),
          (std::vector<float>, CreatureScaleList, "creature_{}_scale", 3),
          (std::vector<float>, CreatureRewardList, "creature_{}_reward", 3),
          (std::vector<float>, CreatureAbilityList, "creature_{}_ability", 3));

class StageTables {
 public:
  void read(TableReader& read);

  // An empty one, with the id 0, when there is none.
  const BattleContentsData& GetBattleContentsData(int32 battleId) const { return stages_.get(battleId); }
  // Of the fights that are no stage of the ladder; 0 when there is none.
  int32 GetFirstIdForBattleContents(ContentsType type) const { return firstStages_.get(type).Id; }

  // An empty one when there is none.
  const MapData& GetMapData(int32 id) const { return maps_.get(id); }

  const HuntingData* GetHuntingData(int32 regionId) const { return hunting_.find(regionId); }
  int32 GetHuntingDataCount() const { return static_cast<int32>(hunting_.rows().size()); }
  // Returns the region of a stage. Each league of a round of five begins five regions further.
  int32 GetHuntingId(int32 stageNo, int32 leagueNo) const;

 private:
  Table<BattleContentsData, &BattleContentsData::Id> stages_;
  Table<BattleContentsData, &BattleContentsData::ContentsType> firstStages_;
  Table<MapData, &MapData::Id> maps_;
  Table<HuntingData, &HuntingData::RegionId> hunting_;
};
