// The mastery tree, and the passives and transcendence of heroes.
#pragma once

#include "tables/Table.h"

// A mastery opens when the levels of the preceding group, if there is one, add up to PrecedingGroupLevel.
TABLE_ROW(MasteryData, (int32, GroupId), (int32, Id, "data_id"), (AbilityFormulaType, FormulaType),
          (::AbilityType, AbilityType), (int32, MaxLevel), (int32, PrecedingGroupId, "preceding_group"),
          (int32, PrecedingGroupLevel), (std::string, IconImg), (std::string, NameAlias),
          (std::vector<double>, LevelValueList, "level_{}", 30));

// The limits for a hero and his skills at each transcendence level.
TABLE_ROW(HeroTranscendenceData, (int32, HeroId), (int32, TranscendenceLevel, "level"),
          (int32, RequiredHeroCount), (int32, MaxLevel, "m_l"), (int32, MaxPassiveSkillLevel, "m_ps_l"),
          (int32, MaxActiveSkillLevel, "m_as_l"));

TABLE_ROW(HeroPassiveData, (int32, CreatureId), (int32, PassiveId), (::CreatureType, CreatureType, "type"),
          // Whether the text says that the bonus is for all heroes of this CreatureType. This also selects
          // the factors in HeroPassiveAbilityData.
          (bool, WholeClass), (::AbilityType, AbilityType), (double, AbilityValue), (int32, BaseCost),
          (int32, LevelUpCost), (int32, MaxLevel),
          // The hero's level at which the passive opens.
          (int32, OpenLevel), (std::string, NameAlias));
// The factors for a passive's AbilityValue, by its level.
TABLE_ROW(HeroPassiveAbilityData, (bool, WholeClass, "whole"), (::AbilityType, AbilityType),
          (std::vector<double>, ValueList, "v_{}", 100));

class MasteryTables {
 public:
  void read(TableReader& read);

  // Returns the sum of the highest levels of all masteries.
  int32 TotalMasteryLevel() const { return totalMasteryLevel_; }
  // Returns the number of mastery groups. Groups are numbered from 1.
  int32 GetMasteryCount() const { return static_cast<int32>(masteries_.groups()); }
  TableRows<MasteryData> GetMasteryDatas(int32 groupId) const { return masteries_.rows(groupId); }
  const MasteryData* GetMasteryData(int32 groupId, int32 id) const {
    return masteries_.rows(groupId).first([&](auto& mastery) { return mastery.Id == id; });
  }

  const HeroTranscendenceData* GetHeroTranscendenceData(int32 heroId, int32 level) const {
    return transcendence_.find(heroId, level);
  }
  // The first function returns the highest level that passives can have at this hero level. The second one
  // returns the next hero level that raises this limit, or 0 if there is none.
  int32 GetCurrentMaxPassiveSkill(int32 heroId, int32 heroLevel) const;
  int32 GetNextHeroLevelToExpandPassiveSkillMaxLevel(int32 heroId, int32 heroLevel) const;

  TableRows<HeroPassiveData> GetHeroPassiveDatas(int32 heroId) const { return passives_.rows(heroId); }
  // Returns the passive at this position in the hero's list, counted from 1.
  const HeroPassiveData* GetHeroPassiveData(int32 heroId, int32 passiveId) const {
    return passives_.rows(heroId).row(int64{passiveId} - 1);
  }
  const HeroPassiveAbilityData* GetHeroPassiveAbilityData(bool wholeClass, AbilityType type) const {
    return passiveAbilities_.find(wholeClass, type);
  }
  double GetHeroPassiveValue(const HeroPassiveData& passive, int32 level) const;

 private:
  Table<MasteryData, &MasteryData::GroupId> masteries_;
  int32 totalMasteryLevel_ = 0;
  Table<HeroTranscendenceData, &HeroTranscendenceData::HeroId, &HeroTranscendenceData::TranscendenceLevel>
      transcendence_;
  Table<HeroPassiveData, &HeroPassiveData::CreatureId> passives_;
  Table<HeroPassiveAbilityData, &HeroPassiveAbilityData::WholeClass, &HeroPassiveAbilityData::AbilityType>
      passiveAbilities_;
};
