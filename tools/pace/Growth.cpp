/*
 * Builds the list of everything the simulated player can raise, as Growth entries with a price
 * function, an effect on Bonuses and, for some, an action after the purchase. growthOf runs the
 * add methods in turn on one Systems object, and they append to the same vector. The closures read
 * the live player, so prices follow his stage, level, strength and other entries. Some of them
 * remember a position in the list and look it up in player.growth later, so the order must not
 * change after it is built. Draws also fill the player's pieces and skills, which the collections
 * and the hero's strength depend on.
 */
#include <fmt/format.h>

#include <memory>
#include <numeric>

#include "pace/Player.h"

using enum AbilityType;
using AbilityFormulaType::SUM, AbilityFormulaType::AMPLIFIER, AbilityFormulaType::AMPLIFIER_2;
using std::string, std::vector;

namespace {

constexpr CreatureType knight = CreatureType::KNIGHT;

// Steps through an enum by number, so the members from first on must have consecutive values. The
// result is not checked against the enum.
template <class Member>
Member after(Member first, int steps) {
  return static_cast<Member>(static_cast<int>(first) + steps);
}

// Lives only while the list is built, but the closures it makes live on in the entries. They must
// therefore hold the player, the tables or table rows, and not this object.
class Systems {
 public:
  explicit Systems(Player& player) : player_(&player), tables_(player.tables) {}

  // A position here is later the same position in player.growth; closures such as those of
  // training, pets and land rely on that.
  vector<Growth> all;

  void addHero();
  void addTraining();
  void addEquipment();
  void addItems();
  void addCopies();
  void addPetsAndCostumes();
  void addOptions();
  void addLand();
  void addVictories();

 private:
  using Cost = std::function<double(int32)>;
  using Gives = std::function<void(int32, Bonuses&)>;

  // opens is compared with the stage by Player::spend, money is the key of the purse that pays,
  // and steps is the highest level. Entries with the same system name share one budget there, so
  // the name decides how money is divided, not only how it is shown.
  void add(string system, const auto& name, int32 opens, int money, int32 steps, Cost cost, Gives gives = {},
           std::function<void()> bought = {}) {
    string text;
    // The branch is chosen at compile time, so nameOf is not compiled for ids and plain text,
    // which have no enum name.
    if constexpr (NamedEnum<std::decay_t<decltype(name)>>)
      text = nameOf(name);
    else
      text = fmt::format("{}", name);
    all.push_back(
        {std::move(system), text, opens, money, steps, std::move(cost), std::move(gives), std::move(bought)});
  }
  int32 rule(std::string_view key) const { return tables_.ruleInt(key); }
  int good(std::string_view alias) const { return tables_.GetGroceryData(alias)->Id; }
  // Gives the key of the purse that pays: Diamonds, or else the id of the good. Player::receive
  // files rewards under the same keys.
  static int priceOf(const ShopData& shop) {
    return shop.PriceType == ItemType::DIAMOND ? int{Diamonds} : shop.PriceDataId;
  }
  // The closure keeps a reference to the list and not a copy, so the list has to outlive the
  // entry. Pass one that belongs to the tables, not a temporary.
  static Gives values(AbilityType type, AbilityFormulaType formula, const vector<double>& values,
                      double ratio = 1) {
    return [=, &values](int32 level, Bonuses& bonuses) {
      bonuses.add(type, formula, ratio * levelValue(values, level));
    };
  }
  // What has a price and a value for each level.
  void addLevels(string system, int32 opens, int money, const auto& info, AbilityFormulaType formula,
                 const vector<double>& list, double ratio = 1) {
    // The price closure refers to the caller's row itself, so info must stay in place as long as
    // the entry does.
    add(
        std::move(system), info.AbilityType, opens, money, info.MaxLevel,
        [&](int32 level) { return levelUpCost(info, level); },
        values(info.AbilityType, formula, list, ratio));
  }
  // What copies are spent on: each is a try, and a failed one may cost a level.
  void addTries(string system, int32 opens, const ShopData& shop, const auto& info,
                const vector<double>& chances, bool falls, Gives gives) {
    vector<double> costs;
    // The average price of one step: the price of a copy divided by the chance in thousandths.
    // Where a failure takes a level, the cost of winning that level back is added, weighted by the
    // chance to fail. With copies at 10 and chances 500 and 250, the first step costs 10 * 1000 /
    // 500 = 20 and the second (10 + .75 * 20) * 1000 / 250 = 100, or 40 if nothing falls. The
    // first step has no level to lose.
    for (double chance : chances)
      costs.push_back((shop.PriceValue / std::max(shop.Reward.Value, 1.) +
                       (falls && !costs.empty() ? (1 - chance / 1000) * costs.back() : 0)) *
                      1000 / chance);
    // The list of chances needs an entry for each level below MaxLevel, because at() throws beyond
    // its end.
    add(
        std::move(system), info.AbilityType, opens, priceOf(shop), info.MaxLevel,
        [=](int32 level) { return costs.at(static_cast<std::size_t>(level)); }, std::move(gives));
  }
  // Grades that are full are no longer drawn.
  void addDraw(const SummonData& summon, int32 counter, int32 opens, std::function<void(int32 grade)> take,
               Gives gives, std::function<bool(int32 grade)> isFull);
  // A step is the next class for all places of a page.
  void addPages(string system, int32 opens, const ShopData& shop, int places, int32 pages,
                std::function<void(int32 page, std::size_t itemClass, Bonuses&)> gives);

