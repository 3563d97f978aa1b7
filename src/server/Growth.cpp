#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "records/StateRules.h"
#include "server/Seeds.h"
#include "tables/CommonData.h"

namespace {

constexpr CreatureType knight = CreatureType::KNIGHT;

// Returns how much a seeded player has grown, as a share of the usual growth at this point. `way` is 0 at the
// start of the leagues and 1 at their end. In the first leagues the share is small, so that beginners can win
// their first duels.
double growthShare(double way) {
  constexpr double ripeFrom = 0.38, steepness = 2.3, least = 0.03;
  return std::clamp(std::pow(way / ripeFrom, steepness), least, 1.);
}

class Growth {
 public:
  Growth(PropertyStorage& state, const CommonData& tables, double way, Random& random)
      : state_(state), tables_(tables), way_(way), random_(random), user_(*state.UserProp) {
    stage_ = static_cast<int32>(way * std::max(0, tables.MaxStageNo()));
  }

  void grow() {
    account();
    hero();
    equipment();
    skills();
    pets();
    levels();
    options();
    jewels();
    goods();
    looks();
    masteries();
    territory();
    challenges();
    collections();
    soldiers();
    followers();
    quests();
    achievements();
  }

 private:
  // Returns a level between 0 and `highest` for a system that opens at the stage `opens`. At the end of the
  // leagues every level is the highest.
  template <class Level = int16>
  Level level(int32 highest, int32 opens = 0) {
    if (stage_ < opens) return 0;
    if (way_ >= 1) return static_cast<Level>(highest);
    double since = tables_.MaxStageNo() > opens ? double(stage_ - opens) / (tables_.MaxStageNo() - opens) : 0;
    return static_cast<Level>(highest * since * growthShare(way_) * random_.range(0.8, 1.0));
  }
  int32 opening(std::string_view content) const {
    return tables_.ruleInt("CONTENTS_LIMIT_FOR_" + std::string(content));
  }
  // Returns how many things the player has if there are `all` of them and players get them one after the
  // other.
  int32 part(std::size_t all, int32 opens = 0) { return level<int32>(static_cast<int32>(all), opens); }

  // Returns the rows that `find` returns. If the table has no rows of this kind, `find` throws, and this
  // function returns no rows.
  static auto rowsOf(auto find) -> decltype(find()) {
    try {
      return find();
    } catch (const std::out_of_range&) {
      return {nullptr, 0};
    }
  }

  template <class Record>
  void add(Record record) {
    record.UserNo = user_.UserNo;
    state_.Add(std::make_shared<Record>(std::move(record)));
  }

  void account() {
    const LeagueData* league = tables_.GetLeague(stage_);
    user_.MaxStageNo = user_.CurrentStageNo = stage_;
    user_.CurrentLeagueNo = league ? league->DataId : 1;
    const BattleContentsData& fight = tables_.GetBattleContentsData(std::max(1, stage_));
    user_.Gold = std::floor(fight.Gold * 500);
    user_.Diamond = stage_ * 100;
    user_.MasteryPoint1 = user_.MasteryPoint2 = user_.MasteryPoint3 = stage_ / 20;
    // The client calculates the player's battle power later. Until then, it is estimated from the last enemy
    // that they have beaten.
    user_.BattlePower = std::max(1.0, fight.BattleParam.Hp * 0.1 + fight.BattleParam.Damage);
    user_.UserAgreement = 1;
  }

  // Sets the quest to the next one that needs a higher stage. At the end of the leagues, it is the last quest
  // that needs a stage.
  void quests() {
    const AchievementData* next = nullptr;
    for (auto chain :
         {AchievementType::ACHIEVEMENT_TUTORIAL_QUEST, AchievementType::ACHIEVEMENT_RANKER_CHALLENGE})
      for (const AchievementData& quest : tables_.GetAchievementDatasByType(chain))
        if (quest.TargetCount > 0 && (!next || next->TargetCount <= stage_)) next = &quest;
    if (!next) return;
    add(AchievementProperty{.Id = next->Id});
    if (next->Type == AchievementType::ACHIEVEMENT_RANKER_CHALLENGE)
      claim(static_cast<int32>(AchievementDataId::TUTORIAL_ALL_QUEST_FINISHED));
  }

