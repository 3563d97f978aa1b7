#include "player/growth/Bonuses.h"

#include <algorithm>

#include "app/Items.h"
#include "player/PlayerAccess.h"
#include "player/social/Guild.h"
#include "tables/CommonData.h"

using enum AbilityFormulaType;

namespace {

constexpr int32 pageSlots = 8;  // slots on a page of fates
constexpr std::array worn = {EquipmentType::MAIN_WEAPON, EquipmentType::SHIELD, EquipmentType::HELMET,
                             EquipmentType::ARMOR};
constexpr std::array accessories = {EquipmentType::RING, EquipmentType::NECKLACE, EquipmentType::EARRING};

// Visits the bonuses of one source, for one hero.
struct Walk {
  const PropertyStorage& state;
  const HeroProperty& hero;
  BonusVisitor visit;
  const CommonData& tables = ::tables();
  const UserProperty& user = *state.UserProp;
  const CreatureType heroType = static_cast<CreatureType>(hero.Type);

  void of(BonusSource source);

  // Visits each ability in these rows, with the value for the level that the player has reached. `find`
  // returns the player's record of an ability.
  void levels(const TableRows<AbilityLevelData>& rows, auto&& find, AbilityFormulaType formula = NONE) {
    for (const AbilityLevelData& row : rows)
      if (auto own = find(row.AbilityType))
        visit(formula, row.AbilityType, levelValue(row.LevelValues, own->Level));
  }

  void levelAbilities() {
    auto level = [&](AbilityType type) {
      return state.GetHeroAbility(static_cast<uint8>(heroType), static_cast<uint8>(type));
    };
    for (AbilityType type : {AbilityType::DAMAGE, AbilityType::HP, AbilityType::CRITICAL_PROB}) {
      auto own = level(type);
      visit(SUM, type, tables.GetLevelAbilityValue(heroType, type, own ? own->AbilityValue : 0));
    }
    for (auto [type, name] : members<AbilityType>()) {
      auto own = type >= AbilityType::CRITICAL_DAMAGE_2 ? level(type) : nullptr;
      if (own) visit(SUM, type, tables.GetLevelAbilityValue(heroType, type, own->AbilityValue));
    }
  }

  void stats() {
    auto own = state.GetHeroStatus(CreatureType::KNIGHT);
    const HeroStatusProperty status = own ? *own : HeroStatusProperty();
    const int16 points[4][4] = {{status.StatusStr, status.StatusHp, status.StatusCri, status.StatusLuck},
                                {status.StatusStr2, status.StatusHp2, status.StatusCri2, status.StatusLuck2},
                                {status.StatusStr3, status.StatusHp3, status.StatusCri3, status.StatusLuck3},
                                {status.StatusStr4, status.StatusHp4, status.StatusCri4, status.StatusLuck4}};
    constexpr AbilityFormulaType bands[] = {SUM, AMPLIFIER, AMPLIFIER_2, AMPLIFIER_3};
    constexpr AbilityType abilities[] = {AbilityType::DAMAGE, AbilityType::HP, AbilityType::CRITICAL_DAMAGE,
                                         AbilityType::SKILL_DAMAGE};
    for (int band = 0; band < 4; ++band)
      for (int stat = 0; stat < 4; ++stat) {
        const auto type = static_cast<StatType>(band * 4 + stat);
        // Another player's state may contain more points than possible.
        const int32 level = std::clamp<int32>(points[band][stat], 0, tables.GetLevelStatData(type).MaxLevel);
        visit(bands[band], abilities[stat], tables.GetLevelStatValue(type, level));
      }
  }

  // A piece gives one bonus while it is worn, and another one as long as it is owned.
  void equipment(const auto& types, bool whileWorn, bool whileOwned, double factor) {
    for (EquipmentType type : types)
      for (const EquipmentData& row : tables.GetEquipmentData(type, heroType)) {
        auto own = state.GetEquipment(type, heroType, row.Id);
        if (!own) continue;
        EquipmentValues values = tables.GetEquipmentValues(row, own->EnhancementStep);
        if (whileWorn && own->EquipState) visit(row.FormulaType, row.AbilityType, factor * values.Equip);
        if (whileOwned) visit(row.FormulaType, row.HoldingAbilityType, factor * values.Holding);
      }
  }

