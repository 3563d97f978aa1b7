// The records of the hero, the gear and all growth systems: one for each thing that is owned and each kind of
// progress. The names and the order of the fields are used on the wire and in saved files. EquipState,
// Locked, Mounted and HelmetVisible are 0 or 1.
#pragma once

#include "records/GameEnums.h"
#include "records/Record.h"

// DataId is a row of the creature table; it is 1 for the player's own hero.
PROPERTY(HeroProperty, (int64, UserNo), (uint8, Type), (int32, DataId), (int32, Level), (double, Exp),
         (int32, Count), (uint8, TranscendenceLevel), (uint8, AppearanceHead), (uint8, AppearanceHair),
         (uint8, HelmetVisible), (uint8, Mounted), (uint8, EquipState));

// StatPoint is the number of unspent stat points. StatusStr and the following fields are the points that were
// spent on each stat, in four tiers. Luck is the stat INT, and Cri is DEX. DataId is a creature type.
PROPERTY(HeroStatusProperty, (int64, UserNo), (uint8, DataId), (int32, StatPoint), (int16, StatusStr),
         (int16, StatusHp), (int16, StatusLuck), (int16, StatusCri), (int16, StatusStr2), (int16, StatusHp2),
         (int16, StatusLuck2), (int16, StatusCri2), (int16, StatusStr3), (int16, StatusHp3),
         (int16, StatusLuck3), (int16, StatusCri3), (int16, StatusStr4), (int16, StatusHp4),
         (int16, StatusLuck4), (int16, StatusCri4));

// DataId is always 1. AbilityValue is the level of the enhancement that is bought with gold.
PROPERTY(HeroAbilityProperty, (int64, UserNo), (uint8, DataId), (uint8, AbilityType), (int32, AbilityValue));

PROPERTY(EquipmentProperty, (int64, UserNo), (EquipmentType, Type), (::CreatureType, CreatureType),
         (int32, DataId), (int32, EnhancementStep), (int32, Count), (uint8, EquipState));

// Progress is 1 while a training runs. Finished is its end, or the end of the last training.
PROPERTY(TrainingProperty, (int64, UserNo), (int32, DataId), (int16, Level), (DateTime, Finished),
         (uint8, Progress));

PROPERTY(SkillProperty, (int64, UserNo), (uint8, SkillType), (uint8, CreatureType), (int32, DataId),
         (int32, Count), (int16, Level), (uint8, TranscendenceLevel));

// The GroupId of the skill in each slot (below 1: empty), and whether the slot is used in battle.
PROPERTY(ActionSkillDeckProperty, (int64, UserNo), (uint8, SkillType), (uint8, DeckIndex),
         (Array<int16>, SkillIdList, 0, 0, 0, 0, 0), (Array<uint8>, SkillEnabledList, 1, 1, 1, 1, 1));

PROPERTY(SkillCollectionProperty, (int64, UserNo), (uint8, Type), (int32, DataId), (int16, Level));
PROPERTY(EquipmentCollectionProperty, (int64, UserNo), (uint8, Type), (int32, DataId), (int16, Level));
PROPERTY(MedalProperty, (int64, UserNo), (uint8, Type), (uint8, AbilityType), (int16, Level));

// Count is the number of spare copies. The player uses them up to raise the level, and can sell them at the
// highest level. Pills and emblems have the same field.
PROPERTY(ArtifactProperty, (int64, UserNo), (uint8, AbilityType), (int16, Level), (int32, Count));

PROPERTY(LiandanProperty, (int64, UserNo), (uint8, AbilityType), (int16, Level), (int32, Count));

PROPERTY(ElixirProperty, (int64, UserNo), (uint8, CreatureType), (uint8, ElixirType), (uint8, AbilityType),
         (int16, Level));

// DataId is the slot in the page, from 1, and also the row of the table.
PROPERTY(TattooProperty, (int64, UserNo), (uint8, Type), (uint8, PageIndex), (int32, DataId), (int16, Grade),
         (int32, AbilityValue), (uint8, Locked));

