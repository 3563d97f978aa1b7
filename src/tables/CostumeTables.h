// Costumes, portrait frames and titles. Each gives a bonus to the player who owns it.
#pragma once

#include "tables/Table.h"

TABLE_ROW(CostumeData, (CostumeType, Type), (int32, Id, "data_id"), (std::string, NameAlias),
          // The player's portrait.
          (std::string, FaceIconImg, "face_icon"), (::MountType, MountType),
          // Whether the figure is drawn larger.
          (bool, GiantMode),
          // Skins of the rig: the body, and the things in the left and the right hand.
          (std::string, Body), (std::string, Shield), (std::string, OneHandWeapon),
          (std::vector<AbilityInfo>, AbilityList, "ability_type_{}", "formula_type_{}", "ability_value_{}",
           2),
          // Not used by the game:
          (std::string, IconImg), (int32, SkinIndex), (std::string, Helmet), (std::string, TwoHandWeapon),
          (bool, Lancer), (bool, Wing));

// A frame can be bought in the shop after the player has reached its achievement.
TABLE_ROW(CostumeFrameData, (int32, Id, "data_id"), (int32, AchievementId), (int32, ShopId),
          (ItemGrade, Grade), (AbilityFormulaType, FormulaType), (::AbilityType, AbilityType),
          (double, AbilityValue), (std::string, IconImg), (std::string, NameAlias), (std::string, DescAlias));

// A title is earned by an achievement. Its bonus is the first value in LevelValueList.
TABLE_ROW(CharacterTitleData, (CharacterTitleType, TitleType), (int32, OpenStageNo), (int32, AchievementId),
          (AbilityFormulaType, FormulaType), (::AbilityType, AbilityType), (ItemGrade, Grade),
          (std::string, NameAlias), (std::string, DescAlias),
          (std::vector<double>, LevelValueList, "level_{}", 30, whole),
          // Not used by the game:
          (int32, GroupId), (int32, Id, "data_id"), (int32, MaxLevel));

class CostumeTables {
 public:
  void read(TableReader& read);

  TableRows<CostumeData> GetCostumeDatas(CostumeType type) const { return costumes_.rows(type); }
  const CostumeData* GetCostumeData(CostumeType type, int32 id) const { return costumes_.find(type, id); }
  // Searches the costumes of all types.
  const CostumeData* GetCostumeData(int32 id) const;
  const CostumeData* GetCostumeDataByIndex(CostumeType type, int32 index) const {
    return costumes_.rows(type).row(index);
  }

  const CostumeFrameData* GetCostumeFrameData(int32 id) const { return frames_.find(id); }
  TableRows<CostumeFrameData> GetCostumeFrameDatas() const { return frames_.rows(); }

  TableRows<CharacterTitleData> GetCharacterTitleData(CharacterTitleType type) const {
    return titles_.rows(type);
  }
  const CharacterTitleData* GetCharacterTitleDataByAchievementId(int32 achievementId) const {
    return titles_.rows().first([&](auto& title) { return title.AchievementId == achievementId; });
  }

 private:
  Table<CostumeData, &CostumeData::Type, &CostumeData::Id> costumes_;
  Table<CostumeFrameData, &CostumeFrameData::Id> frames_;
  Table<CharacterTitleData, &CharacterTitleData::TitleType> titles_;
};