  // A collection's bonus grows with each piece that is enhanced to the required step, and later with the
  // collection's own level.
  void equipmentCollections() {
    for (CollectionType type : {CollectionType::EQUIPMENT, CollectionType::ACCESSORY})
      for (const EquipmentCollectionData& row : tables.GetEquipmentCollections(type)) {
        auto counts = [&](int32 id) {
          const EquipmentData* data = tables.GetEquipmentData(id);
          auto piece = data ? state.GetEquipment(data->EquipmentType, data->CreatureType, id) : nullptr;
          return piece && piece->EnhancementStep >= row.EnhancementStep;
        };
        auto own = state.GetEquipmentCollection(type, row.Id);
        auto pieces = static_cast<int32>(std::ranges::count_if(row.EquipmentIdList, counts));
        visit(NONE, row.AbilityType, tables.GetEquipmentCollectionValue(row, pieces, own ? own->Level : 0));
      }
  }

  void skillCollections() {
    for (SkillCollectionType type : {SkillCollectionType::ACTIVE, SkillCollectionType::PASSIVE})
      for (const SkillCollectionData& row : tables.GetSkillCollections(type))
        if (auto own = state.GetSkillCollection(type, row.Id))
          visit(NONE, row.AbilityType, tables.GetSkillCollectionValue(row, own->Level));
  }

  void training() {
    const CreatureData* creature = tables.GetCreature(hero.DataId);
    for (int32 id = 1; creature && id <= tables.GetTrainingInfoDataCount(); ++id) {
      auto own = state.GetTraining(id);
      const TrainingInfoData& row = tables.GetTrainingInfoData(id);
      if (own && own->Level >= 1 && row.AttackRange == creature->AttackRange)
        visit(row.FormulaType, row.AbilityType,
              tables.GetTrainingAbilityData(row.AbilityType, row.AbilityStartLevel + own->Level - 1));
    }
  }

  void mastery() {
    for (int32 group = 1; group <= tables.GetMasteryCount(); ++group)
      for (const MasteryData& row : tables.GetMasteryDatas(group))
        if (auto own = state.GetMastery(user.MasteryDeckIndex, group, row.Id))
          visit(row.FormulaType, row.AbilityType, levelValue(row.LevelValueList, own->Level));
  }

  void advancedElixirs() {
    for (const AbilityLevelData& row : tables.GetElixirAdvancedAbilityDatas()) {
      auto own = state.GetElixir(ElixirType::ADVANCED, heroType, row.AbilityType);
      auto* info = tables.GetElixirInfoData(ElixirType::ADVANCED, heroType, row.AbilityType);
      if (own && info) visit(info->FormulaType, row.AbilityType, levelValue(row.LevelValues, own->Level));
    }
  }

  // Only the tattoos before the first empty slot of a page count.
  void tattoos(TattooType type, int32 lastPage) {
    if (!state.TattooList.contains(type)) return;
    for (int32 page = 0; page <= lastPage; ++page)
      for (const TattooData& row : tables.GetTattooDatas(type)) {
        auto own = state.GetTattoo(type, page, row.Id);
        if (!own) break;
        visit(NONE, row.AbilityType, own->AbilityValue);
      }
  }

  void assistOptions(AssistOptType type, int32 page) {
    for (int32 slot = 0; slot < pageSlots; ++slot) {
      auto own = state.GetAssistOptionByIndex(type, page, slot);
      if (!own) return;
      if (auto* row = tables.GetAssistOptionData(type, own->DataId))
        visit(NONE, row->AbilityType, own->AbilityValue);
    }
  }

  void baguas(BaguaType type, int32 lastPage) {
    for (int32 page = 0; page <= lastPage; ++page)
      for (const BaguaData& row : tables.GetBaguaDatas(type, page))
        if (auto own = state.GetBagua(type, page, row.Id))
          visit(row.FormulaType, row.AbilityType, own->AbilityValue);
  }

  void ringCollections() {
    for (const RingCollectionData& row : tables.GetRingCollections())
      if (auto own = state.GetRingCollection(row.Id))
        if (auto* level = tables.GetRingCollectionAbilityData(own->DataId, own->Level))
          visit(NONE, row.AbilityType, level->AbilityValue);
  }

