// Where bonuses come from. Each system of the game that makes the player stronger has one walker, and whoever
// needs its bonuses uses that: the hero's battle stats, the reward multipliers.
//
//   forEachBonus(store(), BonusSource::Titles, [&](AbilityFormulaType, AbilityType ability, double value) {
//     if (ability == AbilityType::GOLD) gold += value * 0.01;
//   });
#pragma once

#include <functional>
#include <type_traits>

#include "base/Enum.h"
#include "base/Event.h"
#include "records/GameEnums.h"

class PropertyStorage;
struct EmblemInfoData;
struct HeroProperty;

// Systems whose tables name no formula have the formula NONE: who needs them knows where they count.
ENUM(BonusSource, int32,
     // Gold and stat points. The three higher bands of stats are amplifiers.
     LevelAbilities, Stats,
     // Weapons, shields, helmets and armours that are worn, and those that lie there; then rings, necklaces
     // and earrings.
     Equipment, WornAccessories, OwnedAccessories, EquipmentCollections, Training, Mastery, Medals,
     AdvancedMedals, Elixirs, AdvancedElixirs, Tattoos, AdvancedTattoos, AssistOptions, AdvancedAssistOptions,
     Baguas, AdvancedBaguas, Artifacts, Liandans, RingCollections, SkillCollections,
     // What pets do for the hero, and for rewards. Neither asks whether they are equipped.
     Pets, PetRewards, DimensionSwords, AdvancedEmblems, Promotions, DevilAbilities, Costumes, CostumeFrames,
     Titles, Jewels, Territory, SoldierMastery, HeroPassives,
     // For a time
     AdBuffs, PrivateBuffs, PremiumBuffs, RandomCards, GuildBuffs, LeaguePackages)

// A reference to any visitor, for the time of one walk.
class BonusVisitor {
 public:
  template <class Visitor>
  requires(!std::is_same_v<std::remove_cvref_t<Visitor>, BonusVisitor>) BonusVisitor(Visitor&& visitor)
      : visitor_(const_cast<void*>(static_cast<const void*>(&visitor))),
        call_([](void* visitor, AbilityFormulaType formula, AbilityType ability, double value) {
          (*static_cast<std::remove_reference_t<Visitor>*>(visitor))(formula, ability, value);
        }) {}
  void operator()(AbilityFormulaType formula, AbilityType ability, double value) const {
    call_(visitor_, formula, ability, value);
  }

 private:
  void* visitor_;
  void (*call_)(void*, AbilityFormulaType, AbilityType, double);
};

// Everything that this state owns of the source and that counts now, in the order of the tables. Values are
// those of the tables, most of them percentages. The state may be another player's; promotions, masteries of
// soldiers, advertisements, premium and guild are always those of the player.
void forEachBonus(const PropertyStorage& state, BonusSource source, BonusVisitor visit);
// For another hero than the one that everybody has.
void forEachBonus(const PropertyStorage& state, const HeroProperty& hero, BonusSource source,
                  BonusVisitor visit);

// Emblems of the class NORMAL count in the fights of their contents only.
void forEachEmblem(const PropertyStorage& state, EmblemClassType classType,
                   const std::function<void(const EmblemInfoData&, double value)>& visit);

// By the achievement that counts what the player does while the buff runs.
int32 GetAdBuffLevel(int32 buffId);