  void hero() {
    constexpr int32 highest = 40'000;
    auto exists = [&](int32 level) {
      try {
        return tables_.GetLevelRequireEXP(level) > 0;
      } catch (const std::out_of_range&) {
        return false;
      }
    };
    auto hero = state_.GetEquippedHero(knight);
    for (hero->Level = std::max(1, level<int32>(highest)); hero->Level > 1 && !exists(hero->Level);)
      hero->Level /= 2;
    if (exists(hero->Level)) hero->Exp = tables_.GetLevelTotalEXP(hero->Level);  // counted from level 1
    if (hero->Level < highest && exists(hero->Level + 1))
      hero->Exp += std::floor(tables_.GetLevelRequireEXP(hero->Level + 1) * random_.range(0.2, 0.8));
    spendPoints(hero->Level - 1);
    for (auto& [type, name] : members<AbilityType>())
      if (auto* ability = tables_.GetLevelAbilityData(knight, type)) {
        const auto reached = level<int32>(ability->MaxLevel);
        add(HeroAbilityProperty{.DataId = 1,
                                .AbilityType = static_cast<uint8>(type),
                                .AbilityValue = isPaidFor(type) ? reached : 0});
      }
  }

  // Whether the player has come far enough for this ability. Only the abilities from CRITICAL_DAMAGE_2 on are
  // limited: with the last ones, a player in the middle of the leagues would kill every opponent.
  bool isPaidFor(AbilityType ability) const {
    constexpr int32 furtherHits = 20;
    const int32 hit = static_cast<int32>(ability) - static_cast<int32>(AbilityType::CRITICAL_DAMAGE_2);
    return hit < 0 || hit >= furtherHits || hit < furtherHits * way_;
  }

  // The hero has four stats for each band of 10,000 levels. Spends the points of each band on its stats in
  // equal parts. The points of the last few levels stay unspent.
  void spendPoints(int32 levels) {
    constexpr int32 band = 10'000, unspent = 10;
    const int32 points = std::max(0, tables_.ruleInt("LEVEL_UP_STATUS_POINT"));
    int32 left = levels * points, below = unspent;
    auto spend = [&](auto upgrade) {
      auto each = static_cast<int16>(std::clamp(levels - below, 0, band) * points / 4);
      (state_.*upgrade)(knight, each, each, each, each);
      left -= 4 * each;
      below += band;
    };
    spend(&PropertyStorage::UpgradeStat);
    spend(&PropertyStorage::UpgradeStat2);
    spend(&PropertyStorage::UpgradeStat3);
    spend(&PropertyStorage::UpgradeStat4);
    state_.GetHeroStatus(knight)->StatPoint = left;
  }

  // Returns how far a piece of equipment is enhanced: the newest piece half, the one before it not at all,
  // and all older ones completely. At the end of the leagues, all are enhanced completely.
  int32 stepOf(int32 newerPieces) const {
    constexpr int32 lastStep = 100;
    if (way_ >= 1 || newerPieces > 1) return lastStep;
    return newerPieces == 0 ? lastStep / 2 : 0;
  }

  void equipment() {
    for (int32 type = 1; type < static_cast<int32>(EquipmentType::EquipmentType_End); ++type) {
      auto slot = static_cast<EquipmentType>(type);
      auto pieces = tables_.GetEquipmentData(slot, knight);
      int32 opens = slot >= EquipmentType::RING ? opening("ACCESSORY") : 0;
      int32 owned = stage_ < opens || pieces.empty() ? 0 : std::max(1, part(pieces.size(), opens));
      for (int32 i = 0; i < owned; ++i)
        add(EquipmentProperty{.Type = slot,
                              .CreatureType = knight,
                              .DataId = pieces[i].Id,
                              .EnhancementStep = stepOf(owned - 1 - i),
                              .Count = random_.range(1, 20),
                              .EquipState = i + 1 == owned});
    }
  }