  void pets() {
    double factor = buildingFactor(AbilityType::PET_ABILITY_UP, true);
    for (const PetData& row : tables.GetPetDatas()) {
      auto own = state.GetPet(row.Id);
      if (!own) continue;
      if (row.MoveSpeed > 0) visit(NONE, AbilityType::MOVE_SPEED, row.MoveSpeed);
      const AbilityInfo& ability = row.HoldingAbilityInfo;
      visit(ability.FormulaType, ability.Type,
            factor * (ability.Value + row.HoldingLevelUpValue * own->Level));
    }
  }
  void petRewards() {
    double factor = buildingFactor(AbilityType::PET_ABILITY_UP, false);
    for (const PetData& row : tables.GetPetDatas())
      if (auto own = state.GetPet(row.Id)) {
        const AbilityInfo& ability = row.EquipAbilityInfo;
        visit(ability.FormulaType, ability.Type,
              factor * (ability.Value + row.EquipLevelUpValue * own->Level));
      }
  }

  void dimensionSwords() {
    for (auto [type, name] : members<DimensionSwordType>()) {
      if (type == DimensionSwordType::NONE) continue;
      auto rows = tables.GetDimensionSwordInfoDatas(type);
      if (rows.empty()) return;
      for (const DimensionSwordInfoData& row : rows) {
        auto own = state.GetDimensionSword(type, row.Id);
        auto* ability = tables.GetDimensionSwordAbilityData(row.Id);
        if (own && ability)
          visit(NONE, row.AbilityType, levelValue(ability->LevelValues, own->Level) * row.AbilityRatio);
      }
    }
  }

  // After the twentieth rank, only the bonuses that are amplifiers still grow.
  void promotions() {
    for (int32 group = 1; group <= 3; ++group) {
      int32 rank = player().GetCurrentPromotionId(group);
      const MilitaryRankData* plain = tables.GetMilitaryRank(group, std::min(rank, 20));
      const MilitaryRankData* amplifier = tables.GetMilitaryRank(group, rank);
      if (plain && plain->FormulaType <= MULTIPLY)
        visit(plain->FormulaType, plain->AbilityType, plain->AbilityValue);
      if (amplifier && amplifier->FormulaType > MULTIPLY)
        visit(amplifier->FormulaType, amplifier->AbilityType, amplifier->AbilityValue);
    }
  }

  // Each devil has a list of bonuses, and the player's best damage decides how many of them count. After a
  // bonus with another formula than the first one, only bonuses with AMPLIFIER_3 count.
  void devilAbilities() {
    for (int32 boss = 1; boss <= tables.GetDevilBossCount(); ++boss) {
      auto own = state.GetDevilChallenge(boss);
      if (!own) continue;
      auto steps = tables.GetDevilAbilityData(boss);
      bool alike = true;
      for (const DevilAbilityData& step : steps) {
        if (step.Damage > own->MaxDamage) break;
        alike = alike && step.FormulaType == steps[0].FormulaType;
        if (alike || step.FormulaType == AMPLIFIER_3)
          visit(step.FormulaType, step.AbilityType, step.AilityValue);
      }
    }
  }

  void costumes() {
    for (const CostumeData& row : tables.GetCostumeDatas(CostumeType::COSTUME))
      if (state.GetCostume(CostumeType::COSTUME, row.Id))
        for (const AbilityInfo& ability : row.AbilityList)
          visit(ability.FormulaType, ability.Type, ability.Value);
  }
  void costumeFrames() {
    for (const CostumeFrameData& row : tables.GetCostumeFrameDatas())
      if (state.GetCostume(CostumeType::COSTUME_FRAME, row.Id))
        visit(row.FormulaType, row.AbilityType, row.AbilityValue);
  }

  void titles() {
    for (auto [type, name] : members<CharacterTitleType>())
      for (const CharacterTitleData& row : tables.GetCharacterTitleData(type)) {
        auto own = state.GetAchievement(row.AchievementId);
        if (own && own->Finished == static_cast<uint8>(REWARD_STATE::FINISHED))
          visit(row.FormulaType, row.AbilityType, levelValue(row.LevelValueList, 1));
      }
  }

  void jewels() {
    for (auto [type, name] : members<JewelType>()) {
      auto deck = state.GetActiveJewelDeck(type);
      if (!deck) continue;
      for (int32 id : deck->JewelInstanceIdList)
        if (auto own = state.GetJewel(id))
          if (auto* row = tables.GetJewelAbilityData(own->Type, own->Id))
            visit(row->FormulaType, row->OptionType, own->OptionValue);
    }
  }