PROPERTY(BaguaProperty, (int64, UserNo), (uint8, Type), (uint8, PageIndex), (int32, DataId), (int16, Grade),
         (int32, AbilityValue), (uint8, Locked));

PROPERTY(AssistProperty, (int64, UserNo), (uint8, CreatureType), (int32, DataId), (uint8, EquipState));

PROPERTY(AssistOptionProperty, (int64, UserNo), (uint8, Type), (uint8, PageIndex), (uint8, SlotIndex),
         (int32, DataId), (int16, Grade), (double, AbilityValue), (uint8, Locked));

PROPERTY(DungeonProperty, (int64, UserNo), (int32, DataId), (int16, ClearStage));
PROPERTY(CostumeProperty, (int64, UserNo), (uint8, Type), (int16, DataId), (uint8, EquipState));
PROPERTY(PetProperty, (int64, UserNo), (int32, DataId), (int16, Level), (uint8, EquipState));
// Rings are called orbs in the game.
PROPERTY(RingProperty, (int64, UserNo), (int32, DataId), (int32, Count));
PROPERTY(RingCollectionProperty, (int64, UserNo), (int32, DataId), (int16, Level));
PROPERTY(SpecialRingProperty, (int64, UserNo), (int32, DataId), (int16, Level));
PROPERTY(DimensionPlunderProperty, (int64, UserNo), (int32, DataId), (int16, Level));

PROPERTY(DevilChallengeProperty, (int64, UserNo), (int32, DataId), (double, CurrentDamage),
         (double, MaxDamage));

// TodayKill isn't used.
PROPERTY(DimensionTowerProperty, (int64, UserNo), (int32, DataId), (int16, MaxKill), (int16, TodayKill));

PROPERTY(DimensionSwordProperty, (int64, UserNo), (uint8, Type), (int16, DataId), (int16, Level));

PROPERTY(EmblemProperty, (int64, UserNo), (uint8, ClassType), (uint8, Type), (int16, DataId), (int16, Level),
         (int32, Count));

PROPERTY(HeroPassiveProperty, (int64, UserNo), (int32, HeroId), (int32, PassiveId), (int16, Level));

// Count is the number of followers at home, MaxCount the number of all.
PROPERTY(FollowerProperty, (int64, UserNo), (int32, Grade), (int32, Count), (int32, MaxCount));

// Progress is a FollowerQuestProgressState.
PROPERTY(FollowerQuestProperty, (int64, UserNo), (int32, QuestIndex), (int32, DataId), (DateTime, Finished),
         (uint8, Progress));

PROPERTY(JewelProperty, (int64, UserNo), (int32, InstanceId), (JewelType, Type), (int16, Grade), (int32, Id),
         (double, OptionValue));

// The instance ids of the jewels in the three slots; 0: empty.
PROPERTY(JewelDeckProperty, (int64, UserNo), (::JewelType, JewelType), (uint8, PresetIndex),
         (Array<int32>, JewelInstanceIdList, 0, 0, 0));

PROPERTY(TerritoryProperty, (int64, UserNo), (int16, BuildingId), (int16, BuildingLevel));

PROPERTY(MasteryProperty, (int64, UserNo), (uint8, DeckIndex), (int16, GroupId), (int16, DataId),
         (int16, Level));

PROPERTY(RelicWarProperty, (int64, UserNo), (int32, DataId), (double, CurrentDamage), (double, MaxDamage),
         (double, TotalDamage));

// A preset remembers which decks and pages the player has chosen, so that they can switch to all of them at
// once.
PROPERTY(PresetConfigProperty, (int64, UserNo), (uint8, PresetIndex), (uint8, ActiveSkillDeck),
         (uint8, PassiveSkillDeck), (uint8, MasteryDeck), (uint8, AssistOptionPage),
         (uint8, AdvancedAssistOptionPage), (uint8, JewelRubyPreset), (uint8, JewelEmeraldPreset),
         (uint8, JewelSapphirePreset), (uint8, JewelTopazPreset));
