// What growth systems add to a hero's stats and to the player's rewards. Only the fields that are listed in
// Shares.cpp are filled; the others are 0. Before you fill one of the structs again, call its Reset function
// in BattleFormula. LastingShares has none, because its bonuses never disappear.
#pragma once

// Filled when a hero's stats are calculated.
struct HeroShares {
  double AbilityDamage, AbilityHp, AbilityCriticalProb;
  double StatStr, StatHp;
  double TrainingSumDamage, TrainingSumHp, TrainingMulDamage, TrainingMulHp, TrainingMulCriticalDamage,
      TrainingAmplifierDamage, TrainingAmplifierHp, TrainingAmplifierCriticalDamage, TrainingAmplifierDamage4,
      TrainingAmplifierHp4, TrainingAmplifierCriticalDamage4;
  double TitleSumDamage, TitleSumHp, TitleMulDamage, TitleMulHp, TitleMulCriticalDamage, TitleAmplifierDamage,
      TitleAmplifierHp, TitleAmplifierCriticalDamage;
  double PromotionDamage, PromotionHp;
  double EquipmentDamage, EquipmentHp, EquipmentCriticalDamage;
  double TreasurePlateCollectionDamage, TreasurePlateCollectionHp, TreasurePlateCollectionCriticalDamage;
  double MedalDamage, MedalHp, MedalCriticalDamage, MedalCriticalResist, MedalDefense, MedalAttackSpeed,
      MedalMoveSpeed, MedalSkillDamage;
  double AdvancedMedalDamage, AdvancedMedalHp, AdvancedMedalCriticalDamage, AdvancedMedalDefense;
  double ElixirHp, ElixirDamage, ElixirCriticalDamage, ElixirCriticalResist, ElixirDefense;
  double AdvancedElixirHp, AdvancedElixirDamage, AdvancedElixirCriticalDamage, AdvancedElixirDefense;
  double TattooDamage, TattooCriticalDamage, TattooSkillDamage, TattooHp;
  double AdvancedTattooDamage, AdvancedTattooCriticalDamage, AdvancedTattooDefense, AdvancedTattooHp;
  double CostumeSumDamage, CostumeSumHp, CostumeMulDamage, CostumeMulHp, CostumeMulCriticalDamage,
      CostumeAmplifierDamage, CostumeAmplifierHp, CostumeAmplifierCriticalDamage, CostumeAmplifier2Damage,
      CostumeAmplifier2Hp, CostumeAmplifier2CriticalDamage;
  double PetAmplifierDamage, PetAmplifierHp, PetAmplifierCriticalDamage, PetDefense;
  double VehicleMoveSpeed;
  double AssistOptionDamage, AssistOptionCriticalDamage, AssistOptionSkillDamage, AssistOptionHp;
  double BaguaDamage, BaguaCriticalDamage, BaguaSkillDamage, BaguaHp, BaguaDefense, BaguaMoveSpeed;
  double DevilAbilityDamage, DevilAbilityCriticalDamage, DevilAbilityHp;
  double SpecialRingUpperCriticalDamage, SpecialRingEquipmentWeapon, SpecialRingEquipmentHelmet,
      SpecialRingEquipmentArmor, SpecialRingSkill;
  double DimensionSwordDamage1, DimensionSwordHp1, DimensionSwordCriticalDamage1, DimensionSwordDamage2,
      DimensionSwordHp2, DimensionSwordCriticalDamage2, DimensionSwordDamage3, DimensionSwordHp3,
      DimensionSwordCriticalDamage3;
};

// Bonuses that only count in one battle mode.
struct ContentsShares {
  double ArtifactFieldBossDamage, ArtifactFieldBossCriticalDamage, ArtifactFieldBossDefense,
      ArtifactFieldMonsterDamage, ArtifactFieldMonsterCriticalDamage, ArtifactLeagueDamage,
      ArtifactLeagueCriticalDamage, ArtifactLeagueDefense, ArtifactPvpDamage, ArtifactPvpCriticalDamage,
      ArtifactPvpDefense, ArtifactRaidBossDamage, ArtifactRaidBossCriticalDamage, ArtifactRaidBossDefense,
      ArtifactDungeonBossDamage, ArtifactDungeonBossCriticalDamage, ArtifactDungeonBossDefense,
      ArtifactTowerDamage, ArtifactTowerCriticalDamage, ArtifactTowerDefense, ArtifactDefensiveDamage,
      ArtifactDefensiveCriticalDamage, ArtifactDefensiveDefense;
  double RingFieldBossDamage, RingFieldBossDefense;
};

// Filled when the player's reward bonuses are added up.
struct RewardShares {
  double TattooGold, TattooExp;
  double AdvancedTattooGold, AdvancedTattooExp;
  double CostumeGold, CostumeExp, CostumeItem, CostumeEquipment, CostumeDungeonCowKing,
      CostumeDungeonDragonKing, CostumeDungeonHellKing, CostumeDungeonJadeEmperor, CostumeAmpGold,
      CostumeAmpExp;
  double MedalDungeonCowKing, MedalDungeonDragonKing, MedalDungeonHellKing, MedalDungeonJadeEmperor;
  double AssistOptionGold, AssistOptionExp;
  double AdBuffItemGold, AdBuffItemExp;
  double MonthlyPassGold, MonthlyPassExp;
  double PremiumPassGold, PremiumPassExp;
  double VehicleGold;
  double PetAmpExp, PetItem, PetEquipment;
  double BaguaGold, BaguaExp;
  double DevilAbilityGold, DevilAbilityExp;
};

struct LastingShares {
  double StatStr2, StatHp2, StatCri2, StatLuck2, StatStr3, StatHp3, StatCri3, StatLuck3;
  double ArtifactGold, ArtifactExp;
};

struct BattleFormula : HeroShares, ContentsShares, RewardShares, LastingShares {
  BattleFormula() : HeroShares(), ContentsShares(), RewardShares(), LastingShares() {}

  void ResetBattleParameter() { static_cast<HeroShares&>(*this) = {}; }
  void ResetPlayBattleContents() { static_cast<ContentsShares&>(*this) = {}; }
  void ResetAbilityOption() { static_cast<RewardShares&>(*this) = {}; }
};

// The factors for the player's rewards, which only count if they are above 1. DungeonRewardUp isn't a factor
// but the increase: 0.1 means +10%.
struct AbilityOption {
  double GoldRewardUp = 0, ExpRewardUp = 0, ItemRewardUp = 0, EquipmentRewardUp = 0, DungeonRewardUp = 0,
         RaidChallengeRewardUp = 0, TowerRewardUp = 0, DefensiveBattleRewardUp = 0, DevilsRewardUp = 0;
};