  // Only the first four levels of a building give a bonus.
  void territory(BonusVisitor visit) const {
    for (int32 building = 1; building <= tables.GetTerritoryBuildingCount(); ++building) {
      auto own = state.GetTerritory(building);
      for (int32 level = 1; own && level <= std::min<int32>(own->BuildingLevel, 4); ++level)
        if (auto* row = tables.GetTerritoryData(building, level))
          visit(row->FormulaType, row->AbilityType, row->AbilityValue);
    }
  }
  // Returns the factor by which buildings raise another bonus.
  double buildingFactor(AbilityType wanted, bool sumsOnly) const {
    double factor = 1;
    territory([&](AbilityFormulaType formula, AbilityType ability, double value) {
      if (ability == wanted && (formula == SUM || !sumsOnly)) factor += 0.01 * value;
    });
    return factor;
  }

  void soldierMastery() {
    int32 levels = player().GetTerritorySoldierLevelSum();
    for (const TerritorySoldierMasteryData& row : tables.GetTerritorySoldierMasteryDatas()) {
      if (row.LevelSum > levels) return;
      visit(row.AbilityInfo.FormulaType, row.AbilityInfo.Type, row.AbilityInfo.Value);
    }
  }

  void heroPassives() {
    for (const HeroPassiveData& row : tables.GetHeroPassiveDatas(hero.DataId)) {
      auto own = state.GetHeroPassive(row.CreatureId, row.PassiveId);
      if (own && hero.Level >= row.OpenLevel)
        visit(NONE, row.AbilityType, tables.GetHeroPassiveValue(row, own->Level));
    }
  }

  void adBuffs() {
    for (const AdBuffData& row : tables.GetAdBuffDatas())
      if (player().AdBuffActivated(row.Id))
        visit(NONE, row.AbilityType, adBuffValue(row, GetAdBuffLevel(row.Id)));
  }

  bool runs(ItemType type, int32 id) {
    auto own = state.GetItem(type, id);
    return own && own->Expired >= serverTime();
  }
  void give(const std::vector<AbilityInfo>& abilities) {
    for (const AbilityInfo& ability : abilities) visit(ability.FormulaType, ability.Type, ability.Value);
  }
  void privateBuffs() {
    for (const PrivateBuffData& row : tables.GetPrivateBuffDatas())
      if (runs(ItemType::PRIVATE_BUFF, row.DataId)) give({row.AbilityInfo});
  }
  void premiumBuffs() {
    const PremiumBuffData* row = tables.GetPremiumBuffDatas().row(0);
    if (row && player().premiumBuffOn) give(row->AbilityList);
  }
  void randomCards() {
    for (const RandomCardData& row : tables.GetRandomCardDatas())
      if (runs(ItemType::RANDOMCARD_BUFF, row.Id)) visit(NONE, row.AbilityType, row.Value);
  }
  void leaguePackages() {
    for (const IapData& row : tables.GetIapDatas(GetMarketType(), IapType::IAP_LEAGUE_PACKAGE))
      if (auto* package = tables.GetPackageData(row.DataId); package && runs(ItemType::IAP, row.DataId))
        give(package->AbilityList);
  }
  void guildBuffs() {
    if (account().GuildNo < 1) return;
    DateTime now = serverTime();
    for (const GuildBuffData& row : tables.GetGuildBuffDatas()) {
      auto* own = Guild::Instance->GetGuildBuff(row.Id);
      if (own && own->BuffExpiredTime >= now)
        visit(NONE, row.BuffAbility, Guild::Instance->GetGuildBuffValue(row.Id));
    }
  }
};

void Walk::of(BonusSource source) {
  switch (source) {
    case BonusSource::LevelAbilities:
      return levelAbilities();
    case BonusSource::Stats:
      return stats();
    case BonusSource::Equipment:
      return equipment(worn, true, true, buildingFactor(AbilityType::EQUIPMENT_ABILITY_UP, true));
    case BonusSource::WornAccessories:
      return equipment(accessories, true, false, 1);
    case BonusSource::OwnedAccessories:
      return equipment(accessories, false, true, 1);
    case BonusSource::EquipmentCollections:
      return equipmentCollections();
    case BonusSource::Training:
      return training();
    case BonusSource::Mastery:
      return mastery();
    case BonusSource::Medals:
      return levels(tables.GetMedalAbilityDatas(),
                    [&](AbilityType type) { return state.GetMedal(MedalType::NORMAL, type); });
    case BonusSource::AdvancedMedals:
      return levels(tables.GetMedalAdvancedAbilityDatas(),
                    [&](AbilityType type) { return state.GetMedal(MedalType::ADVANCED, type); });
    case BonusSource::Elixirs:
      return levels(tables.GetElixirAbilityDatas(),
                    [&](AbilityType type) { return state.GetElixir(ElixirType::NORMAL, heroType, type); });
    case BonusSource::AdvancedElixirs:
      return advancedElixirs();
    case BonusSource::Tattoos:
      return tattoos(TattooType::NORMAL, user.TattooPage);
    case BonusSource::AdvancedTattoos:
      return tattoos(TattooType::ADVANCED, user.AdvancedTattooPage);
    case BonusSource::AssistOptions:
      return assistOptions(AssistOptType::NORMAL, user.AssistOptionPage);
    case BonusSource::AdvancedAssistOptions:
      return assistOptions(AssistOptType::ADVANCED, user.AdvancedAssistOptionPage);
    case BonusSource::Baguas:
      return baguas(BaguaType::NORMAL, user.BaguaPage);
    case BonusSource::AdvancedBaguas:
      return baguas(BaguaType::ADVANCED, user.AdvancedBaguaPage);
    case BonusSource::Artifacts:
      return levels(tables.GetArtifactAbilityDatas(),
                    [&](AbilityType type) { return state.GetArtifact(type); });
    case BonusSource::Liandans:
      return levels(tables.GetLiandanAbilityDatas(),
                    [&](AbilityType type) { return state.GetLiandan(type); });
    case BonusSource::RingCollections:
      return ringCollections();
    case BonusSource::SkillCollections:
      return skillCollections();
    case BonusSource::Pets:
      return pets();
    case BonusSource::PetRewards:
      return petRewards();
    case BonusSource::DimensionSwords:
      return dimensionSwords();
    case BonusSource::AdvancedEmblems:
      return forEachEmblem(state, EmblemClassType::ADVANCED, [&](const EmblemInfoData& row, double value) {
        visit(NONE, row.AbilityType, value);
      });
    case BonusSource::Promotions:
      return promotions();
    case BonusSource::DevilAbilities:
      return devilAbilities();
    case BonusSource::Costumes:
      return costumes();
    case BonusSource::CostumeFrames:
      return costumeFrames();
    case BonusSource::Titles:
      return titles();
    case BonusSource::Jewels:
      return jewels();
    case BonusSource::Territory:
      return territory(visit);
    case BonusSource::SoldierMastery:
      return soldierMastery();
    case BonusSource::HeroPassives:
      return heroPassives();
    case BonusSource::AdBuffs:
      return adBuffs();
    case BonusSource::PrivateBuffs:
      return privateBuffs();
    case BonusSource::PremiumBuffs:
      return premiumBuffs();
    case BonusSource::RandomCards:
      return randomCards();
    case BonusSource::GuildBuffs:
      return guildBuffs();
    case BonusSource::LeaguePackages:
      return leaguePackages();
  }
}

}  // namespace