  void skills() {
    for (SkillType type : {SkillType::ACTIVE, SkillType::PASSIVE}) {
      auto skills = tables_.GetSkillGroups(type, knight);
      // Players own a few more skills than their progress suggests, and the first ones are transcended
      // further.
      constexpr int32 ahead = 4, stepsOfGrade = 3;
      const int32 all = static_cast<int32>(skills.size());
      const int32 owned = type == SkillType::PASSIVE
                              ? part(skills.size(), opening("PASSIVE_SKILL"))
                              : std::min({all, 2 * part(skills.size()), part(skills.size()) + ahead});
      int32 equipped = 0;
      auto deck = state_.GetActionSkillDeck(type, 0);
      for (int32 i = 0; i < owned; ++i) {
        int32 group = skills[i].GroupId;
        if (group < 1) continue;  // the normal attack
        const int32 usual =
            type == SkillType::ACTIVE ? std::min(owned, owned / 2 + (owned - i) * stepsOfGrade) : 1;
        uint8 transcendence = 1;
        while (tables_.GetSkillTranscendenceData(type, group, transcendence + 1) &&
               (transcendence < usual || random_.chance(way_)))
          ++transcendence;
        auto* limit = tables_.GetSkillTranscendenceData(type, group, transcendence);
        add(SkillProperty{.SkillType = static_cast<uint8>(type),
                          .CreatureType = static_cast<uint8>(knight),
                          .DataId = group,
                          .Count = random_.range(0, 10),
                          .Level = static_cast<int16>(limit ? limit->MaxEnhancementLevel : 1),
                          .TranscendenceLevel = transcendence});
        if (!skills[i].EffectList.empty() && skills[i].EffectList[0] == SkillEffectType::DAMAGE)
          continue;  // needs no slot
        deck->SkillIdList[equipped++ % std::ssize(deck->SkillIdList)] = static_cast<int16>(group);
      }
    }
  }

  void pets() {
    auto pets = tables_.GetPetDatas();
    bool equipped = false;
    for (std::size_t i = pets.size(); i-- > 0;) {
      if (stage_ < std::max(pets[i].OpenStageNo, opening("PET"))) continue;
      int16 reached = std::max<int16>(1, level(pets[i].MaxLevel, pets[i].OpenStageNo));
      add(PetProperty{.DataId = pets[i].Id, .Level = reached, .EquipState = !std::exchange(equipped, true)});
    }
    for (const RingData& ring : tables_.GetRingDatas())  // the count can be 0: the player has spent the orbs
      if (stage_ >= opening("RING")) add(RingProperty{.DataId = ring.DataId, .Count = spare()});
    for (const RingCollectionData& rings : tables_.GetRingCollections())
      if (int16 reached = level(rings.MaxLevel, opening("RING")))
        add(RingCollectionProperty{.DataId = rings.Id, .Level = reached});
  }

  // Sets the levels of trainings, artifacts, pills, elixirs, medals, swords and emblems.
  void levels() {
    for (int32 id = 1; id <= tables_.GetTrainingInfoDataCount(); ++id) {
      const TrainingInfoData& line = tables_.GetTrainingInfoData(id);
      const int16 reached = level(line.MaxLevel, line.OpenStageNo);
      if (reached < 1) continue;
      const bool isRunning = id == 1 && reached < line.MaxLevel;
      add(TrainingProperty{.DataId = id,
                           .Level = reached,
                           .Finished = user_.Created.addHours(isRunning ? 1 : 0),
                           .Progress = isRunning});
    }
    for (const ArtifactInfoData& info : tables_.GetArtifactInfoDatas())
      if (int16 reached = level(info.MaxLevel, opening("ARTIFACT")))
        add(ArtifactProperty{.AbilityType = code(info.AbilityType), .Level = reached, .Count = spare()});
    for (const LiandanInfoData& info : tables_.GetLiandanInfoDatas())
      if (int16 reached = level(info.MaxLevel, opening("DIMENSION_PLUNDER")))
        add(LiandanProperty{.AbilityType = code(info.AbilityType), .Level = reached, .Count = spare()});
    for (auto& [type, name] : members<ElixirType>())
      for (const ElixirInfoData& info : rowsOf([&] { return tables_.GetElixirInfoDatas(type); }))
        if (int16 reached = level(info.MaxLevel, opening(type == ElixirType::NORMAL ? "ELIXIR" : "ELIXIR_2")))
          add(ElixirProperty{.CreatureType = code(info.CreatureType),
                             .ElixirType = code(type),
                             .AbilityType = code(info.AbilityType),
                             .Level = reached});
    for (auto& [type, name] : members<MedalType>())
      for (const MedalInfoData& info : rowsOf([&] { return tables_.GetMedalInfoDatas(type); }))
        if (int16 reached = level(info.MaxLevel, opening("MEDAL")))
          add(MedalProperty{.Type = code(type), .AbilityType = code(info.AbilityType), .Level = reached});
    for (auto& [type, name] : members<DimensionSwordType>())
      for (const DimensionSwordInfoData& info : tables_.GetDimensionSwordInfoDatas(type))
        if (int16 reached = level(info.MaxLevel, info.OpenStageNo))
          add(DimensionSwordProperty{
              .Type = code(type), .DataId = static_cast<int16>(info.Id), .Level = reached});
    for (auto& [kind, _] : members<EmblemClassType>())
      for (auto& [type, name] : members<EmblemType>())
        for (const EmblemInfoData& info : tables_.GetEmblemInfoDatas(kind, type))
          if (int16 reached = level(info.MaxLevel, info.OpenStageNo))
            add(EmblemProperty{.ClassType = code(kind),
                               .Type = code(type),
                               .DataId = static_cast<int16>(info.Id),
                               .Level = reached,
                               .Count = spare()});
  }

