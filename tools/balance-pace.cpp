// Shows the pace of the game. A hero hunts, spends what he earns on all that is open, and goes for the next
// stage as soon as he can win it; fights, prices and rewards are those of the tables, luck is what it is on
// average.
//   balance-pace           what the stages demand and pay, when he wins them, and what opens
//   balance-pace 120       what the next step of each growth costs at that stage, and what it gives
//   balance-pace --plan    the lists for pace.txt with which he reaches the leagues at the hours planned
//   there
#include <fmt/format.h>

#include <cmath>
#include <functional>
#include <limits>
#include <map>
#include <numeric>

#include "base/Files.h"
#include "base/Random.h"
#include "tables/CommonData.h"
#include "tables/TableStore.h"

using enum AbilityType;
using AbilityFormulaType::SUM, AbilityFormulaType::MULTIPLY, AbilityFormulaType::AMPLIFIER,
    AbilityFormulaType::AMPLIFIER_2, AbilityFormulaType::AMPLIFIER_3;
using std::string, std::vector;

namespace {

constexpr double never = std::numeric_limits<double>::infinity();
constexpr double hoursOfDay = 4;  // of play; for the rest of it, the hero hunts alone

// What is paid with, beside goods by their number.
enum Money { Gold = -4, Diamonds, StatPoints, MasteryPoints, Nothing = 0 };

// What all growth together adds.
struct Bonuses {
  std::map<std::pair<AbilityFormulaType, AbilityType>, double> sums;
  double flatDamage = 0, flatHp = 0, criticalChance = 0;
  std::array<double, 20> upperCriticals{};

  void add(AbilityType type, AbilityFormulaType formula, double value) { sums[{formula, type}] += value; }
  void add(const AbilityInfo& info) { add(info.Type, info.FormulaType, info.Value); }
  double of(AbilityType type, AbilityFormulaType formula) const {
    auto found = sums.find({formula, type});
    return found == sums.end() ? 0 : found->second;
  }
  double sum(AbilityType type) const { return of(type, SUM) + of(type, MULTIPLY); }
  double factor(AbilityType type) const {
    return (1 + .01 * of(type, AMPLIFIER)) * (1 + .01 * of(type, AMPLIFIER_2)) *
           (1 + .01 * of(type, AMPLIFIER_3));
  }
};

// Something that is raised step by step. Its system's money goes to its cheapest step first.
struct Growth {
  string system, name;
  int32 opens;  // stage
  int money;
  int32 steps;
  std::function<double(int32)> cost;             // of the step up from a level; never: not yet
  std::function<void(int32, Bonuses&)> gives{};  // at a level from 1 on
  std::function<void()> bought{};
  int32 level = 0;

  double next() const { return level < steps ? cost(level) : never; }
};

struct Fighter : BattleParameter {
  double skills = 0;  // damage of his skills in a second, before SkillDamage
};

class Player {
 public:
  explicit Player(const CommonData& tables);

  double seconds = 0;
  int32 stage = 0, level = 1;
  std::map<int, double> earned;  // in all
  vector<Growth> growth;

  Bonuses bonuses() const;
  Fighter hero(const Bonuses& bonuses) const;
  Fighter enemy(int32 stage) const;
  // The seconds of a won fight; never when the hero falls or takes too long.
  double fight(const Fighter& hero, const Fighter& enemy) const;
  double perSecond(const Fighter& attacker, const Fighter& target) const;
  void hunt(double duration, const Fighter& hero, double fight = 0);
  void win(double duration);
  void spend();

 private:
  using Cost = std::function<double(int32)>;
  using Gives = std::function<void(int32, Bonuses&)>;

  int32 rule(std::string_view key) const { return tables_.ruleInt(key); }
  int good(std::string_view alias) const { return tables_.GetGroceryData(alias)->Id; }
  int price(const ShopData& shop) const {
    return shop.PriceType == ItemType::DIAMOND ? int{Diamonds} : shop.PriceDataId;
  }
  static Gives values(AbilityType type, AbilityFormulaType formula, const vector<double>& values,
                      double ratio = 1) {
    return [=, &values](int32 level, Bonuses& bonuses) {
      bonuses.add(type, formula, ratio * levelValue(values, level));
    };
  }

  void addHero();
  void addDraws();
  void addItems();
  void addOptions();
  void addLand();
  void addFights();
  double skillsOf(const vector<std::pair<int32, int32>>& skills) const;
  void receive(ItemType type, int32 id, double value);
  void kill(double monsters, double share);
  void newDay(const Fighter& hero);

