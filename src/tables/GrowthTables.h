// The items of the growth systems, and their values at each level.
#pragma once

#include "tables/Table.h"

// Artifacts and pills (liandan), one for each ability.
TABLE_ROW(ArtifactInfoData, (int32, DataId), (::AbilityType, AbilityType), (int32, MaxLevel),
          (std::string, NameAlias), (std::string, IconImg));
using LiandanInfoData = ArtifactInfoData;

TABLE_ROW(ElixirInfoData, (::ElixirType, ElixirType), (::CreatureType, CreatureType),
          (::AbilityType, AbilityType), (AbilityFormulaType, FormulaType), (int32, MaxLevel),
          (int32, BaseCost), (int32, LevelUpCost), (std::string, NameAlias), (std::string, IconImg),
          // Not used by the game:
          (std::string, BgImg, "bg_image"));

TABLE_ROW(MedalInfoData, (MedalType, Type), (::AbilityType, AbilityType), (AbilityFormulaType, FormulaType),
          (int32, BaseCost), (int32, LevelUpCost), (int32, MaxLevel),
          // The level from which the medal is silver, and the level from which it is gold.
          (int32, SilverLevel), (int32, GoldLevel), (std::string, BronzeIcon), (std::string, SilverIcon),
          (std::string, GoldIcon), (std::string, NameAlias));

// An emblem gives the value for its ability and level, times AbilityRatio. Emblems of the class NORMAL only
// count in fights of their ContentsType.
TABLE_ROW(EmblemInfoData, (EmblemClassType, ClassType), (EmblemType, Type), (int32, Id, "data_id"),
          (int32, ShopId), (int32, MaxLevel), (int32, OpenStageNo), (::ContentsType, ContentsType),
          (double, AbilityRatio), (::AbilityType, AbilityType), (std::string, NameAlias),
          (std::string, DescAlias), (std::string, IconImg),
          // Not used by the game:
          (int32, MapBeginId), (int32, MapEndId));

// A sword gives the value for its id and level, times AbilityRatio.
TABLE_ROW(DimensionSwordInfoData, (DimensionSwordType, Type), (int32, Id, "data_id"), (int32, MaxLevel),
          (int32, OpenStageNo), (::AbilityType, AbilityType), (double, AbilityRatio),
          (ItemType, LevelUpItemType, "levelup_item_type"), (int32, LevelUpItemId, "levelup_item_id"),
          (int32, LevelUpBaseCost, "levelup_base_cost"), (int32, LevelUpCost), (std::string, NameAlias),
          (std::string, IconImg),
          // Not used by the game:
          (int32, DimensionTowerId), (int32, DimensionTowerKillCount));
struct DimensionSwordAbilityData {
  int32 DataId = 0;
  std::vector<double> LevelValues;  // for level 1, 2, ...
};

class GrowthTables {
 public:
  void read(TableReader& read);

  TableRows<AbilityLevelData> GetArtifactAbilityDatas() const { return artifactAbilities_.rows(); }
  const AbilityLevelData& GetArtifactAbilityData(AbilityType type) const {
    return artifactAbilities_.at(type);
  }
  TableRows<ArtifactInfoData> GetArtifactInfoDatas() const { return artifacts_.rows(); }
  const ArtifactInfoData& GetArtifactInfoData(AbilityType type) const { return artifacts_.at(type); }
  const ArtifactInfoData* GetArtifactInfoData(int32 id) const { return byDataId(artifacts_, id); }

  TableRows<AbilityLevelData> GetLiandanAbilityDatas() const { return liandanAbilities_.rows(); }
  const AbilityLevelData& GetLiandanAbilityData(AbilityType type) const { return liandanAbilities_.at(type); }
  TableRows<LiandanInfoData> GetLiandanInfoDatas() const { return liandan_.rows(); }
  const LiandanInfoData& GetLiandanInfoData(AbilityType type) const { return liandan_.at(type); }
  const LiandanInfoData* GetLiandanInfoData(int32 id) const { return byDataId(liandan_, id); }