  // Fills the open pages of tattoos, constellations and fate with random bonuses.
  void options() {
    constexpr uint8 lastTattooPage = 4, lastBaguaPage = 3, lastAssistPage = 2;
    constexpr int16 luckyGrade = 20;  // the first tattoo has at least this grade
    for (auto& [type, name] : members<TattooType>()) {
      uint8 page = level<uint8>(lastTattooPage, opening("TATTOO"));
      (type == TattooType::NORMAL ? user_.TattooPage : user_.AdvancedTattooPage) = page;
      for (const TattooData& slot : rowsOf([&] { return tables_.GetTattooDatas(type); }))
        for (uint8 i = 0; i <= page && stage_ >= opening("TATTOO"); ++i) {
          int16 grade = state_.TattooList.empty() ? std::max(luckyGrade, drawnGrade()) : drawnGrade();
          add(TattooProperty{.Type = code(type),
                             .PageIndex = i,
                             .DataId = slot.Id,
                             .Grade = grade,
                             .AbilityValue = between(slot.GradeMinValueList, slot.GradeMaxValueList, grade)});
        }
    }
    for (auto& [type, name] : members<BaguaType>()) {
      int32 opens = opening(type == BaguaType::NORMAL ? "BAGUA" : "BAGUA_2");
      uint8 page = level<uint8>(lastBaguaPage, opens);
      (type == BaguaType::NORMAL ? user_.BaguaPage : user_.AdvancedBaguaPage) = page;
      for (uint8 i = 0; i <= page && stage_ >= opens; ++i)
        for (const BaguaData& slot : tables_.GetBaguaDatas(type, i)) {
          int16 grade = drawnGrade();
          add(BaguaProperty{.Type = code(type),
                            .PageIndex = i,
                            .DataId = slot.Id,
                            .Grade = grade,
                            .AbilityValue = between(slot.GradeMinValueList, slot.GradeMaxValueList, grade)});
        }
    }
    for (auto& [type, name] : members<AssistOptType>())
      for (uint8 page = 0; page <= lastAssistPage && stage_ >= opening("FATE_MODIFICATION"); ++page) {
        constexpr uint8 slots = 8;
        auto options = rowsOf([&] { return tables_.GetAssistOptionDatas(type); });
        for (uint8 slot = 0; slot < slots && !options.empty(); ++slot) {
          const AssistOptionData& option = random_.oneOf(options);
          int16 grade = drawnGrade();
          add(AssistOptionProperty{.Type = code(type),
                                   .PageIndex = page,
                                   .SlotIndex = slot,
                                   .DataId = option.Id,
                                   .Grade = grade,
                                   .AbilityValue = valueOf(option.GradeValueList, grade)});
        }
      }
  }

  void jewels() {
    if (stage_ < opening("JEWEL_OPEN")) return;
    int32 next = 1;
    for (auto& [type, name] : members<JewelType>()) {
      auto abilities = rowsOf([&] { return tables_.GetJewelAbilityDatas(type); });
      auto deck = state_.GetJewelDeck(type, 0);
      for (int32& slot : deck->JewelInstanceIdList) {
        if (abilities.empty()) break;
        const JewelAbilityData& ability = random_.oneOf(abilities);
        int16 grade = drawnGrade();
        slot = next++;
        add(JewelProperty{
            .InstanceId = slot,
            .Type = type,
            .Grade = grade,
            .Id = ability.Id,
            .OptionValue =
                std::round(between(ability.GradeMinValueList, ability.GradeMaxValueList, grade) * 10) / 10});
      }
    }
  }

