// Random options: tattoos, stars (bagua), fates (assist options) and jewels. Their lists have a value for
// each item class, from CLASS_1 on.
#pragma once

#include "tables/Table.h"

// A slot for a tattoo. All tattoo pages of the same type have the same slots.
TABLE_ROW(TattooData, (TattooType, Type), (int32, Id, "data_id"), (::AbilityType, AbilityType, "ability"),
          (std::vector<int32>, GradeMinValueList, "grade_{}_min", 6),
          (std::vector<int32>, GradeMaxValueList, "grade_{}_max", 6), (std::string, IconImg));

TABLE_ROW(BaguaData, (BaguaType, Type), (int32, Page), (int32, Id, "data_id"), (ItemGrade, OpenGrade),
          (AbilityFormulaType, FormulaType), (::AbilityType, AbilityType, "ability"),
          (std::vector<int32>, GradeMinValueList, "grade_{}_min", 6),
          (std::vector<int32>, GradeMaxValueList, "grade_{}_max", 6));

// The list has the highest value for each item class. The lowest value is just above the highest one of the
// class below.
TABLE_ROW(AssistOptionData, (AssistOptType, Type), (int32, Id, "data_id"),
          (::AbilityType, AbilityType, "ability"), (std::vector<double>, GradeValueList, "grade_{}", 6));

TABLE_ROW(JewelAbilityData, (JewelType, Type), (int32, Id), (AbilityFormulaType, FormulaType),
          (AbilityType, OptionType, "ability_type"), (std::string, DescAlias),
          (std::vector<double>, GradeMinValueList, "grade_{}_min", 6),
          (std::vector<double>, GradeMaxValueList, "grade_{}_max", 6));

// The first price is in diamonds, the second in a material.
TABLE_ROW(JewelCraftData, (JewelType, Type), (int32, PriceValue1), (ItemType, PriceType2),
          (int32, PriceDataId2), (int32, PriceValue2), (int32, RandomBoxId, "random_box"),
          (std::string, Icon),
          // Not used by the game:
          (ItemType, PriceType1), (int32, PriceDataId1));

class OptionTables {
 public:
  void read(TableReader& read);

  const TattooData* GetTattooData(TattooType type, int32 id) const { return tattoos_.find(type, id); }
  TableRows<TattooData> GetTattooDatas(TattooType type) const { return tattoos_.rowsAt(type); }

  const BaguaData* GetBaguaData(BaguaType type, int32 page, int32 id) const {
    return bagua_.find(type, page, id);
  }
  TableRows<BaguaData> GetBaguaDatas(BaguaType type, int32 page) const { return bagua_.rows(type, page); }

  // Options and jewels are numbered from 1 in each type.
  const AssistOptionData* GetAssistOptionData(AssistOptType type, int32 id) const {
    return assistOptions_.find(type, id);
  }
  TableRows<AssistOptionData> GetAssistOptionDatas(AssistOptType type) const {
    return assistOptions_.rowsAt(type);
  }
  const JewelAbilityData* GetJewelAbilityData(JewelType type, int32 id) const {
    return jewels_.find(type, id);
  }
  TableRows<JewelAbilityData> GetJewelAbilityDatas(JewelType type) const { return jewels_.rowsAt(type); }
  const JewelCraftData* GetJewelCraftData(JewelType type) const { return jewelCrafts_.find(type); }

 private:
  Table<TattooData, &TattooData::Type, &TattooData::Id> tattoos_;
  Table<BaguaData, &BaguaData::Type, &BaguaData::Page, &BaguaData::Id> bagua_;
  Table<AssistOptionData, &AssistOptionData::Type, &AssistOptionData::Id> assistOptions_;
  Table<JewelAbilityData, &JewelAbilityData::Type, &JewelAbilityData::Id> jewels_;
  Table<JewelCraftData, &JewelCraftData::Type> jewelCrafts_;
};