void forEachBonus(const PropertyStorage& state, const HeroProperty& hero, BonusSource source,
                  BonusVisitor visit) {
  Walk{state, hero, visit}.of(source);
}

void forEachBonus(const PropertyStorage& state, BonusSource source, BonusVisitor visit) {
  static const HeroProperty nobody{.Type = static_cast<uint8>(CreatureType::KNIGHT), .DataId = 1};
  auto hero = state.GetHero(CreatureType::KNIGHT, 1);
  forEachBonus(state, hero ? *hero : nobody, source, visit);
}

void forEachEmblem(const PropertyStorage& state, EmblemClassType classType,
                   const std::function<void(const EmblemInfoData&, double value)>& visit) {
  for (auto [type, name] : members<EmblemType>()) {
    if (type == EmblemType::NONE) continue;
    auto rows = tables().GetEmblemInfoDatas(classType, type);
    if (rows.empty()) return;
    for (const EmblemInfoData& row : rows) {
      auto own = state.GetEmblem(classType, type, row.Id);
      auto* ability = classType == EmblemClassType::NORMAL
                          ? tables().GetEmblemAbilityData(row.AbilityType)
                          : tables().GetEmblemAdvancedAbilityData(row.AbilityType);
      if (own && ability) visit(row, levelValue(ability->LevelValues, own->Level) * row.AbilityRatio);
    }
  }
}

int32 GetAdBuffLevel(int32 buffId) {
  auto counted = store().GetAchievement(static_cast<int32>(AchievementDataId::AD_BUFF_DAMAGE) - 1 + buffId);
  if (!counted) return 0;
  bool reached = counted->Finished >= static_cast<uint8>(REWARD_STATE::FINISHED);
  return std::max(counted->SubId - (reached ? 0 : 1), 0);
}