  const CommonData& tables_;
  Random random_;
  std::map<int, double> purse_;
  std::map<string, double> budgets_;
  double exp_ = 0, days_ = 0, killed_ = 0;
  std::size_t castle_ = 0;
  const AchievementData* task_;
  std::map<int32, int32> steps_;                     // of each piece of equipment
  std::map<int32, std::pair<int32, int32>> skills_;  // transcendence and spare copies
};

Player::Player(const CommonData& tables) : tables_(tables), task_(tables.GetAchievementData(2001, 0)) {
  addHero();
  addDraws();
  addItems();
  addOptions();
  addLand();
  addFights();
}

// Levels, gold, training, mastery.
void Player::addHero() {
  for (AbilityType type : {DAMAGE, HP, CRITICAL_PROB})
    growth.push_back({"gold: " + string(nameOf(type)), "", 1, Gold,
                      tables_.GetLevelAbilityMaxLevel(CreatureType::KNIGHT, type),
                      [=](int32 level) { return LevelTables::GetLevelAbilityCost(type, level); },
                      [=, this](int32 level, Bonuses& bonuses) {
                        double value = tables_.GetLevelAbilityValue(CreatureType::KNIGHT, type, level);
                        (type == DAMAGE ? bonuses.flatDamage
                         : type == HP   ? bonuses.flatHp
                                        : bonuses.criticalChance) += value;
                      }});
  for (int step = 0; step < 20; ++step) {
    auto type = static_cast<AbilityType>(static_cast<int>(CRITICAL_DAMAGE_2) + step);
    std::size_t before = growth.size() - 1;
    growth.push_back({"gold: upper criticals", string(nameOf(type)), 1, Gold,
                      tables_.GetLevelAbilityMaxLevel(CreatureType::KNIGHT, type),
                      [=, this](int32 level) {
                        const LevelAbilityData* ability =
                            tables_.GetLevelAbilityData(CreatureType::KNIGHT, type);
                        return growth[before].level < ability->PreConditionLevel
                                   ? never
                                   : LevelTables::GetLevelAbilityCost(type, level);
                      },
                      [=, this](int32 level, Bonuses& bonuses) {
                        bonuses.upperCriticals[static_cast<std::size_t>(step)] =
                            tables_.GetLevelAbilityValue(CreatureType::KNIGHT, type, level);
                      }});
  }

  using enum StatType;
  constexpr StatType stats[] = {STR,  StatType::HP, DEX,  INT,  STR2, HP2, DEX2, INT2,
                                STR3, HP3,          DEX3, INT3, STR4, HP4, DEX4, INT4};
  constexpr AbilityType raised[] = {DAMAGE, AbilityType::HP, CRITICAL_DAMAGE, SKILL_DAMAGE};
  for (int i = 0; i < 16; ++i)
    growth.push_back(
        {"points: " + string(nameOf(raised[i % 4])), string(nameOf(stats[i])), 0, StatPoints,
         tables_.GetLevelStatData(stats[i]).MaxLevel,
         [=, this](int32) { return level > i / 4 * 10'000 ? 1 : never; },
         [=, this](int32 level, Bonuses& bonuses) {
           double value = tables_.GetLevelStatValue(stats[i], level);
           if (i == 0)
             bonuses.flatDamage += value;
           else if (i == 1)
             bonuses.flatHp += value;
           else
             bonuses.add(
                 raised[i % 4],
                 i < 4 ? SUM : static_cast<AbilityFormulaType>(static_cast<int>(AMPLIFIER) + i / 4 - 1),
                 value);
         }});

  // Each line trains all the time.
  for (int32 id = 1; id <= tables_.GetTrainingInfoDataCount(); ++id) {
    const TrainingInfoData& line = tables_.GetTrainingInfoData(id);
    auto done = std::make_shared<double>(0);
    std::size_t before = growth.size() - 3;
    growth.push_back(
        {"training", std::to_string(id), line.OpenStageNo, Nothing, line.MaxLevel,
         [=, this, &line](int32 level) {
           if (line.GroupNo > 1 && growth[before].level < growth[before].steps) return never;
           if (*done == 0) *done = seconds;
           return seconds >= *done + tables_.GetTrainingTimeData(line.TrainingTimeStartLevel + level).Duration
                      ? 0
                      : never;
         },
         [this, &line](int32 level, Bonuses& bonuses) {
           bonuses.add(line.AbilityType, line.FormulaType,
                       tables_.GetTrainingAbilityData(line.AbilityType, line.AbilityStartLevel + level - 1));
         },
         [=, this] { *done = seconds; }});
  }
  for (int32 group = 1; group <= tables_.GetMasteryCount(); ++group)
    for (const MasteryData& node : tables_.GetMasteryDatas(group))
      growth.push_back({"mastery", fmt::format("{}.{} {}", group, node.Id, nameOf(node.AbilityType)),
                        rule("CONTENTS_LIMIT_FOR_MASTERY"), MasteryPoints, node.MaxLevel,
                        [=](int32) { return 1 + group * 1e-3; },  // the first group first
                        values(node.AbilityType, SUM, node.LevelValueList)});
  for (const HeroPassiveData& passive : tables_.GetHeroPassiveDatas(1))
    growth.push_back({"talent", string(nameOf(passive.AbilityType)), rule("CONTENTS_LIMIT_FOR_HERO_PASSIVE"),
                      Diamonds, passive.MaxLevel,
                      [&, this](int32 step) {
                        return level >= passive.OpenLevel &&
                                       step < tables_.GetCurrentMaxPassiveSkill(1, level)
                                   ? levelUpCost(passive, step)
                                   : never;
                      },
                      [&, this](int32 level, Bonuses& bonuses) {
                        bonuses.add(passive.AbilityType, SUM, tables_.GetHeroPassiveValue(passive, level));
                      }});
}

// The draws of equipment and skills. A spare copy is a try to enhance the piece, or makes a skill transcend.
void Player::addDraws() {
  constexpr EquipmentType places[] = {
      EquipmentType::MAIN_WEAPON, EquipmentType::SHIELD,   EquipmentType::HELMET, EquipmentType::ARMOR,
      EquipmentType::RING,        EquipmentType::NECKLACE, EquipmentType::EARRING};
  constexpr int32 counters[] = {1301, 1302, 1303, 1304, 1321, 1322, 1323};
  auto draw = [this](const SummonData& summon, int32 counter, int32 opens,
                     std::function<void(int32 grade)> take, Gives gives) {
    auto shop = [&, this, counter](int32 draws) {
      int32 reached = 0;
      for (const AchievementData& step : tables_.GetAchievementDatas(counter))
        reached += draws * 10 >= step.RepeatCount;
      return tables_.GetShopData(summon.ShopType, summon.ShopDataId1 + reached);
    };
    std::size_t own = growth.size();
    growth.push_back({"draw: " + string(nameOf(summon.DrawType)), "", opens, Diamonds,
                      std::numeric_limits<int32>::max(),
                      [=](int32 draws) { return 1. * shop(draws)->PriceValue; }, std::move(gives),
                      [=, this] {
                        const ShopData* row = shop(growth[own].level);
                        const RandomBoxData& box = tables_.GetRandomBoxData(row->Reward.DataId);
                        for (int i = 0; i < row->Reward.Value; ++i) {
                          int32 left = random_.range(0, box.TotalGradeProb), grade = 0;
                          while ((left -= box.GradeProbs[static_cast<std::size_t>(grade)]) >= 0) ++grade;
                          take(grade);
                        }
                      }});
  };
  std::size_t place = 0;
  for (SummonType type : {SummonType::EQUIPMENT, SummonType::ACCESSORY})
    for (const SummonData& summon : tables_.GetSummonData(type)) {
      TableRows<EquipmentData> pieces = tables_.GetEquipmentData(places[place], CreatureType::KNIGHT);
      auto take = [=, this](int32 grade) {
        // Five copies of a piece at its last step make one of the next grade.
        auto [piece, isNew] = steps_.try_emplace(pieces[static_cast<std::size_t>(grade)].Id, 0);
        if (!isNew && piece->second < 100)
          piece->second +=
              random_.range(0, 1000) < tables_.GetEquipmentEnhancementProbData(piece->second + 1).Prob;
      };
      draw(summon, counters[place], type == SummonType::ACCESSORY ? rule("CONTENTS_LIMIT_FOR_ACCESSORY") : 0,
           take, [=, this](int32, Bonuses& bonuses) {
             double best = 0;
             for (const EquipmentData& piece : pieces)
               if (auto step = steps_.find(piece.Id); step != steps_.end()) {
                 EquipmentValues values = tables_.GetEquipmentValues(piece, step->second);
                 best = std::max(best, values.Equip);
                 bonuses.add(piece.HoldingAbilityType, piece.HoldingFormulaType, values.Holding);
               }
             bonuses.add(pieces[0].AbilityType, pieces[0].FormulaType, best);
           });
      ++place;
    }
  draw(tables_.GetSummonData(SummonType::SKILL)[0], 1311, 0,
       [this](int32 grade) {
         auto [found, isNew] = skills_.try_emplace(grade + 1, 1, 0);
         auto& [transcendence, copies] = found->second;
         copies += !isNew;
         const SkillTranscendenceData* next =
             tables_.GetSkillTranscendenceData(SkillType::ACTIVE, grade + 1, transcendence + 1);
         if (next && copies >= next->RequiredSkillCount) copies -= next->RequiredSkillCount, ++transcendence;
       },
       {});

  for (CollectionType type : {CollectionType::EQUIPMENT, CollectionType::ACCESSORY})
    for (const EquipmentCollectionData& collection : tables_.GetEquipmentCollections(type))
      growth.push_back(
          {"collections", fmt::format("{} {}", nameOf(type), collection.Id), 0, collection.LevelUpItemId, 100,
           [&, this](int32 level) {
             for (int32 piece : collection.EquipmentIdList)
               if (auto step = steps_.find(piece);
                   step == steps_.end() || step->second < collection.EnhancementStep)
                 return never;
             return collection.BaseCost + level * collection.LevelUpCost;
           },
           [&, this](int32 level, Bonuses& bonuses) {
             bonuses.add(collection.AbilityType, SUM,
                         tables_.GetEquipmentCollectionValue(
                             collection, static_cast<int32>(collection.EquipmentIdList.size()), level));
           }});
}

// What has levels that diamonds and goods buy.
void Player::addItems() {
  for (MedalType type : {MedalType::NORMAL, MedalType::ADVANCED})
    for (const MedalInfoData& medal : tables_.GetMedalInfoDatas(type)) {
      bool normal = type == MedalType::NORMAL;
      growth.push_back({normal ? "medals" : "beasts", string(nameOf(medal.AbilityType)),
                        rule(normal ? "CONTENTS_LIMIT_FOR_MEDAL" : "CONTENTS_LIMIT_FOR_AWAKENING_SHOW"),
                        normal ? int{Diamonds} : good("ITEM_SOUL_STONE"), medal.MaxLevel,
                        [&](int32 level) { return levelUpCost(medal, level); },
                        values(medal.AbilityType, medal.FormulaType,
                               (normal ? tables_.GetMedalAbilityData(medal.AbilityType)
                                       : tables_.GetMedalAdvancedAbilityData(medal.AbilityType))
                                   .LevelValues)});
    }
  for (ElixirType type : {ElixirType::NORMAL, ElixirType::ADVANCED})
    for (const ElixirInfoData& elixir : tables_.GetElixirInfoDatas(type)) {
      bool normal = type == ElixirType::NORMAL;
      growth.push_back({normal ? "elixirs" : "magma", string(nameOf(elixir.AbilityType)),
                        rule(normal ? "CONTENTS_LIMIT_FOR_ELIXIR" : "CONTENTS_LIMIT_FOR_ELIXIR_2"),
                        normal ? int{Diamonds} : good("ITEM_FLAME_ORB"), elixir.MaxLevel,
                        [&](int32 level) { return levelUpCost(elixir, level); },
                        values(elixir.AbilityType, elixir.FormulaType,
                               (normal ? tables_.GetElixirAbilityData(elixir.AbilityType)
                                       : tables_.GetElixirAdvancedAbilityData(elixir.AbilityType))
                                   .LevelValues)});
    }

  // Copies are tries.
  auto tries = [this](const string& system, const ArtifactInfoData& info, int32 opens, const ShopData& shop,
                      const AbilityLevelData& ability, const AbilityLevelData& chances,
                      AbilityFormulaType formula) {
    growth.push_back({system, string(nameOf(info.AbilityType)), opens, price(shop), info.MaxLevel,
                      [&](int32 level) {
                        return shop.PriceValue / shop.Reward.Value * 1000 /
                               levelValue(chances.LevelValues, level + 1);
                      },
                      values(info.AbilityType, formula, ability.LevelValues)});
  };
  for (const ArtifactInfoData& info : tables_.GetArtifactInfoDatas())
    tries("artifacts", info, rule("CONTENTS_LIMIT_FOR_ARTIFACT"),
          *tables_.GetShopData(ShopType::SHOP_ARTIFACT_DRAW, 1),
          tables_.GetArtifactAbilityData(info.AbilityType),
          tables_.GetArtifactAbilityData(ARTIFACT_ENHANCEMENT_PROB), SUM);
  for (const LiandanInfoData& info : tables_.GetLiandanInfoDatas())
    tries("pills", info, rule("CONTENTS_LIMIT_FOR_AWAKENING_SHOW"),
          *tables_.GetShopData(ShopType::SHOP_LIANDAN_DRAW, 1),
          tables_.GetLiandanAbilityData(info.AbilityType),
          tables_.GetLiandanAbilityData(LIANDAN_ENHANCEMENT_PROB),
          info.AbilityType == PENETRATION || info.AbilityType == SKILL_PENETRATION ? SUM : AMPLIFIER_2);

  // A failed try costs an emblem's level.
  for (EmblemClassType type : {EmblemClassType::NORMAL, EmblemClassType::ADVANCED})
    for (EmblemType element : {EmblemType::EMBLEM_FIRE, EmblemType::EMBLEM_GLACIAL, EmblemType::EMBLEM_SHADOW,
                               EmblemType::EMBLEM_HOLY})
      for (const EmblemInfoData& emblem : tables_.GetEmblemInfoDatas(type, element)) {
        bool normal = type == EmblemClassType::NORMAL;
        auto data = [=, this](AbilityType ability) {
          return normal ? tables_.GetEmblemAbilityData(ability)
                        : tables_.GetEmblemAdvancedAbilityData(ability);
        };
        const ShopData& shop = *tables_.GetShopData(ShopType::SHOP_EMBLEM, emblem.ShopId);
        vector<double> costs{0};
        for (double chance : data(EMBLEM_ENHANCEMENT_PROB)->LevelValues)
          costs.push_back((shop.PriceValue + (1 - chance / 1000) * costs.back()) / (chance / 1000));
        bool helps = !normal || emblem.ContentsType == ContentsType::LEAGUE;
        growth.push_back({normal ? "emblems" : "crests", fmt::format("{} {}", nameOf(element), emblem.Id),
                          emblem.OpenStageNo, price(shop), emblem.MaxLevel,
                          [=](int32 level) { return costs[static_cast<std::size_t>(level) + 1]; },
                          helps ? values(emblem.AbilityType, AMPLIFIER_2,
                                         data(emblem.AbilityType)->LevelValues, emblem.AbilityRatio)
                                : Gives()});
      }
  for (const RingCollectionData& orbs : tables_.GetRingCollections())
    growth.push_back(
        {"orbs", string(nameOf(orbs.AbilityType)), rule("CONTENTS_LIMIT_FOR_RING"), Diamonds, orbs.MaxLevel,
         [&, this](int32 level) {
           const RingCollectionAbilityData* next = tables_.GetRingCollectionAbilityData(orbs.Id, level + 1);
           return tables_.GetShopData(ShopType::SHOP_RING, 1)->PriceValue *
                  static_cast<double>(next->RingIdList.size()) * next->RequiredCount;
         },
         [&, this](int32 level, Bonuses& bonuses) {
           bonuses.add(orbs.AbilityType, SUM,
                       tables_.GetRingCollectionAbilityData(orbs.Id, level)->AbilityValue);
         }});
  for (DimensionSwordType element :
       {DimensionSwordType::DIMENSION_SWORD_FIRE, DimensionSwordType::DIMENSION_SWORD_GLACIAL,
        DimensionSwordType::DIMENSION_SWORD_SHADOW, DimensionSwordType::DIMENSION_SWORD_HOLY})
    for (const DimensionSwordInfoData& sword : tables_.GetDimensionSwordInfoDatas(element))
      growth.push_back(
          {"swords", fmt::format("{} {}", nameOf(element), sword.Id), sword.OpenStageNo, sword.LevelUpItemId,
           sword.MaxLevel,
           [&](int32 level) { return 1. * sword.LevelUpBaseCost + level * sword.LevelUpCost; },
           values(sword.AbilityType, SUM, tables_.GetDimensionSwordAbilityData(sword.Id)->LevelValues,
                  sword.AbilityRatio)});
  for (const PetData& pet : tables_.GetPetDatas()) {
    std::size_t own = growth.size();
    const ShopData& shop = *tables_.GetShopData(ShopType::SHOP_PET, pet.Id);
    growth.push_back({"pets", std::to_string(pet.Id), pet.OpenStageNo, price(shop), 1,
                      [&](int32) { return 1. * shop.PriceValue; },
                      [&](int32, Bonuses& bonuses) { bonuses.add(pet.HoldingAbilityInfo); }});
    growth.push_back(
        {"pets' levels", std::to_string(pet.Id), pet.OpenStageNo, pet.CostGroceryId, pet.MaxLevel,
         [=, this, &pet](int32 level) { return growth[own].level ? levelUpCost(pet, level) : never; },
         [&](int32 level, Bonuses& bonuses) {
           bonuses.add(pet.HoldingAbilityInfo.Type, pet.HoldingAbilityInfo.FormulaType,
                       level * pet.HoldingLevelUpValue);
         }});
  }
  for (ShopType type : {ShopType::SHOP_COSTUME, ShopType::SHOP_COSTUME_SPECIAL})
    for (const ShopData& shop : tables_.GetShopDatas(type))
      growth.push_back({"costumes", std::to_string(shop.DataId), shop.ConditionValue, price(shop), 1,
                        [&](int32) { return 1. * shop.PriceValue; },
                        [&, this](int32, Bonuses& bonuses) {
                          for (const AbilityInfo& ability : tables_.GetCostumeData(shop.DataId)->AbilityList)
                            bonuses.add(ability);
                        }});
}

// Tattoos, fate and constellations: a step is the next class for all places of a page.
void Player::addOptions() {
  auto option = [this](const string& system, int32 opens, const ShopData& shop, double places, int32 pages,
                       std::function<void(int32 page, std::size_t itemClass, Bonuses&)> gives) {
    const RandomBoxData& box = tables_.GetRandomBoxData(shop.Reward.DataId);
    growth.push_back({system, "", opens, price(shop), pages * 6,
                      [&, places](int32 level) {
                        double chance = std::accumulate(box.GradeProbs.begin() + level % 6 * 4,
                                                        box.GradeProbs.end(), 0.) /
                                        box.TotalGradeProb;
                        return places * shop.PriceValue / chance;
                      },
                      [=](int32 level, Bonuses& bonuses) {
                        for (int32 page = 0; page * 6 < level; ++page)
                          gives(page, static_cast<std::size_t>(std::min(level - page * 6, 6) - 1), bonuses);
                      }});
  };
  auto middle = [](const auto& row, std::size_t itemClass) {
    return (row.GradeMinValueList[itemClass] + row.GradeMaxValueList[itemClass]) / 2.;
  };
  for (TattooType type : {TattooType::NORMAL, TattooType::ADVANCED}) {
    bool normal = type == TattooType::NORMAL;
    option(normal ? "tattoos" : "runes",
           rule(normal ? "CONTENTS_LIMIT_FOR_TATTOO" : "CONTENTS_LIMIT_FOR_AWAKENING_SHOW"),
           *tables_.GetShopData(ShopType::SHOP_TATTOO_DRAW, normal ? 1 : 11), 6, 5,
           [=, this](int32, std::size_t itemClass, Bonuses& bonuses) {
             for (const TattooData& row : tables_.GetTattooDatas(type))
               bonuses.add(row.AbilityType,
                           normal || row.AbilityType == PENETRATION || row.AbilityType == CRITICAL_PROB
                               ? SUM
                               : AMPLIFIER,
                           middle(row, itemClass));
           });
  }
  for (AssistOptType type : {AssistOptType::NORMAL, AssistOptType::ADVANCED}) {
    bool normal = type == AssistOptType::NORMAL;
    option(
        normal ? "fate" : "second fate",
        rule(normal ? "CONTENTS_LIMIT_FOR_FATE_MODIFICATION" : "ADVANCED_ASSIST_OPTION_UNLOCK_CONDITION_1"),
        *tables_.GetShopData(ShopType::SHOP_ASSIST_OPTION_DRAW, normal ? 1 : 2), 8, 1,
        [=, this](int32, std::size_t itemClass, Bonuses& bonuses) {
          TableRows<AssistOptionData> rows = tables_.GetAssistOptionDatas(type);
          for (const AssistOptionData& row : rows)
            bonuses.add(row.AbilityType, normal ? SUM : AMPLIFIER,
                        row.GradeValueList[itemClass] * 8 / static_cast<double>(rows.size()));
        });
  }
  for (BaguaType type : {BaguaType::NORMAL, BaguaType::ADVANCED}) {
    bool normal = type == BaguaType::NORMAL;
    option(normal ? "stars" : "second stars",
           rule(normal ? "CONTENTS_LIMIT_FOR_BAGUA" : "CONTENTS_LIMIT_FOR_BAGUA_2"),
           *tables_.GetShopData(ShopType::SHOP_BAGUA_DRAW, normal ? 1 : 5), 8, 4,
           [=, this](int32 page, std::size_t itemClass, Bonuses& bonuses) {
             for (const BaguaData& row : tables_.GetBaguaDatas(type, page))
               bonuses.add(row.AbilityType, row.FormulaType, middle(row, itemClass));
           });
  }
}

void Player::addLand() {
  castle_ = growth.size();
  for (int32 id = 1; id <= tables_.GetTerritoryBuildingCount(); ++id) {
    std::size_t own = growth.size(), castle = own - static_cast<std::size_t>(id - 1);
    growth.push_back({"land", tables_.GetTerritoryData(id, 1)->NameAlias, 1, Diamonds, 4,
                      [=, this](int32 level) {
                        const TerritoryData& next = *tables_.GetTerritoryData(id, level + 1);
                        int32 league = tables_.GetLeague(std::max(stage, 1))->DataId;
                        return league < static_cast<int32>(next.League) ||
                                       (id > 1 && growth[castle].level < next.RequiredCastleLevel)
                                   ? never
                                   : next.PriceValue;
                      },
                      [=, this](int32 level, Bonuses& bonuses) {
                        for (int32 each = 1; each <= level; ++each) {
                          const TerritoryData& built = *tables_.GetTerritoryData(id, each);
                          bonuses.add(built.AbilityType, built.FormulaType, built.AbilityValue);
                        }
                      }});
  }
  for (const TerritorySoldierData& soldier : tables_.GetTerritorySoldierDatas())
    growth.push_back({"soldiers", std::to_string(soldier.DataId), soldier.OpenStageNo, Gold,
                      soldier.MaxLevel + 1, [&](int32 level) {
                        return level ? soldierLevelUpCost(soldier, level - 1) : soldier.EmploymentPrice;
                      }});
}

// What victories bring for good: ranks, and the devils' abilities.
void Player::addFights() {
  for (int32 order = 1; order <= 3; ++order)
    growth.push_back(
        {"ranks", std::to_string(order), rule("CONTENTS_LIMIT_FOR_PROMOTION"), Nothing,
         static_cast<int32>(tables_.GetMilitaryRanks(order).size()),
         [=, this](int32 level) {
           Fighter champion{
               {tables_.GetBattleContentsData(tables_.GetMilitaryRank(order, level + 1)->BattleId)
                    .BattleParam}};
           return fight(hero(bonuses()), champion) < never ? 0 : never;
         },
         [=, this](int32 level, Bonuses& bonuses) {
           const MilitaryRankData& rank = *tables_.GetMilitaryRank(order, level);
           bonuses.add(rank.AbilityType, rank.FormulaType, rank.AbilityValue);
         }});
  for (int32 devil = 1; devil <= tables_.GetDevilBossCount(); ++devil) {
    TableRows<DevilAbilityData> tiers = tables_.GetDevilAbilityData(devil);
    growth.push_back({"devils", std::to_string(devil), tiers[0].OpenStageNo, Nothing, static_cast<int32>(tiers.size()),
                      [=, this](int32 level) { return perSecond(hero(bonuses()), {}) * 20 >= tiers[static_cast<std::size_t>(level)].Damage ? 0 : never; },
                      [=](int32 level, Bonuses& bonuses) {
                        for (const DevilAbilityData& tier : tiers)
                          if (level-- > 0) bonuses.add(tier.AbilityType, tier.FormulaType, tier.AilityValue);
                      }});
  }
}

Bonuses Player::bonuses() const {
  Bonuses bonuses;
  int32 soldiers = 0;
  for (const Growth& one : growth) {
    if (one.level > 0 && one.gives) one.gives(one.level, bonuses);
    if (one.system == "soldiers") soldiers += std::max(one.level - 1, 0);
  }
  for (const TerritorySoldierMasteryData& mastery : tables_.GetTerritorySoldierMasteryDatas())
    if (mastery.LevelSum <= soldiers) bonuses.add(mastery.AbilityInfo);
  for (int32 id = 1; id <= 4; ++id) {  // the buffs that adverts start
    const AdBuffData& buff = tables_.GetAdBuffData(id);
    int32 level = 1;
    for (const AchievementData& step : tables_.GetAchievementDatas(11500 + id))
      level += killed_ >= static_cast<double>(step.RepeatCount);
    double value = buff.BaseValue + std::min(level, buff.MaxLevel) * buff.LevelUpValue;
    if (id < 3)
      bonuses.add(buff.AbilityType, SUM, value);
    else
      bonuses.add(buff.AbilityType, AMPLIFIER, value);
  }
  return bonuses;
}

Fighter Player::hero(const Bonuses& bonuses) const {
  const CreatureData& creature = *tables_.GetCreature(1);
  Fighter hero{{creature.BattleParameter}};
  auto percent = [&](AbilityType type, double base) {
    double sum = bonuses.sum(type);
    return sum > 0 ? .01 * sum : base;
  };
  hero.Damage = (hero.Damage + bonuses.flatDamage + bonuses.sum(DAMAGE)) * bonuses.factor(DAMAGE);
  hero.Hp = (hero.Hp + bonuses.flatHp + bonuses.sum(AbilityType::HP)) * bonuses.factor(AbilityType::HP);
  hero.CriticalDamage =
      (hero.CriticalDamage + .01 * bonuses.sum(CRITICAL_DAMAGE)) * bonuses.factor(CRITICAL_DAMAGE);
  hero.SkillDamage = percent(SKILL_DAMAGE, hero.SkillDamage) * bonuses.factor(SKILL_DAMAGE);
  hero.CriticalProb = 100 * (bonuses.criticalChance + bonuses.sum(CRITICAL_PROB));
  hero.CriticalResist = 100 * bonuses.sum(CRITICAL_RESIST);
  hero.Defense = percent(DEFENSE, hero.Defense);
  hero.Penetration = percent(PENETRATION, hero.Penetration);
  hero.SkillDefense = percent(SKILL_DEFENSE, hero.SkillDefense);
  hero.SkillPenetration = percent(SKILL_PENETRATION, hero.SkillPenetration);
  hero.AttackSpeed *= 1 + .01 * bonuses.sum(ATTACK_SPEED);
  for (std::size_t step = 0; step < 20; ++step)
    hero.UpperCriticalDamageList[step] = 100 * bonuses.upperCriticals[step];

  vector<std::pair<int32, int32>> skills;
  for (const auto& [id, skill] : skills_) {
    const SkillTranscendenceData* reached =
        tables_.GetSkillTranscendenceData(SkillType::ACTIVE, id, skill.first);
    skills.emplace_back(id, skill.first > 1 ? reached->MaxEnhancementLevel : 0);
  }
  std::ranges::sort(skills, std::greater());
  std::size_t places = 1;
  for (int place = 2; place <= 5; ++place)
    places += stage >= rule(fmt::format("SKILL_SLOT_{}_OPEN_LEVEL_LIMIT", place));
  // The best ones that deal damage.
  vector<std::pair<int32, int32>> used;
  for (const auto& skill : skills)
    if (used.size() < places &&
        tables_.GetSkillData(SkillType::ACTIVE, CreatureType::KNIGHT, skill.first)->EffectList[0] ==
            SkillEffectType::DAMAGE)
      used.push_back(skill);
  hero.skills = skillsOf(used);
  return hero;
}

double Player::skillsOf(const vector<std::pair<int32, int32>>& skills) const {
  double total = 0;
  for (auto [id, level] : skills) {
    const SkillData* skill = tables_.GetSkillData(SkillType::ACTIVE, CreatureType::KNIGHT, id);
    if (!skill || skill->EffectList[0] != SkillEffectType::DAMAGE) continue;
    total += skillValue(*skill, 0, level) * std::max(skill->ExecCount, 1) * std::max(skill->SpawnCount, 1) /
             (skill->Cooltime + skill->Duration);
  }
  return total;
}

// He looks like a player of that stage, and has the stage's numbers.
Fighter Player::enemy(int32 stage) const {
  Fighter enemy{{tables_.GetBattleContentsData(stage).BattleParam}};
  vector<std::pair<int32, int32>> skills;
  const LeagueData& league = *tables_.GetLeague(stage);
  for (int32 id : tables_.GetDummyInfoByIndex(stage - 1)->SkillList)
    if (id > 0) {
      auto itemClass =
          static_cast<std::size_t>(tables_.GetSkillData(SkillType::ACTIVE, CreatureType::KNIGHT, id)->Grade) /
          4;
      skills.emplace_back(id, tables_
                                  .GetSkillTranscendenceData(SkillType::ACTIVE, id,
                                                             league.SkillTranscendenceLevelList[itemClass])
                                  ->MaxEnhancementLevel);
    }
  enemy.skills = skillsOf(skills);
  return enemy;
}

double Player::perSecond(const Fighter& attacker, const Fighter& target) const {
  auto chance = [&](double prob) { return std::clamp((prob - target.CriticalResist) / 10'000, 0., 1.); };
  auto through = [](double defense, double penetration) {
    return std::clamp(1 - std::max(defense - penetration, 0.), 1e-6, 1.);
  };
  double critical = chance(attacker.CriticalProb);
  double blow = attacker.Damage * (1 + critical * (attacker.CriticalDamage - 1)) *
                through(target.Defense, attacker.Penetration);
  for (std::size_t step = 0; step < 20; ++step)
    blow += critical * chance(attacker.UpperCriticalDamageList[step]) *
            tables_.GetUpperCriticalDamageMultiple(
                static_cast<AbilityType>(static_cast<int>(CRITICAL_DAMAGE_2) + static_cast<int>(step)));
  // The clip of a blow lasts .7 seconds at speed 1, and there is a pause behind it.
  double period = .23 + .7 / attacker.AttackSpeed;
  return blow / period + attacker.skills * (1 + attacker.SkillDamage) *
                             through(target.SkillDefense, attacker.SkillPenetration);
}

double Player::fight(const Fighter& hero, const Fighter& enemy) const {
  double time = 1 + enemy.Hp / perSecond(hero, enemy), life = 1 + hero.Hp / perSecond(enemy, hero);
  return time < std::min(life, 29.) ? time : never;
}

void Player::receive(ItemType type, int32 id, double value) {
  int money = type == ItemType::GOLD ? int{Gold} : type == ItemType::DIAMOND ? int{Diamonds} : id;
  purse_[money] += value;
  earned[money] += value;
}

// Monsters of the hunting ground, which pay this share of what they pay when he is there.
void Player::kill(double monsters, double share) {
  const BattleContentsData& row = tables_.GetBattleContentsData(std::max(stage, 1));
  const HuntingData& ground = *tables_.GetHuntingData(std::max(stage, 1));
  double factor = 0;
  for (std::size_t kind = 0; kind < ground.CreatureRewardList.size(); ++kind)
    factor += .01 * ground.CreatureProbList[kind] * double{ground.CreatureRewardList[kind]};
  Bonuses bonuses = this->bonuses();
  auto up = [&](AbilityType type) { return (1 + .01 * bonuses.sum(type)) * bonuses.factor(type); };
  receive(ItemType::GOLD, 0, monsters * share * factor * row.Gold * up(GOLD));
  exp_ += monsters * share * factor * static_cast<double>(row.Exp) * up(EXP);
  for (; level < 40'000 && exp_ >= tables_.GetLevelRequireEXP(level); ++level) {
    exp_ -= tables_.GetLevelRequireEXP(level);
    purse_[StatPoints] += rule("LEVEL_UP_STATUS_POINT");
  }
  for (const RandomRewardData& reward : tables_.GetRandomRewardDatas(row.RandomBoxId))
    receive(reward.RewardType, reward.Id,
            monsters * share * reward.Prob / 10'000 * (reward.ValueMin + reward.ValueMax) / 2);
  receive(ItemType::GROCERY, good("ITEM_WILD_ESSENCE"), monsters * rule("PET_ITEM_DROP_PROB") / 1000);
  killed_ += monsters;
}

// With "fight" the monsters are as strong as if an enemy took so many seconds.
void Player::hunt(double duration, const Fighter& hero, double fight) {
  const BattleContentsData& row = tables_.GetBattleContentsData(std::max(stage, 1));
  const HuntingData& ground = *tables_.GetHuntingData(std::max(stage, 1));
  if (fight == 0) fight = row.BattleParam.Hp / perSecond(hero, Fighter{{row.BattleParam}});
  double each = 0;
  for (std::size_t kind = 0; kind < ground.CreatureAbilityList.size(); ++kind)
    each += .01 * ground.CreatureProbList[kind] *
            std::max(.9, fight * double{ground.CreatureAbilityList[kind]} + .4);
  kill(duration / each, 1);
  seconds += duration;
  while (seconds >= days_ * hoursOfDay * 3600) newDay(hero);
}

// The fights that a day offers, its missions, and what came in while he was away.
void Player::newDay(const Fighter& hero) {
  if (++days_ == 1) return;
  kill(rule("MAX_OFFLINE_REWARD_TIME") * 3600. / rule("OFFLINE_REAWRD_PLAY_TIME_UNIT"),
       tables_.GetRuleServer("OFFLINE_REAWRD_BASE_REWARD_RATIO"));
  for (const AchievementData& mission : tables_.GetAchievementDatasByType(AchievementType::ACHIEVEMENT_DAILY))
    receive(mission.Reward.ItemType, mission.Reward.DataId, mission.Reward.Value);
  const AttendanceData& day =
      *tables_.GetAttendanceData(static_cast<int32>(days_) % tables_.GetAttendanceDataSize() + 1);
  receive(day.Reward.ItemType, day.Reward.DataId, day.Reward.Value);
  Fighter boss;
  double dps = perSecond(hero, boss);
  for (const DungeonData& dungeon : tables_.GetDungeonDatas()) {
    if (stage < dungeon.OpenStageNo) continue;
    int32 step = 0;  // each boss within a part of the twenty seconds
    while (dungeon.BattleStartId + step < dungeon.BattleEndId &&
           tables_.GetBattleContentsData(dungeon.BattleStartId + step).BattleParam.Hp * 4 < dps * 20)
      ++step;
    for (int32 index = 0; index < 2 && step > 0; ++index)
      if (const RewardData* reward = tables_.GetDungeonReward(dungeon.RegionId, step, index))
        receive(
            reward->ItemType, reward->DataId,
            reward->Value *
                double{tables_.GetContentQuotaData(ContentQuotaType::DUNGEON_FREE_ENTRANCE, dungeon.RegionId)
                           .ChargingValue});
  }
  auto three = [&](const auto* tier) {
    if (tier)
      for (const RewardData& reward : tier->RewardList) receive(reward.ItemType, reward.DataId, reward.Value * 3);
  };
  for (int32 raid = 1; raid <= 2; ++raid)
    if (stage >= rule(raid == 1 ? "CONTENTS_LIMIT_FOR_RAID" : "CONTENTS_LIMIT_FOR_RAID_2"))
      three(tables_.GetRaidChallengeReward(raid, dps * 45));
  for (int32 devil = 1; devil <= tables_.GetDevilBossCount(); ++devil)
    if (stage >= tables_.GetDevilAbilityData(devil)[0].OpenStageNo) three(tables_.GetDevilChallengeReward(devil, dps * 20));
  if (stage >= tables_.GetFirstWorldBossData()->OpenStageNo)
    if (const WorldBossChallengeRewardData* tier = tables_.GetWorldBossChallengeReward(dps * 120))
      receive(tier->RewardType, 0, tier->RewardValue * 3), receive(tier->RewardType2, tier->RewardDataId2, tier->RewardValue2 * 3);
  for (const Growth& one : growth)
    if (one.system == "land" && one.level) receive(ItemType::DIAMOND, 0, 24 * 60. * tables_.GetTerritoryData(1 + static_cast<int32>(&one - &growth[castle_]), one.level)->TaxRewardPerMinute);
  for (const DimensionPlunderData& dimension : tables_.GetDimensionPlunderDatas())
    if (stage >= dimension.OpenStageNo) receive(ItemType::GROCERY, good("ITEM_DIMENSION_STONE"), 3 * dimension.BaseReward);
}

// A new stage: its fight pays once more, and the guide has tasks up to it.
void Player::win(double duration) {
  ++stage;
  seconds += duration + 5;
  kill(1, 1);
  receive(
      ItemType::DIAMOND, 0,
      std::min(stage * rule("BOSS_KILL_DIAMOND_REWARD_VALUE"), rule("BOSS_KILL_MAX_DIAMOND_REWARD_VALUE")));
  if (stage % 20 == 0) purse_[MasteryPoints] += 1;
  const LeagueData* next = tables_.GetLeague(stage + 1);
  if (const LeagueData& league = *tables_.GetLeague(stage); next != &league)
    receive(ItemType::DIAMOND, 0, rule(fmt::format("FIRST_PLACE_REWARD_{}", league.DataId)));
  for (; task_ && task_->TargetCount <= stage; task_ = tables_.GetAchievementData(task_->Id + 1, 0))
    receive(task_->Reward.ItemType, task_->Reward.DataId, task_->Reward.Value);
}

// What he has goes to all that is open, in equal parts. Each system saves its own for its next step.
void Player::spend() {
  std::map<string, vector<Growth*>> systems;
  std::map<int, vector<string>> payers;
  for (Growth& one : growth)
    if (one.opens <= stage + 1 && one.next() < never) {
      vector<Growth*>& system = systems[one.system];
      if (system.empty()) payers[one.money].push_back(one.system);
      system.push_back(&one);
    }
  for (auto& [money, names] : payers) {
    double part = purse_[money] / static_cast<double>(names.size());
    purse_[money] = 0;
    for (const string& name : names) {
      double& budget = budgets_[name] += part;
      for (;;) {
        Growth* cheapest =
            *std::ranges::min_element(systems[name], {}, [](Growth* one) { return one->next(); });
        double cost = cheapest->next();
        if (cost > budget) break;
        budget -= cost;
        ++cheapest->level;
        if (cheapest->bought) cheapest->bought();
      }
      if (std::ranges::all_of(systems[name], [](Growth* one) { return one->level == one->steps; }))
        purse_[money] += std::exchange(budget, 0);
    }
  }
}

string number(double value) {
  constexpr const char* units[] = {"", "K", "M", "G", "T", "P", "E"};
  std::size_t unit = 0;
  for (; value >= 9999.5 && unit + 1 < std::size(units); value /= 1000) ++unit;
  return fmt::format("{:.{}f}{}", value, value < 100 && value != std::floor(value) ? 1 : 0, units[unit]);
}
string clock(double seconds) {
  return seconds < 36'000
             ? fmt::format("{}:{:02}", static_cast<int>(seconds / 3600), static_cast<int>(seconds / 60) % 60)
             : fmt::format("{:.0f} h", seconds / 3600);
}


void showGrowth(Player& player) {
  struct System {
    int32 level = 0, steps = 0;
    const Growth* next = nullptr;
  };
  std::map<string, System> systems;
  for (const Growth& one : player.growth) {
    System& system = systems[one.system];
    system.level += one.level;
    system.steps += one.steps;
    if (one.opens <= player.stage + 1 && (!system.next || one.next() < system.next->next())) system.next = &one;
  }
  Fighter hero = player.hero(player.bonuses());
  fmt::print("\nStage {}, {}: level {}, damage {}, hp {}\n", player.stage, clock(player.seconds), player.level, number(hero.Damage), number(hero.Hp));
  for (auto& [name, system] : systems) {
    if (!system.next) continue;
    Growth& next = const_cast<Growth&>(*system.next);
    double cost = next.next(), dps = player.perSecond(hero, Fighter()), hp = hero.Hp;
    if (cost < never) ++next.level;
    Fighter better = player.hero(player.bonuses());
    if (cost < never) --next.level;
    fmt::print("{:28} {:>7}/{:<7} {:>8}  {:<32} +{:.2f}% damage +{:.2f}% hp\n", name, number(system.level), number(system.steps), cost == never ? "-" : number(cost), next.name,
               (player.perSecond(better, Fighter()) / dps - 1) * 100, (better.Hp / hp - 1) * 100);
  }
}

// Where he is when the plan goes well, and the enemies that fit: he beats them in 12 seconds, and they him in 25.
int plan(Player& player, const vector<double>& hours) {
  vector<string> lists(3);
  for (std::size_t league = 0; league < hours.size(); ++league) {
    if (league > 0) {
      double from = hours[league - 1] * 3600, to = hours[league] * 3600;
      while (player.seconds < to) {
        player.spend();
        Fighter hero = player.hero(player.bonuses());
        double there = 50 * (static_cast<double>(league) - 1 + std::min(1., std::pow((player.seconds - from) / (to - from), .8)));
        if (player.stage + 1 < there) player.win(12);
        else player.hunt(std::clamp((to - from) / 500, 10., to - player.seconds + 1), hero, 12);
      }
      player.spend();
    }
    Bonuses bonuses = player.bonuses();
    Fighter hero = player.hero(bonuses), enemy = player.enemy(std::clamp(player.stage, 1, 899));
    lists[0] += fmt::format(" {:.2g}", player.perSecond(hero, enemy) * 12);
    Fighter blows = enemy;
    blows.skills = 0;
    lists[1] += fmt::format(" {:.2g}", enemy.Damage * hero.Hp / 25 / player.perSecond(blows, hero));
    lists[2] += fmt::format(" {:.2g}", 40 + bonuses.flatDamage + bonuses.sum(DAMAGE));
    fmt::print("{:2}  {:>6}  level {:6}  damage {:>7}  hp {:>7}  gold {:>7}  diamonds {:>7}\n", league + 1, clock(player.seconds), player.level, number(hero.Damage), number(hero.Hp), number(player.earned[Gold]), number(player.earned[Diamonds]));
  }
  fmt::print("let enemyHp     = [{}]\nlet enemyDamage = [{}]\nlet heroDamage = [{}]\n", lists[0].substr(1), lists[1].substr(1), lists[2].substr(1));
  showGrowth(player);
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  string asked = count > 1 ? arguments[1] : "";
  TableStore store(builtFolder("tables"));
  std::shared_ptr<const CommonData> tables = store.load();
  Player player(*tables);
  if (asked == "--plan") return plan(player, {0, 1.3, 3.5, 7, 13, 22, 34, 50, 70, 95, 125, 160, 200, 245, 295, 350, 410, 475, 550});
  int32 until = asked.empty() ? tables->MaxStageNo() : std::atoi(asked.c_str());
  fmt::print("{:>5} {:>7} {:>5} | {:>7} {:>7} {:>4} | {:>7} {:>7} | {:>6} {:>7} {:>7} {:>6} {:>6}\n", "stage",
             "time", "fight", "hp", "damage", "def", "gold", "exp", "level", "damage", "hp", "crit", "skill");
  while (player.stage < until) {
    player.spend();
    Fighter hero = player.hero(player.bonuses()), enemy = player.enemy(player.stage + 1);
    double fight = player.fight(hero, enemy);
    if (fight == never) {
      if (player.seconds > 3e7) return fmt::print("He never wins stage {}.\n", player.stage + 1), 1;
      player.hunt(std::max(10., player.seconds * .003), hero);
      continue;
    }
    player.win(fight);
    const BattleContentsData& row = tables->GetBattleContentsData(player.stage);
    if (player.stage < 50 || player.stage % 10 == 0)
      fmt::print("{:5} {:>7} {:4.0f}s | {:>7} {:>7} {:3.0f}% | {:>7} {:>7} | {:6} {:>7} {:>7} {:>6} {:>6}\n",
                 player.stage, clock(player.seconds), fight, number(enemy.Hp), number(enemy.Damage),
                 enemy.Defense * 100, number(row.Gold), number(static_cast<double>(row.Exp)), player.level,
                 number(hero.Damage), number(hero.Hp), number(hero.CriticalDamage), number(hero.SkillDamage));
  }
  if (!asked.empty()) showGrowth(player);
}