  void goods() {
    constexpr int32 lastGoods = 255, plenty = 1'000'000;
    for (int32 id = 1; id <= lastGoods; ++id)
      if (int64 count = way_ >= 1 ? plenty : stage_ * 10; count && tables_.GetGroceryData(id))
        add(ItemProperty{
            .ItemType = ItemType::GROCERY, .ItemId = id, .Count = count, .Created = user_.Created});
  }

  void looks() {
    auto costumes = tables_.GetCostumeDatas(CostumeType::COSTUME);
    int32 owned = std::min(part(costumes.size()) + 1, static_cast<int32>(costumes.size()));
    int32 worn = random_.range(0, owned);
    for (int32 i = 0; i < owned; ++i)
      add(CostumeProperty{.Type = code(CostumeType::COSTUME),
                          .DataId = static_cast<int16>(costumes[i].Id),
                          .EquipState = i == worn});
    auto frames = tables_.GetCostumeFrameDatas();
    owned = part(frames.size());
    for (int32 i = 0; i < owned; ++i) {
      add(CostumeProperty{.Type = code(CostumeType::COSTUME_FRAME),
                          .DataId = static_cast<int16>(frames[i].Id),
                          .EquipState = i + 1 == owned});
      claim(frames[i].AchievementId);
    }
  }

  // Spends the mastery points on the tree, beginning at its root. Also sets the hero's talents.
  void masteries() {
    int32 points = way_ >= 1 ? tables_.TotalMasteryLevel() : user_.MasteryPoint1;
    for (int32 group = 1; group <= tables_.GetMasteryCount(); ++group)
      for (const MasteryData& node : tables_.GetMasteryDatas(group)) {
        int32 reached = std::min(points, node.MaxLevel);
        if (reached < 1) continue;
        points -= reached;
        add(MasteryProperty{.GroupId = static_cast<int16>(group),
                            .DataId = static_cast<int16>(node.Id),
                            .Level = static_cast<int16>(reached)});
      }
    if (way_ < 1) user_.MasteryPoint1 = points;

    constexpr int32 hero = 1;
    int32 heroLevel = state_.GetEquippedHero(knight)->Level;
    int32 highest = tables_.GetCurrentMaxPassiveSkill(hero, heroLevel);
    for (const HeroPassiveData& passive : tables_.GetHeroPassiveDatas(hero))
      if (heroLevel >= passive.OpenLevel && stage_ >= opening("HERO_PASSIVE") && highest > 0)
        add(HeroPassiveProperty{.HeroId = hero,
                                .PassiveId = passive.PassiveId,
                                .Level = static_cast<int16>(std::min(highest, passive.MaxLevel))});
  }

  void territory() {
    const LeagueData* league = tables_.GetLeague(stage_);
    for (int32 building = 1; league && building <= tables_.GetTerritoryBuildingCount(); ++building) {
      int16 reached = 0;
      while (auto* next = tables_.GetTerritoryData(building, reached + 1)) {
        if (next->League > league->League) break;
        ++reached;
      }
      if (reached)
        add(TerritoryProperty{.BuildingId = static_cast<int16>(building), .BuildingLevel = reached});
    }
    constexpr double hoursOfTax = 3;
    user_.TerritoryTaxUpdated = user_.Created.addHours(-hoursOfTax);
  }

  // Hires all soldiers but the newest, and sends the best ones out. Trains those whose collection is
  // complete, until a level costs more than 1% of the player's gold. At the end of the leagues, hires and
  // trains all.
  void soldiers() {
    constexpr double smallChange = 0.01;  // of the player's gold
    std::vector<const TerritorySoldierData*> hired;
    for (const TerritorySoldierData& row : tables_.GetTerritorySoldierDatas())
      if (row.OpenStageNo <= stage_) hired.push_back(&row);
    if (way_ < 1 && !hired.empty()) hired.pop_back();
    std::ranges::reverse(hired);

    int32 toSendOut = way_ >= 1 ? 5 : 3;
    for (const TerritorySoldierData* row : hired) {
      int32 reached = way_ >= 1 ? row->MaxLevel : 0;
      if (state_.GetEquipmentCollection(CollectionType::EQUIPMENT, row->EquipmentCollectionId))
        while (reached < row->MaxLevel && soldierLevelUpCost(*row, reached) < user_.Gold * smallChange)
          ++reached;
      add(HeroProperty{.Type = code(CreatureType::SOLDIER),
                       .DataId = row->CreatureId,
                       .Level = reached,
                       .Count = 1,
                       .EquipState = toSendOut-- > 0});
    }
  }