  TableRows<AbilityLevelData> GetElixirAbilityDatas() const { return elixirAbilities_.rows(); }
  const AbilityLevelData& GetElixirAbilityData(AbilityType type) const { return elixirAbilities_.at(type); }
  TableRows<AbilityLevelData> GetElixirAdvancedAbilityDatas() const {
    return advancedElixirAbilities_.rows();
  }
  const AbilityLevelData& GetElixirAdvancedAbilityData(AbilityType type) const {
    return advancedElixirAbilities_.at(type);
  }
  TableRows<ElixirInfoData> GetElixirInfoDatas(ElixirType type) const { return elixirs_.rowsAt(type); }
  const ElixirInfoData* GetElixirInfoData(ElixirType type, CreatureType creature, AbilityType ability) const {
    return elixirs_.rows(type).first(
        [&](auto& elixir) { return elixir.CreatureType == creature && elixir.AbilityType == ability; });
  }

  TableRows<AbilityLevelData> GetMedalAbilityDatas() const { return medalAbilities_.rows(); }
  const AbilityLevelData& GetMedalAbilityData(AbilityType type) const { return medalAbilities_.at(type); }
  TableRows<AbilityLevelData> GetMedalAdvancedAbilityDatas() const { return advancedMedalAbilities_.rows(); }
  const AbilityLevelData& GetMedalAdvancedAbilityData(AbilityType type) const {
    return advancedMedalAbilities_.at(type);
  }
  TableRows<MedalInfoData> GetMedalInfoDatas(MedalType type) const { return medals_.rowsAt(type); }
  const MedalInfoData& GetMedalInfoData(MedalType type, AbilityType ability) const {
    return medals_.at(type, ability);
  }

  const AbilityLevelData* GetEmblemAbilityData(AbilityType type) const { return emblemAbilities_.find(type); }
  const AbilityLevelData* GetEmblemAdvancedAbilityData(AbilityType type) const {
    return advancedEmblemAbilities_.find(type);
  }
  const EmblemInfoData* GetEmblemInfoData(EmblemClassType classType, EmblemType type, int32 id) const {
    return emblems_.find(classType, type, id);
  }
  TableRows<EmblemInfoData> GetEmblemInfoDatas(EmblemClassType classType, EmblemType type) const {
    return emblems_.rows(classType, type);
  }

  const DimensionSwordAbilityData* GetDimensionSwordAbilityData(int32 id) const {
    return swordAbilities_.find(id);
  }
  const DimensionSwordInfoData* GetDimensionSwordInfoData(DimensionSwordType type, int32 id) const {
    return swords_.find(type, id);
  }
  TableRows<DimensionSwordInfoData> GetDimensionSwordInfoDatas(DimensionSwordType type) const {
    return swords_.rows(type);
  }

 private:
  using InfoTable = Table<ArtifactInfoData, &ArtifactInfoData::AbilityType>;
  static const ArtifactInfoData* byDataId(const InfoTable& table, int32 id) {
    return table.rows().first([&](auto& info) { return info.DataId == id; });
  }

  AbilityLevels artifactAbilities_, liandanAbilities_, elixirAbilities_, advancedElixirAbilities_,
      medalAbilities_, advancedMedalAbilities_, emblemAbilities_, advancedEmblemAbilities_;
  InfoTable artifacts_, liandan_;
  Table<ElixirInfoData, &ElixirInfoData::ElixirType> elixirs_;
  Table<MedalInfoData, &MedalInfoData::Type, &MedalInfoData::AbilityType> medals_;
  Table<EmblemInfoData, &EmblemInfoData::ClassType, &EmblemInfoData::Type, &EmblemInfoData::Id> emblems_;
  Table<DimensionSwordInfoData, &DimensionSwordInfoData::Type, &DimensionSwordInfoData::Id> swords_;
  Table<DimensionSwordAbilityData, &DimensionSwordAbilityData::DataId> swordAbilities_;
};
