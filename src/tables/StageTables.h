// All fights by their battle id, the maps and the hunting regions.
#pragma once

#include "tables/BattleParameter.h"
#include "tables/Table.h"

// A fight. The stages of the leagues are numbered from 1; all other fights have higher numbers.
TABLE_ROW(BattleContentsData, (int32, Id, "data_id"), (::ContentsType, ContentsType),
          // The reward for each monster that is killed, or for a fight in the league.
          (double, Gold), (int64, Exp), (int32, RandomBoxId, "random_box"),
          (std::string, BossNameAlias, "boss_name"),
          // The number of bosses. In a league, one row of the table stands for many stages, and this is the
          // stage's position among them, from 1.
          (int32, BossNo), (BattleParameter, BattleParam),
          // The exponents with which hit points, damage and gold grow from stage to stage. Where BossRank
          // changes, StageMaker evens the growth out.
          (double, HpBossNoExponent), (double, DamageBossNoExponent), (double, GoldBossNoExponent),
          (int32, BossRank),
          // Not used by the game:
          (ContentsDifficulty, Difficulty), (int32, BossSum));

TABLE_ROW(MapData, (int32, Id, "data_id"), (std::string, SoundName),
          (std::string, TemplateName, "prefab_name"),
          // Not used by the game:
          (std::string, NameAlias), (std::string, AtlasName), (std::string, SimpleAtlasName),
          (std::string, SimpleMapImage, "simeple_map_image"), (std::string, ForegroundImage, "fg_image"),
          (std::vector<std::string>, BackgroundImageList, "bg_image_{}", 5));

// The lists have one entry for each kind of monster: how many percent of the monsters are of this kind, its
// size, and factors for its rewards and stats.
TABLE_ROW(HuntingData, (int32, RegionId), (int32, MapId),
          (std::vector<int32>, CreatureIdList, "creature_{}", 3),
          (std::vector<int32>, CreatureProbList, "creature_{}_prob", 3),
          (std::vector<float>, CreatureScaleList, "creature_{}_scale", 3),
          (std::vector<float>, CreatureRewardList, "creature_{}_reward", 3),
          (std::vector<float>, CreatureAbilityList, "creature_{}_ability", 3));

class StageTables {
 public:
  void read(TableReader& read);

  // Returns the fight, or an empty row with the id 0 if there is none.
  const BattleContentsData& GetBattleContentsData(int32 battleId) const { return stages_.get(battleId); }
  // Returns the id of the first fight of this type outside the leagues, or 0 if there is none.
  int32 GetFirstIdForBattleContents(ContentsType type) const { return firstStages_.get(type).Id; }

  // Returns the map, or an empty row if there is none.
  const MapData& GetMapData(int32 id) const { return maps_.get(id); }

  const HuntingData* GetHuntingData(int32 regionId) const { return hunting_.find(regionId); }
  int32 GetHuntingDataCount() const { return static_cast<int32>(hunting_.rows().size()); }
  // Returns the hunting region for a stage in a league. Each league begins five regions after the one before
  // it, but leagues 6, 11 and so on begin where league 1 does.
  int32 GetHuntingId(int32 stageNo, int32 leagueNo) const;

 private:
  Table<BattleContentsData, &BattleContentsData::Id> stages_;
  Table<BattleContentsData, &BattleContentsData::ContentsType> firstStages_;
  Table<MapData, &MapData::Id> maps_;
  Table<HuntingData, &HuntingData::RegionId> hunting_;
};