  // Hires enough followers of each grade for all errands of the player's league. One party has finished its
  // errand and one is still out; the client chooses the other errands at random.
  void followers() {
    using enum FollowerQuestProgressState;
    const LeagueData* league = tables_.GetLeague(stage_);
    if (!league || stage_ < opening("FOLLOWER")) return;
    constexpr std::array begun{GET_REWARD, ON_GOING};
    std::map<ItemGrade, FollowerProperty> stock;
    int32 slot = 0;
    for (const FollowerQuestData& errand : tables_.GetFollowerQuestDatas()) {
      if (errand.LeagueId > league->DataId) continue;
      const auto progress = slot < std::ssize(begun) ? begun[static_cast<std::size_t>(slot)] : NOT_CONFIRM;
      FollowerProperty& own = stock[errand.FellowerGrade];
      own.Grade = static_cast<int32>(errand.FellowerGrade);
      own.MaxCount += errand.RequiredFellower;
      if (progress == NOT_CONFIRM)
        own.Count += errand.RequiredFellower;
      else
        add(FollowerQuestProperty{.QuestIndex = slot++,
                                  .DataId = errand.Id,
                                  .Finished = user_.Created.addMinutes(errand.RequiredTime),
                                  .Progress = code(progress)});
    }
    for (const auto& [grade, own] : stock) add(own);
  }

  void challenges() {
    for (const DungeonData& dungeon : tables_.GetDungeonDatas())
      if (int16 stage = level(dungeon.BattleEndId - dungeon.BattleStartId + 1, dungeon.OpenStageNo))
        add(DungeonProperty{.DataId = dungeon.RegionId, .ClearStage = stage});
    // On lower floors a run kills more monsters.
    auto floors = tables_.GetDimensionTowerDatas();
    const bool open = stage_ >= opening("TOWER") && !floors.empty();
    const int32 climbed = open ? 1 + part(floors.size() - 1, opening("TOWER")) : 0;
    for (int32 i = 0; i < climbed; ++i) {
      const int32 kills = 30 + 3 * (climbed - i) + random_.range(0, 10);
      add(DimensionTowerProperty{.DataId = floors[i].RegionId, .MaxKill = static_cast<int16>(kills)});
    }
    for (int32 group = 1; group <= 3; ++group) {
      auto ranks = tables_.GetMilitaryRanks(group);
      // The last opponent of the last group is never beaten, so that even the best players have one left.
      for (int32 i = 0; i < part(ranks.size() - (group == 3 ? 1 : 0), opening("PROMOTION")); ++i)
        claim(ranks[i].AchievementId);
    }
    for (const DimensionPlunderData& region : tables_.GetDimensionPlunderDatas())
      if (int16 reached = level(region.MaxLevel, region.OpenStageNo))
        add(DimensionPlunderProperty{.DataId = region.Id, .Level = reached});
    for (auto& [raid, record] : state_.RaidRankingList) {
      auto tiers = rowsOf([&] { return tables_.GetRaidChallengeRewards(raid); });
      int32 reached = part(tiers.size(), opening(raid == 1 ? "RAID" : "RAID_2"));
      if (reached < 1) continue;
      record->MaxDamage = tiers[reached - 1].Damage * random_.range(1.01, 1.3) + 1;
      record->CurrentDamage = record->PrevDamage = std::floor(record->MaxDamage * random_.range(0.7, 1.0));
    }
  }

