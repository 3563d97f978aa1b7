// All sources of bonuses. forEachBonus() goes through the bonuses of one source. Both the hero's battle stats
// and the reward multipliers are calculated with it.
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

// If the table of a source has no formula, forEachBonus() passes NONE. Then the caller decides how to combine
// the bonus with others.
ENUM(BonusSource, int32,
     // Levels that are bought with gold, and stat points. Stats of the lowest tier have the formula SUM,
     // those of the other tiers AMPLIFIER to AMPLIFIER_3.
     LevelAbilities, Stats,
     // Equipment means weapons, shields, helmets and armour, worn or owned. Accessories are rings, necklaces
     // and earrings.
     Equipment, WornAccessories, OwnedAccessories, EquipmentCollections, Training, Mastery, Medals,
     AdvancedMedals, Elixirs, AdvancedElixirs, Tattoos, AdvancedTattoos, AssistOptions, AdvancedAssistOptions,
     Baguas, AdvancedBaguas, Artifacts, Liandans, RingCollections, SkillCollections,
     // The bonuses of pets for the hero and for rewards. Both count for pets that aren't equipped, too.
     Pets, PetRewards, DimensionSwords, AdvancedEmblems, Promotions, DevilAbilities, Costumes, CostumeFrames,
     Titles, Jewels, Territory, SoldierMastery, HeroPassives,
     // Temporary bonuses
     AdBuffs, PrivateBuffs, PremiumBuffs, RandomCards, GuildBuffs, LeaguePackages)

// Refers to the function that forEachBonus() calls for each bonus. It is only valid during that call.
class BonusVisitor {
 public:
  template <class Visitor>
    requires(!std::is_same_v<std::remove_cvref_t<Visitor>, BonusVisitor>)
  BonusVisitor(Visitor&& visitor)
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

// Visits all current bonuses of this source, in the order of the tables. Most values are percentages. `state`
// may belong to another player, but promotions, masteries of soldiers, adverts, gold rushes and guilds are
// always those of the player who is logged in.
void forEachBonus(const PropertyStorage& state, BonusSource source, BonusVisitor visit);
// Visits the bonuses for `hero` instead of the main hero.
void forEachBonus(const PropertyStorage& state, const HeroProperty& hero, BonusSource source,
                  BonusVisitor visit);

// Visits the emblems of this class. Emblems of the class NORMAL only count in fights of their type.
void forEachEmblem(const PropertyStorage& state, EmblemClassType classType,
                   const std::function<void(const EmblemInfoData&, double value)>& visit);

// Returns the level of a buff that the player gets for watching adverts. The player can raise it after
// killing enough monsters while the buff was running.
int32 GetAdBuffLevel(int32 buffId);