  Player* player_;
  const CommonData& tables_;
};

void Systems::addHero() {
  // These local copies let the [=] closures below capture plain pointers. Using player_ or tables_
  // inside them would capture this, which is gone once growthOf returns.
  Player* player = player_;
  const CommonData* tables = &player->tables;
  auto gold = [this, tables](string system, AbilityType type, Cost cost, Gives gives) {
    add(std::move(system), type, 1, Gold, tables->GetLevelAbilityMaxLevel(knight, type), std::move(cost),
        std::move(gives));
  };
  auto value = [=](AbilityType type, int32 level) {
    return tables->GetLevelAbilityValue(knight, type, level);
  };
  auto price = [](AbilityType type) {
    return [=](int32 level) { return LevelTables::GetLevelAbilityCost(type, level); };
  };
  gold("gold: damage", DAMAGE, price(DAMAGE),
       [=](int32 level, Bonuses& to) { to.damage += value(DAMAGE, level); });
  gold("gold: hp", HP, price(HP), [=](int32 level, Bonuses& to) { to.hp += value(HP, level); });
  gold("gold: criticals", CRITICAL_PROB, price(CRITICAL_PROB),
       [=](int32 level, Bonuses& to) { to.criticalChance += value(CRITICAL_PROB, level); });
  // The twenty tiers form a chain in which each waits for the level of the one before it. They
  // share one system name and so one part of the gold.
  for (int step = 0; step < 20; ++step) {
    AbilityType type = after(CRITICAL_DAMAGE_2, step);
    // Taken before the new entry is added, so it points at the previous tier, or for the first
    // tier at "gold: criticals". Nothing may be added between that entry and this loop.
    std::size_t before = all.size() - 1;
    int32 needed = tables->GetLevelAbilityData(knight, type)->PreConditionLevel;
    gold(
        "gold: upper criticals", type,
        [=](int32 level) { return player->growth[before].level < needed ? never : price(type)(level); },
        [=](int32 level, Bonuses& to) {
          // The value is set and not added, since each tier has a slot of its own. Player::hero
          // reads the same twenty slots.
          to.upperCriticals.at(static_cast<std::size_t>(step)) = value(type, level);
        });
  }

  // Four stats for the points of each ten thousand levels.
  constexpr AbilityType raised[] = {DAMAGE, HP, CRITICAL_DAMAGE, SKILL_DAMAGE};
  // The remainder by four picks the ability and the quotient the band. Number 6 is CRITICAL_DAMAGE
  // in band 1: its price is never until the player is above level 10,000, and it gives AMPLIFIER.
  // Band 0 gives a plain SUM, and the later bands move on to the next amplifiers.
  for (int number = 0; number < 16; ++number) {
    StatType stat = after(StatType::STR, number);
    AbilityType type = raised[number % 4];
    int band = number / 4;
    // The name holds only the ability, so its four bands share one budget and the points are
    // divided among four systems, not sixteen.
    add(
        fmt::format("points: {}", nameOf(type)), stat, 0, StatPoints, tables->GetLevelStatData(stat).MaxLevel,
        [=](int32) { return player->level > band * 10'000 ? 1 : never; },
        [=](int32 level, Bonuses& to) {
          double value = tables->GetLevelStatValue(stat, level);
          to.add(type, band ? after(AMPLIFIER, band - 1) : SUM, value);
        });
  }
  // A node costs one point plus a thousandth for each group. The surcharge makes Player::spend,
  // which buys the cheapest step, prefer the lower groups: 1.001 comes before 1.002.
  for (int32 group = 1; group <= tables->GetMasteryCount(); ++group)
    for (const MasteryData& node : tables->GetMasteryDatas(group))
      add(
          "mastery", node.AbilityType, rule("CONTENTS_LIMIT_FOR_MASTERY"), MasteryPoints, node.MaxLevel,
          [=](int32) { return 1 + group * 1e-3; }, values(node.AbilityType, SUM, node.LevelValueList));
  for (const HeroPassiveData& talent : tables->GetHeroPassiveDatas(1))
    add(
        "talents", talent.AbilityType, rule("CONTENTS_LIMIT_FOR_HERO_PASSIVE"), Diamonds, talent.MaxLevel,
        [=, &talent](int32 level) {
          // Two limits count here: the level that opens the talent, and a cap that depends on the
          // player's level. Both are read anew for each price, so a talent that has met its cap
          // can go on after he levels up.
          bool open = player->level >= talent.OpenLevel &&
                      level < tables->GetCurrentMaxPassiveSkill(1, player->level);
          return open ? levelUpCost(talent, level) : never;
        },
        [=, &talent](int32 level, Bonuses& to) {
          to.add(talent.AbilityType, SUM, tables->GetHeroPassiveValue(talent, level));
        });
}

// Each line trains all the time; a group of three opens the next.
void Systems::addTraining() {
  Player* player = player_;
  const CommonData* tables = &player->tables;
  for (int32 id = 1; id <= tables->GetTrainingInfoDataCount(); ++id) {
    const TrainingInfoData& line = tables->GetTrainingInfoData(id);
    // When the current training began, or -1 before the first. The price and the purchase are
    // separate closures, and a shared pointer lets both work on the same number, also when the
    // entry is copied.
    auto since = std::make_shared<double>(-1);
    // The line at the same place in the previous group. This holds only while groups have three
    // lines and nothing else is added between them. For the first group it points elsewhere, and
    // the GroupNo tests keep it from being used.
    std::size_t before = all.size() - 3;
    add(
        "training", line.AbilityType, line.OpenStageNo, Nothing, line.MaxLevel,
        [=, &line](int32 level) {
          if (line.GroupNo > 1 && player->growth[before].next() < never) return never;
          // A price of never can also mean that the earlier line is still in training, so its
          // level must have reached the last step as well.
          if (line.GroupNo > 1 && player->growth[before].level < player->growth[before].steps) return never;
          // The clock starts when the price is first asked for after the line has opened, so
          // asking has an effect. With a start at 1000 and a duration of 600, the price is never
          // until second 1600 and then 0. Each purchase restarts the clock at the present time,
          // not at the moment the training was done.
          if (*since < 0) *since = player->seconds;
          int32 duration = tables->GetTrainingTimeData(line.TrainingTimeStartLevel + level).Duration;
          return player->seconds < *since + duration ? never : 0;
        },
        [=, &line](int32 level, Bonuses& to) {
          // Lines continue in a table of abilities shared by type: a line that starts at 11 reads
          // row 13 at its level 3.
          int32 step = line.AbilityStartLevel + level - 1;
          to.add(line.AbilityType, line.FormulaType, tables->GetTrainingAbilityData(line.AbilityType, step));
        },
        [=] { *since = player->seconds; });
  }
}

// Adds an entry whose level counts draws of ten. The purchase rolls a grade for each item and
// hands it to take, which changes the player. What the draws are worth is read from that state, so
// gives may ignore the level.
void Systems::addDraw(const SummonData& summon, int32 counter, int32 opens, std::function<void(int32)> take,
                      Gives gives, std::function<bool(int32)> isFull) {
  Player* player = player_;
  const CommonData* tables = &player->tables;
  // The position that the entry added below will get; the purchase uses it to read its own level.
  std::size_t own = all.size();
  // The more draws, the better the box.
  auto shop = [=, &summon](int32 draws) {
    // Counts the steps of the achievement that are reached, ten draws to a level. At level 35,
    // steps at 100, 300 and 1000 draws give 2, so the shop row two after the first is used.
    int32 reached = 0;
    for (const AchievementData& step : tables->GetAchievementDatas(counter))
      reached += draws * 10 >= step.RepeatCount;
    return tables->GetShopData(summon.ShopType, summon.ShopDataId1 + reached);
  };
  auto weightsAfter = [=](int32 draws) {
    // This is a copy, so clearing the full grades leaves the table as it is. If no weight is left,
    // the price becomes never.
    std::vector<int32> weights = tables->GetRandomBoxData(shop(draws)->Reward.DataId).GradeProbs;
    for (std::size_t grade = 0; grade < weights.size(); ++grade)
      if (isFull(static_cast<int32>(grade))) weights[grade] = 0;
    return weights;
  };
  // Draws have no last level of their own; they end only when isFull has ruled out each grade.
  add(
      "draws: " + string(nameOf(summon.DrawType)), "ten", opens, Diamonds, std::numeric_limits<int32>::max(),
      [=](int32 draws) {
        return std::ranges::max(weightsAfter(draws)) > 0 ? shop(draws)->PriceValue : never;
      },
      std::move(gives),
      [=] {
        // Player::spend raises the level before it calls this, so the count already includes the
        // ten being drawn.
        const int32 draws = player->growth[own].level;
        // The weights stay fixed for the whole ten. A grade can become full on the way and still
        // come up, so take has to cope with a copy it cannot use.
        const std::vector<int32> weights = weightsAfter(draws);
        const int32 total = std::reduce(weights.begin(), weights.end());
        for (int i = 0; total > 0 && i < shop(draws)->Reward.Value; ++i) {
          std::size_t grade = 0;
          // Walks through the weights until the number falls inside one. With weights 70, 25 and
          // 5, a roll of 80 leaves 10 after the first grade and stops at grade 1. A weight of 0 is
          // passed over. The walk needs range to leave out its upper end, or it would run past the
          // last grade.
          for (int32 left = player->random.range(0, total); left >= weights[grade]; ++grade)
            left -= weights[grade];
          take(static_cast<int32>(grade));
        }
      });
}

// A spare copy is a try to enhance the piece, or lets a skill transcend.
void Systems::addEquipment() {
  Player* player = player_;
  const CommonData* tables = &player->tables;
  // Achievement ids in the order in which the loop below meets the summon rows. Both types
  // together must have no more than seven rows, because place is not checked.
  constexpr int32 counters[] = {1301, 1302, 1303, 1304, 1321, 1322, 1323};
  // Runs on through both types. The same number picks the equipment type, so it may rise only
  // after the rows have been fetched.
  int place = 0;
  for (SummonType type : {SummonType::EQUIPMENT, SummonType::ACCESSORY})
    for (const SummonData& summon : tables->GetSummonData(type)) {
      TableRows<EquipmentData> rows =
          tables->GetEquipmentData(after(EquipmentType::MAIN_WEAPON, place), knight);
      addDraw(
          summon, counters[place++], type == SummonType::ACCESSORY ? rule("CONTENTS_LIMIT_FOR_ACCESSORY") : 0,
          [=](int32 grade) {
            // The first copy only adds the piece at enhancement 0. Each later one is a single try,
            // with the chance in thousandths; a failed try costs nothing but the copy, and at 100
            // further copies are dropped.
            auto [piece, isNew] = player->pieces.try_emplace(rows.row(grade)->Id, 0);
            if (isNew || piece->second == 100) return;
            int32 chance = tables->GetEquipmentEnhancementProbData(piece->second + 1).Prob;
            piece->second += player->random.range(0, 1000) < chance;
          },
          [=](int32, Bonuses& to) {
            // Only one piece of a place can be worn, so the best Equip value counts once, while
            // the Holding values of all owned pieces add up.
            double best = 0;
            for (const EquipmentData& row : rows) {
              auto piece = player->pieces.find(row.Id);
              if (piece == player->pieces.end()) continue;
              EquipmentValues values = tables->GetEquipmentValues(row, piece->second);
              best = std::max(best, values.Equip);
              to.add(row.HoldingAbilityType, row.HoldingFormulaType, values.Holding);
            }
            to.add(rows[0].AbilityType, rows[0].FormulaType, best);
          },
          [](int32) { return false; });
    }
  // Grades in this box stand for skills, with ids one higher. It gives no bonuses directly:
  // Player::hero works out the damage from player.skills.
  addDraw(
      tables->GetSummonData(SummonType::SKILL)[0], 1311, 0,
      [=](int32 grade) {
        auto [found, isNew] = player->skills.try_emplace(grade + 1, 1, 0);
        auto& [transcendence, copies] = found->second;
        if (isNew) return;
        const auto* next = tables->GetSkillTranscendenceData(SkillType::ACTIVE, grade + 1, transcendence + 1);
        // A missing row means the last transcendence, and it must be tested before the count is
        // read. If 5 copies are required, the fifth spare one raises the skill and the count
        // starts again at 0.
        if (!next || ++copies < next->RequiredSkillCount) return;
        ++transcendence;
        copies = 0;
      },
      {},
      [=](int32 grade) {
        // Only an owned skill without a next step is full; one that is not owned yet keeps its
        // weight.
        auto skill = player->skills.find(grade + 1);
        return skill != player->skills.end() &&
               !tables->GetSkillTranscendenceData(SkillType::ACTIVE, grade + 1, skill->second.first + 1);
      });
  for (CollectionType type : {CollectionType::EQUIPMENT, CollectionType::ACCESSORY})
    for (const EquipmentCollectionData& row : tables->GetEquipmentCollections(type))
      add(
          "collections", row.AbilityType, 0, row.LevelUpItemId, 100,
          [=, &row](int32 level) {
            // One piece that is missing or below the required enhancement holds back the whole
            // collection. Since pieces change with the draws, this is checked for each price.
            for (int32 id : row.EquipmentIdList)
              if (auto piece = player->pieces.find(id);
                  piece == player->pieces.end() || piece->second < row.EnhancementStep)
                return never;
            return levelUpCost(row, level);
          },
          [=, &row](int32 level, Bonuses& to) {
            // The price lets a level through only with the complete set, so the value is taken for
            // the full number of pieces.
            int32 pieces = static_cast<int32>(row.EquipmentIdList.size());
            to.add(row.AbilityType, SUM, tables->GetEquipmentCollectionValue(row, pieces, level));
          });
}

void Systems::addItems() {
  Player* player = player_;
  const CommonData* tables = &player->tables;
  // Entries with the same name compete for one budget, where the cheapest next level wins. Thus
  // all normal medals together get one part of the diamonds.
  for (const MedalInfoData& medal : tables->GetMedalInfoDatas(MedalType::NORMAL))
    addLevels("medals", rule("CONTENTS_LIMIT_FOR_MEDAL"), Diamonds, medal, medal.FormulaType,
              tables->GetMedalAbilityData(medal.AbilityType).LevelValues);
  for (const MedalInfoData& medal : tables->GetMedalInfoDatas(MedalType::ADVANCED))
    addLevels("divine beasts", rule("CONTENTS_LIMIT_FOR_AWAKENING_SHOW"), good("ITEM_SOUL_STONE"), medal,
              medal.FormulaType, tables->GetMedalAdvancedAbilityData(medal.AbilityType).LevelValues);
  for (const ElixirInfoData& elixir : tables->GetElixirInfoDatas(ElixirType::NORMAL))
    addLevels("elixirs", rule("CONTENTS_LIMIT_FOR_ELIXIR"), Diamonds, elixir, elixir.FormulaType,
              tables->GetElixirAbilityData(elixir.AbilityType).LevelValues);
  for (const ElixirInfoData& elixir : tables->GetElixirInfoDatas(ElixirType::ADVANCED))
    addLevels("magma elixirs", rule("CONTENTS_LIMIT_FOR_ELIXIR_2"), good("ITEM_FLAME_ORB"), elixir,
              elixir.FormulaType, tables->GetElixirAdvancedAbilityData(elixir.AbilityType).LevelValues);
  for (int element = 0; element < 4; ++element)
    for (const DimensionSwordInfoData& sword :
         tables->GetDimensionSwordInfoDatas(after(DimensionSwordType::DIMENSION_SWORD_FIRE, element)))
      addLevels("dimension swords", sword.OpenStageNo, sword.LevelUpItemId, sword, SUM,
                tables->GetDimensionSwordAbilityData(sword.Id)->LevelValues, sword.AbilityRatio);
}

void Systems::addCopies() {
  Player* player = player_;
  const CommonData* tables = &player->tables;
  const ShopData& artifacts = *tables->GetShopData(ShopType::SHOP_ARTIFACT_DRAW, 1);
  const ShopData& pills = *tables->GetShopData(ShopType::SHOP_LIANDAN_DRAW, 1);
  for (const ArtifactInfoData& info : tables->GetArtifactInfoDatas())
    addTries("artifacts", rule("CONTENTS_LIMIT_FOR_ARTIFACT"), artifacts, info,
             tables->GetArtifactAbilityData(ARTIFACT_ENHANCEMENT_PROB).LevelValues, false,
             values(info.AbilityType, SUM, tables->GetArtifactAbilityData(info.AbilityType).LevelValues));
  for (const LiandanInfoData& info : tables->GetLiandanInfoDatas()) {
    // Player::hero takes penetration only from Bonuses::sum. An amplifier on it would have no
    // effect, so these two abilities must be added as SUM.
    bool added = info.AbilityType == PENETRATION || info.AbilityType == SKILL_PENETRATION;
    addTries("pills", rule("CONTENTS_LIMIT_FOR_DIMENSION_PLUNDER"), pills, info,
             tables->GetLiandanAbilityData(LIANDAN_ENHANCEMENT_PROB).LevelValues, false,
             values(info.AbilityType, added ? SUM : AMPLIFIER_2,
                    tables->GetLiandanAbilityData(info.AbilityType).LevelValues));
  }
  for (int element = 0; element < 4; ++element) {
    EmblemType type = after(EmblemType::EMBLEM_FIRE, element);
    // A failed try can cost a level, so the price includes winning it back. Without gives,
    // Player::bonuses passes over these entries, but they still take their part of the money.
    for (const EmblemInfoData& emblem : tables->GetEmblemInfoDatas(EmblemClassType::NORMAL, type))
      addTries("emblems", emblem.OpenStageNo, *tables->GetShopData(ShopType::SHOP_EMBLEM, emblem.ShopId),
               emblem, tables->GetEmblemAbilityData(EMBLEM_ENHANCEMENT_PROB)->LevelValues, true,
               {});  // for single modes
    // Unlike the emblems above, these do give bonuses, with each value scaled by AbilityRatio.
    for (const EmblemInfoData& emblem : tables->GetEmblemInfoDatas(EmblemClassType::ADVANCED, type))
      addTries(
          "crests", emblem.OpenStageNo, *tables->GetShopData(ShopType::SHOP_EMBLEM, emblem.ShopId), emblem,
          tables->GetEmblemAdvancedAbilityData(EMBLEM_ENHANCEMENT_PROB)->LevelValues, true,
          values(emblem.AbilityType, AMPLIFIER_2,
                 tables->GetEmblemAdvancedAbilityData(emblem.AbilityType)->LevelValues, emblem.AbilityRatio));
  }
  int32 price = tables->GetShopData(ShopType::SHOP_RING, 1)->PriceValue;
  for (const RingCollectionData& orbs : tables->GetRingCollections())
    add(
        "orbs", orbs.AbilityType, rule("CONTENTS_LIMIT_FOR_RING"), Diamonds, orbs.MaxLevel,
        [=, &orbs](int32 level) {
          // The row of the next level lists the rings it takes. Four rings, three of each, at a
          // price of 50 cost 600.
          const RingCollectionAbilityData& next = *tables->GetRingCollectionAbilityData(orbs.Id, level + 1);
          return static_cast<double>(next.RingIdList.size()) * next.RequiredCount * price;
        },
        [=, &orbs](int32 level, Bonuses& to) {
          to.add(orbs.AbilityType, SUM, tables->GetRingCollectionAbilityData(orbs.Id, level)->AbilityValue);
        });
}

void Systems::addPetsAndCostumes() {
  Player* player = player_;
  const CommonData* tables = &player->tables;
  for (const PetData& pet : tables->GetPetDatas()) {
    const ShopData& shop = *tables->GetShopData(ShopType::SHOP_PET, pet.Id);
    const AbilityInfo& ability = pet.HoldingAbilityInfo;
    // Position of the pet itself, added next. Its levels have the price never until that entry has
    // been bought.
    std::size_t own = all.size();
    // The loop's references name table rows, so these closures can go on using them after the loop
    // has ended.
    add(
        "pets", pet.Id, pet.OpenStageNo, priceOf(shop), 1, [&](int32) { return shop.PriceValue; },
        [&](int32, Bonuses& to) { to.add(ability.Type, ability.FormulaType, ability.Value); });
    add(
        "levels of pets", pet.Id, pet.OpenStageNo, pet.CostGroceryId, pet.MaxLevel,
        [=, &pet](int32 level) { return player->growth[own].level ? levelUpCost(pet, level) : never; },
        [&](int32 level, Bonuses& to) {
          to.add(ability.Type, ability.FormulaType, level * pet.HoldingLevelUpValue);
        });
  }
  for (ShopType type : {ShopType::SHOP_COSTUME, ShopType::SHOP_COSTUME_SPECIAL})
    for (const ShopData& shop : tables->GetShopDatas(type))
      add(
          "costumes", shop.DataId, shop.ConditionValue, priceOf(shop), 1,
          [&](int32) { return shop.PriceValue; },
          [=, &shop](int32, Bonuses& to) {
            for (const AbilityInfo& each : tables->GetCostumeData(shop.DataId)->AbilityList)
              to.add(each.Type, each.FormulaType, each.Value);
          });
}

void Systems::addPages(string system, int32 opens, const ShopData& shop, int places, int32 pages,
                       std::function<void(int32, std::size_t, Bonuses&)> gives) {
  Player* player = player_;
  const CommonData* tables = &player->tables;
  const RandomBoxData& box = tables->GetRandomBoxData(shop.Reward.DataId);
  // Each page takes six steps, one for each class. Level 8 works on page 1, since 8 / 6 is 1, and
  // towards class 2, the remainder.
  add(
      std::move(system), "class", opens, priceOf(shop), pages * 6,
      [=, &shop, &box](int32 level) {
        // Adds the weights of the wanted class and of the better ones, with four grades to a
        // class. For class 2 the sum starts at entry 8.
        int32 luck = std::accumulate(box.GradeProbs.begin() + level % 6 * 4, box.GradeProbs.end(), 0);
        // The average price until each place has such a class. Six places at a price of 100, with
        // 50 hits in 1000, cost 12,000. The leading 1. keeps the product from being worked out in
        // integers.
        return 1. * places * shop.PriceValue * box.TotalGradeProb / luck;
      },
      [=](int32 level, Bonuses& to) {
        // Finished pages count with their last class and the current one with the class reached.
        // Level 8 gives page 0 class 5 and page 1 class 1.
        for (int32 page = 0; page * 6 < level; ++page)
          gives(page, static_cast<std::size_t>(std::min(level - page * 6, 6) - 1), to);
      });
}

void Systems::addOptions() {
  Player* player = player_;
  const CommonData* tables = &player->tables;
  // Rolled values lie anywhere in a range, so the middle stands for the average roll.
  auto middle = [](const auto& row, std::size_t itemClass) {
    return (row.GradeMinValueList[itemClass] + row.GradeMaxValueList[itemClass]) / 2.;
  };
  // The page is ignored, so every page adds the same rows again; only the stars below have rows of
  // their own for each page.
  auto tattoos = [=](TattooType type) {
    return [=](int32, std::size_t itemClass, Bonuses& to) {
      for (const TattooData& row : tables->GetTattooDatas(type)) {
        // Player::hero reads penetration and the chance of criticals only as sums, so for these an
        // amplifier would be lost.
        bool added =
            type == TattooType::NORMAL || row.AbilityType == PENETRATION || row.AbilityType == CRITICAL_PROB;
        to.add(row.AbilityType, added ? SUM : AMPLIFIER, middle(row, itemClass));
      }
    };
  };
  auto fate = [=](AssistOptType type) {
    return [=](int32, std::size_t itemClass, Bonuses& to) {
      for (const AssistOptionData& row : tables->GetAssistOptionDatas(type))  // eight places for six options
        to.add(row.AbilityType, type == AssistOptType::NORMAL ? SUM : AMPLIFIER,
               row.GradeValueList[itemClass] * 8 / 6);
    };
  };
  auto stars = [=](BaguaType type) {
    return [=](int32 page, std::size_t itemClass, Bonuses& to) {
      for (const BaguaData& row : tables->GetBaguaDatas(type, page))
        to.add(row.AbilityType, row.FormulaType, middle(row, itemClass));
    };
  };
  // The return type has to be written out. Plain auto would return a copy, and the closures of
  // addPages would refer to a row that no longer exists.
  auto shop = [=](ShopType type, int32 id) -> const ShopData& { return *tables->GetShopData(type, id); };
  addPages("tattoos", rule("CONTENTS_LIMIT_FOR_TATTOO"), shop(ShopType::SHOP_TATTOO_DRAW, 1), 6, 5,
           tattoos(TattooType::NORMAL));
  addPages("runes", rule("CONTENTS_LIMIT_FOR_AWAKENING_SHOW"), shop(ShopType::SHOP_TATTOO_DRAW, 11), 6, 5,
           tattoos(TattooType::ADVANCED));
  addPages("fate", rule("CONTENTS_LIMIT_FOR_FATE_MODIFICATION"), shop(ShopType::SHOP_ASSIST_OPTION_DRAW, 1),
           8, 1, fate(AssistOptType::NORMAL));
  addPages("second fate", rule("ADVANCED_ASSIST_OPTION_UNLOCK_CONDITION_1"),
           shop(ShopType::SHOP_ASSIST_OPTION_DRAW, 2), 8, 1, fate(AssistOptType::ADVANCED));
  addPages("stars", rule("CONTENTS_LIMIT_FOR_BAGUA"), shop(ShopType::SHOP_BAGUA_DRAW, 1), 8, 4,
           stars(BaguaType::NORMAL));
  addPages("second stars", rule("CONTENTS_LIMIT_FOR_BAGUA_2"), shop(ShopType::SHOP_BAGUA_DRAW, 5), 8, 4,
           stars(BaguaType::ADVANCED));
}

void Systems::addLand() {
  Player* player = player_;
  const CommonData* tables = &player->tables;
  // The castle is building 1 and the first entry added below, so its position is known before it
  // exists.
  std::size_t castle = all.size();
  // Player::newDay finds a building's id by counting the "land" entries, so they must stay in the
  // order of their ids.
  for (int32 id = 1; id <= tables->GetTerritoryBuildingCount(); ++id)
    add(
        "land", id, 1, Diamonds, 4,
        [=](int32 level) {
          const TerritoryData& next = *tables->GetTerritoryData(id, level + 1);
          int32 league = tables->GetLeague(player->stage)->DataId;
          // The league must be reached and the castle high enough; the castle itself is freed from
          // the second condition, as it cannot wait for itself.
          bool open = league >= static_cast<int32>(next.League) &&
                      (id == 1 || player->growth[castle].level >= next.RequiredCastleLevel);
          return open ? next.PriceValue : never;
        },
        [=](int32 level, Bonuses& to) {
          // Each level has its own row and all of them count: level 3 adds rows 3, 2 and 1.
          for (; level > 0; --level) {
            const TerritoryData& built = *tables->GetTerritoryData(id, level);
            to.add(built.AbilityType, built.FormulaType, built.AbilityValue);
          }
        });
  // The first step hires the soldier, hence one more step than MaxLevel and the level - 1 in the
  // price. There is no gives; Player::bonuses adds up the soldiers' levels instead.
  for (const TerritorySoldierData& soldier : tables->GetTerritorySoldierDatas())
    add("soldiers", soldier.DataId, soldier.OpenStageNo, Gold, soldier.MaxLevel + 1, [&](int32 level) {
      return level ? soldierLevelUpCost(soldier, level - 1) : soldier.EmploymentPrice;
    });
}

// Ranks and the devils' abilities cost a victory.
void Systems::addVictories() {
  Player* player = player_;
  const CommonData* tables = &player->tables;
  for (int32 order = 1; order <= 3; ++order)
    add(
        "ranks", order, rule("CONTENTS_LIMIT_FOR_PROMOTION"), Nothing,
        static_cast<int32>(tables->GetMilitaryRanks(order).size()),
        [=](int32 level) {
          int32 battle = tables->GetMilitaryRank(order, level + 1)->BattleId;
          // Only the outcome matters, not the time: a victory makes the rank free, a defeat puts
          // it out of reach for now.
          return player->fight({{tables->GetBattleContentsData(battle).BattleParam}}) < never ? 0 : never;
        },
        [=](int32 level, Bonuses& to) {
          // The row of the rank reached replaces the lower ones, unlike the devils below, whose
          // tiers add up.
          const MilitaryRankData& rank = *tables->GetMilitaryRank(order, level);
          to.add(rank.AbilityType, rank.FormulaType, rank.AbilityValue);
        });
  for (int32 devil = 1; devil <= tables->GetDevilBossCount(); ++devil) {
    TableRows<DevilAbilityData> tiers = tables->GetDevilAbilityData(devil);
    add(
        "devils", devil, tiers[0].OpenStageNo, Nothing, static_cast<int32>(tiers.size()),
        [=](int32 level) {
          // Twenty seconds of damage must exceed what the tier asks. Tiers count from 0, so the
          // present level is the index of the next one.
          return player->perSecond(player->hero(), {}) * 20 > tiers.row(level)->Damage ? 0 : never;
        },
        [=](int32 level, Bonuses& to) {
          for (; level > 0; --level)
            to.add(tiers.row(level - 1)->AbilityType, tiers.row(level - 1)->FormulaType,
                   tiers.row(level - 1)->AilityValue);
        });
  }
}

}  // namespace

// The entries keep a pointer to player, so he must stay at the same address for as long as they
// are used.
vector<Growth> growthOf(Player& player) {
  Systems systems(player);
  systems.addHero();
  systems.addTraining();
  systems.addEquipment();
  systems.addItems();
  systems.addCopies();
  systems.addPetsAndCostumes();
  systems.addOptions();
  systems.addLand();
  systems.addVictories();
  // A member is not moved out by itself on return, so without std::move the whole list would be
  // copied.
  return std::move(systems.all);
}