  // Completes the collections that the player has all pieces for. Before the end of the leagues, the last one
  // is left for the client to find, so that a reward waits.
  void collections() {
    auto hasPiece = [&](int32 id, int32 step) {
      const EquipmentData* data = tables_.GetEquipmentData(id);
      auto piece = data ? state_.GetEquipment(data->EquipmentType, knight, id) : nullptr;
      return !data || (piece && piece->EnhancementStep >= step);
    };
    for (CollectionType type : {CollectionType::EQUIPMENT, CollectionType::ACCESSORY}) {
      std::vector<const EquipmentCollectionData*> complete;
      for (const EquipmentCollectionData& row : rowsOf([&] { return tables_.GetEquipmentCollections(type); }))
        if (std::ranges::all_of(row.EquipmentIdList,
                                [&](int32 id) { return hasPiece(id, row.EnhancementStep); }))
          complete.push_back(&row);
      if (way_ < 1 && !complete.empty()) complete.pop_back();
      for (const EquipmentCollectionData* row : complete) {
        add(EquipmentCollectionProperty{.Type = code(type), .DataId = row->Id});
        claim(row->AchievementId);
      }
    }
  }

  void achievements() {
    using enum AchievementType;
    for (const AchievementData& opened : tables_.GetAchievementDatasByType(ACHIEVEMENT_CONTENTS_OPEN))
      if (opened.TargetCount <= stage_) claim(opened.Id);
    const int32 heroLevel = state_.GetEquippedHero(knight)->Level;
    for (const AchievementData& reward : tables_.GetAchievementDatasByType(ACHIEVEMENT_LEVEL_REWARD))
      if (reward.TargetCount <= heroLevel) claim(reward.Id);
    for (AchievementType type : {ACHIEVEMENT_PERMANENT, ACHIEVEMENT_DRAW_REWARD, ACHIEVEMENT_AD_BUFF})
      for (const AchievementData& step : tables_.GetAchievementDatasByType(type)) {
        if (state_.GetAchievement(step.Id)) continue;
        auto steps = tables_.GetAchievementDatas(step.Id);
        const int64 count = steps[std::max(1, part(steps.size())) - 1].RepeatCount;
        const bool levels = step.Id == static_cast<int32>(AchievementDataId::PERMANENT_HERO_LEVEL_UP);
        climb(steps, levels ? heroLevel - 1 : count + count / 20);
      }
  }

  void claim(int32 achievement) {
    if (const AchievementData* step = tables_.GetFirstAchievementData(achievement))
      hold(*step, step->RepeatCount, REWARD_STATE::FINISHED);
  }
  // Claims the rewards of all steps of a quest that `count` has reached, and starts the next step.
  void climb(TableRows<AchievementData> steps, int64 count) {
    const AchievementData* next = steps.first([=](auto& step) { return step.RepeatCount > count; });
    hold(next ? *next : steps[steps.size() - 1], count,
         next ? REWARD_STATE::NOT_YET : REWARD_STATE::FINISHED);
  }
  void hold(const AchievementData& step, int64 count, REWARD_STATE state) {
    add(AchievementProperty{.Id = step.Id,
                            .SubId = step.SubId,
                            .RepeatCount = count,
                            .Finished = code(state),
                            .ResetTime = user_.Created});
  }

  static uint8 code(auto member) { return static_cast<uint8>(member); }
  int32 spare() { return way_ >= 1 ? 100 : random_.range(0, 5); }
  int16 drawnGrade() {
    constexpr int32 grades = 24;
    return static_cast<int16>(way_ >= 1 ? grades - 1
                                        : random_.range(0, 1 + static_cast<int32>(way_ * grades)));
  }
  // Returns the value for a grade. The lists have one value for each item class, which is four grades.
  template <class Value>
  static Value valueOf(const std::vector<Value>& values, int16 grade) {
    auto place = static_cast<std::size_t>(grade / 4);
    return place < values.size() ? values[place] : Value();
  }
  template <class Value>
  Value between(const std::vector<Value>& lowest, const std::vector<Value>& highest, int16 grade) {
    double low = valueOf(lowest, grade), high = valueOf(highest, grade);
    return static_cast<Value>(way_ >= 1 ? high : random_.range(low, high));
  }

  PropertyStorage& state_;
  const CommonData& tables_;
  const double way_;
  Random& random_;
  UserProperty& user_;
  int32 stage_ = 0;
};

}  // namespace

void grow(PropertyStorage& state, const CommonData& tables, double way, Random& random) {
  Growth(state, tables, way, random).grow();
}
