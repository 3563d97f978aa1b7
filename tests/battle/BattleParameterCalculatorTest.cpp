#include "battle/BattleParameterCalculator.h"
#include "player/growth/Shares.h"
#include "records/StateRules.h"
#include "support/PlayerFixture.h"

namespace {

constexpr uint8 damage = 1;  // the number of AbilityType::DAMAGE in records
constexpr uint8 normal = 1, advanced = 2;

template <class Record>
void have(const Record& record) {
  ASSERT_TRUE(store().Add(std::make_shared<Record>(record))) << Record::recordName;
}

class BattleParameterCalculatorTest : public PlayerFixture {
 protected:
  void begin() {
    std::string stats;  // in the table, each stat point adds 1
    for (const char* stat : {"STR", "HP", "DEX", "INT"})
      for (const char* band : {"", "2", "3", "4"})
        stats += std::string("stat_type=") + stat + band + "; max_level=99; level_up_value_1=1\n";
    stats.pop_back();
    PlayerFixture::begin({
        {CREATURE,
         "id=1; available=y; type=KNIGHT; attack_range=MELEE; hp=1000; damage=100; critical_prob=5; "
         "critical_damage=2; critical_resist=7; defense=0.5; penetration=0.25; skill_damage=3; "
         "attack_speed=1; move_speed=4"},
        {LEVEL_STAT, stats},
        {LEVEL_ABILITY,
         "creature_type=KNIGHT; available=y; ability_type=DAMAGE; max_level=9; level_up_value_1=2\n"
         "creature_type=KNIGHT; available=y; ability_type=CRITICAL_PROB; max_level=9; level_up_value_1=0.5\n"
         "creature_type=KNIGHT; available=y; ability_type=CRITICAL_DAMAGE_5; max_level=9; "
         "level_up_value_1=3"},
        {TRAINING_ABILITY, "damage=7; hp=70\ndamage=8; hp=80"},
        {TRAINING_INFO,
         "data_id=1; available=y; attack_range=MELEE; formula_type=SUM; ability_type=DAMAGE; "
         "ability_start_level=1\n"
         "data_id=2; available=y; attack_range=MELEE; formula_type=MULTIPLY; ability_type=HP; "
         "ability_start_level=1\n"
         "data_id=3; available=y; attack_range=RANGE; formula_type=SUM; ability_type=DAMAGE; "
         "ability_start_level=1"},
        {MASTERY, "group_id=1; data_id=4; available=y; ability_type=SKILL_DAMAGE; level_1=10; level_2=20"},
        {EQUIPMENT,
         "data_id=1; available=y; equipment_type=MAIN_WEAPON; creature_type=KNIGHT; formula_type=SUM; "
         "ability_type=DAMAGE; holding_ability_type=HP; equip_value=10; holding_value=5; upgrade_id=9\n"
         "data_id=2; available=y; equipment_type=RING; creature_type=KNIGHT; formula_type=AMPLIFIER; "
         "ability_type=DAMAGE; holding_ability_type=HP; equip_value=50; holding_value=10"},
        {EQUIPMENT_UPGRADE_ABILITY, "data_id=9; e_1=11; e_2=12; e_3=13; e_4=14"},
        {EQUIPMENT_COLLECTION,
         "data_id=3; available=y; type=EQUIPMENT; piece_1=1; piece_2=7; enhancement_step=100; "
         "ability_type=DAMAGE; value_1=4; value_2=9"},
        {EQUIPMENT_COLLECTION_UPGRADE_ABILITY, "type=EQUIPMENT; data_id=3; level_1=30; level_2=40"},
        {MEDAL_ABILITY, "damage=3; move_speed=9; attack_speed=10\ndamage=6; attack_speed=20"},
        {MEDAL_ADVANCED_ABILITY, "damage=50; defense=10"},
        {ELIXIR_ADVANCED_ABILITY, "damage=20; defense=30"},
        {ELIXIR_INFO,
         "elixir_type=ADVANCED; creature_type=KNIGHT; ability_type=DAMAGE; formula_type=AMPLIFIER_3\n"
         "elixir_type=ADVANCED; creature_type=KNIGHT; ability_type=DEFENSE; formula_type=SUM"},
        {TATTOO,
         "type=NORMAL; data_id=1; ability=DAMAGE\ntype=NORMAL; data_id=2; ability=DAMAGE\n"
         "type=NORMAL; data_id=3; ability=DAMAGE\ntype=ADVANCED; data_id=1; ability=PENETRATION"},
        {BAGUA, "type=NORMAL; page=0; data_id=1; ability=SKILL_DEFENSE"},
        {LIANDAN_ABILITY, "damage=20; skill_penetration=15"},
        {PET,
         "data_id=1; available=y; move_speed=5; holding_ability_type=DAMAGE; holding_formula_type=SUM; "
         "holding_ability_value=10; holding_ability_levelup_value=1\n"
         "data_id=2; available=y; move_speed=3"},
        {DIMENSION_SWORD_INFO, "type=DIMENSION_SWORD_FIRE; data_id=2; ability_type=HP; ability_ratio=0.5"},
        {DIMENSION_SWORD_ABILITY, "ability_2=8"},
        {MILITARY_RANK,
         "group_id=1; data_id=20; available=y; achievement_id=520; formula_type=SUM; ability_type=DAMAGE; "
         "ability_value=6\n"
         "group_id=1; data_id=25; available=y; achievement_id=525; formula_type=AMPLIFIER; ability_type=HP; "
         "ability_value=10"},
        {DEVIL_ABILITY,
         "data_id=1; available=y; damage=10; formula_type=AMPLIFIER; ability_type=DAMAGE; ability_value=10\n"
         "data_id=1; available=y; damage=20; formula_type=AMPLIFIER_2; ability_type=DAMAGE; "
         "ability_value=50\n"
         "data_id=1; available=y; damage=30; formula_type=AMPLIFIER_3; ability_type=DAMAGE; "
         "ability_value=100\n"
         "data_id=1; available=y; damage=40; formula_type=AMPLIFIER_3; ability_type=DAMAGE; "
         "ability_value=900"},
        {COSTUME_FRAME, "data_id=5; available=y; formula_type=SUM; ability_type=DAMAGE; ability_value=10"},
        {CHARACTER_TITLE,
         "title_type=GROWTH; available=y; achievement_id=700; formula_type=SUM; "
         "ability_type=CRITICAL_RESIST; "
         "level_1=4"},
        {JEWEL_ABILITY,
         "type=EMERALD; id=2; formula_type=SUM; ability_type=DEFENSE\n"
         "type=EMERALD; id=3; formula_type=AMPLIFIER_2; ability_type=HP"},
        {TERRITORY,
         "building_id=1; level=1; available=y; formula_type=SUM; ability_type=DAMAGE; ability_value=1\n"
         "building_id=1; level=4; available=y; formula_type=SUM; ability_type=DAMAGE; ability_value=10\n"
         "building_id=1; level=5; available=y; formula_type=SUM; ability_type=DAMAGE; ability_value=100\n"
         "building_id=2; level=1; available=y; formula_type=SUM; ability_type=EQUIPMENT_ABILITY_UP; "
         "ability_value=50"},
        {TERRITORY_SOLDIER, "data_id=1; available=y; creature_id=8001"},
        {TERRITORY_SOLDIER_MASTERY,
         "level_sum=10; available=y; formula_type=SUM; ability_type=DAMAGE; ability_value=3\n"
         "level_sum=20; available=y; formula_type=AMPLIFIER; ability_type=DAMAGE; ability_value=100"},
        {HERO_PASSIVE,
         "creature_id=1; passive_id=1; type=KNIGHT; ability_type=PENETRATION; ability_value=2; "
         "open_level=30"},
        {HERO_PASSIVE_ABILITY, "ability_type=PENETRATION; v_1=5"},
    });
  }

  // Starts again with a hero of level 30 who has nothing else.
  void startAnew() {
    store().Reset(true);
    account().UserNo = 1;
    have(HeroProperty{.UserNo = 1, .Type = 1, .DataId = 1, .Level = 30, .EquipState = 1});
    have(HeroStatusProperty{.UserNo = 1, .DataId = 1});
  }
  static BattleParameter stats() {
    return BattleParameterCalculator::Calculate(*store().GetHero(CreatureType::KNIGHT, 1), store());
  }
};

TEST_F(BattleParameterCalculatorTest, countsWhatThePlayerHasGrown) {
  begin();
  auto wear = [](int32 id, EquipmentType type, int32 step, uint8 worn) {
    have(EquipmentProperty{1, type, CreatureType::KNIGHT, id, step, 1, worn});
  };
  auto jewels = [](int32 id, double value) {
    have(JewelProperty{1, 77, JewelType::EMERALD, 1, id, value});
    have(JewelDeckProperty{1, JewelType::EMERALD, 0, {0, 77, 0}});
  };
  const struct {
    const char* growth;
    std::function<void()> grow;
    double BattleParameter::*stat;
    double expected;
  } cases[] = {
      {"nothing: the creature's hit points", [] {}, &BattleParameter::Hp, 1000},
      {"nothing: the creature's defence", [] {}, &BattleParameter::Defense, 0.5},
      {"nothing: no critical hits", [] {}, &BattleParameter::CriticalProb, 0},
      {"gold",
       [] {
         have(HeroAbilityProperty{1, 1, damage, 4});
       },
       &BattleParameter::Damage, 108},
      {"gold for critical hits",
       [] {
         have(HeroAbilityProperty{1, 1, 4, 6});
       },
       &BattleParameter::CriticalProb, 300},
      {"stat points", [] { store().UpgradeStat(CreatureType::KNIGHT, 5, 0, 0, 0); }, &BattleParameter::Damage,
       105},
      {"dexterity", [] { store().UpgradeStat(CreatureType::KNIGHT, 0, 0, 10, 0); },
       &BattleParameter::CriticalDamage, 2.1},
      {"intelligence takes the creature's place",
       [] { store().UpgradeStat(CreatureType::KNIGHT, 0, 0, 0, 50); }, &BattleParameter::SkillDamage, 0.5},
      {"higher stats amplify one after another",
       [] {
         store().UpgradeStat2(CreatureType::KNIGHT, 50, 0, 0, 0);
         store().UpgradeStat3(CreatureType::KNIGHT, 20, 0, 0, 0);
         store().UpgradeStat4(CreatureType::KNIGHT, 10, 0, 0, 0);
       },
       &BattleParameter::Damage, 198},
      {"training for his range",
       [] {
         for (int32 line : {1, 3}) have(TrainingProperty{.UserNo = 1, .DataId = line, .Level = 2});
       },
       &BattleParameter::Damage, 108},
      {"training that multiplies", [] { have(TrainingProperty{.UserNo = 1, .DataId = 2, .Level = 1}); },
       &BattleParameter::Hp, 1070},
      {"mastery of the chosen deck",
       [] {
         have(MasteryProperty{1, 0, 1, 4, 2});
         have(MasteryProperty{1, 1, 1, 4, 1});
       },
       &BattleParameter::SkillDamage, 0.2},
      {"a worn weapon", [&] { wear(1, EquipmentType::MAIN_WEAPON, 0, 1); }, &BattleParameter::Damage, 110},
      {"a weapon at a step", [&] { wear(1, EquipmentType::MAIN_WEAPON, 4, 1); }, &BattleParameter::Damage,
       114},
      {"a weapon beyond its steps", [&] { wear(1, EquipmentType::MAIN_WEAPON, 5, 1); }, &BattleParameter::Hp,
       1000},
      {"a weapon that lies there", [&] { wear(1, EquipmentType::MAIN_WEAPON, 0, 0); },
       &BattleParameter::Damage, 100},
      {"an owned weapon", [&] { wear(1, EquipmentType::MAIN_WEAPON, 0, 0); }, &BattleParameter::Hp, 1005},
      {"a forge for weapons",
       [&] {
         wear(1, EquipmentType::MAIN_WEAPON, 0, 1);
         have(TerritoryProperty{1, 2, 1});
       },
       &BattleParameter::Damage, 115},
      {"a worn ring", [&] { wear(2, EquipmentType::RING, 0, 1); }, &BattleParameter::Damage, 150},
      {"an owned ring", [&] { wear(2, EquipmentType::RING, 0, 0); }, &BattleParameter::Hp, 1100},
      {"a collection of one finished piece", [&] { wear(1, EquipmentType::MAIN_WEAPON, 100, 0); },
       &BattleParameter::Damage, 104},
      {"a collection without a finished piece",
       [&] {
         wear(1, EquipmentType::MAIN_WEAPON, 99, 0);
         have(EquipmentCollectionProperty{1, 1, 3, 2});
       },
       &BattleParameter::Damage, 100},
      {"a collection at a level",
       [&] {
         wear(1, EquipmentType::MAIN_WEAPON, 100, 0);
         have(EquipmentCollectionProperty{1, 1, 3, 2});
       },
       &BattleParameter::Damage, 140},
      {"medals",
       [] {
         have(MedalProperty{1, normal, 12, 2});
       },
       &BattleParameter::AttackSpeed, 1.2},
      {"advanced medals amplify damage",
       [] {
         have(MedalProperty{1, advanced, damage, 1});
       },
       &BattleParameter::Damage, 150},
      {"advanced medals add defence",
       [] {
         have(MedalProperty{1, advanced, 6, 1});
       },
       &BattleParameter::Defense, 0.1},
      {"advanced elixirs amplify",
       [] {
         have(ElixirProperty{1, 1, advanced, damage, 1});
       },
       &BattleParameter::Damage, 120},
      {"advanced elixirs add",
       [] {
         have(ElixirProperty{1, 1, advanced, 6, 1});
       },
       &BattleParameter::Defense, 0.3},
      {"tattoos up to the first empty slot, on all open pages",
       [] {
         store().UpdateTattooPage(1);
         for (auto [page, slot] : {std::pair<uint8, int32>{0, 1}, {0, 3}, {1, 1}, {2, 1}})
           have(TattooProperty{1, normal, page, slot, 1, 10, 0});
       },
       &BattleParameter::Damage, 120},
      {"bagua",
       [] {
         have(BaguaProperty{1, normal, 0, 1, 1, 30, 0});
       },
       &BattleParameter::SkillDefense, 0.3},
      {"liandan adds",
       [] {
         have(LiandanProperty{1, 10, 1, 0});
       },
       &BattleParameter::SkillPenetration, 0.15},
      {"liandan amplifies",
       [] {
         have(LiandanProperty{1, damage, 1, 0});
       },
       &BattleParameter::Damage, 120},
      {"pets make him faster",
       [] {
         for (int32 pet : {1, 2}) have(PetProperty{1, pet, 0, 0});
       },
       &BattleParameter::MoveSpeed, 4.08},
      {"pets at a level",
       [] {
         have(PetProperty{1, 1, 5, 0});
       },
       &BattleParameter::Damage, 115},
      {"a dimension's sword",
       [] {
         have(DimensionSwordProperty{1, 1, 2, 1});
       },
       &BattleParameter::Hp, 1004},
      {"promotions: the twentieth rank at most",
       [] {
         for (int32 won : {520, 525}) have(AchievementProperty{.UserNo = 1, .Id = won, .Finished = 1});
       },
       &BattleParameter::Damage, 106},
      {"promotions amplify beyond it",
       [] {
         for (int32 won : {520, 525}) have(AchievementProperty{.UserNo = 1, .Id = won, .Finished = 1});
       },
       &BattleParameter::Hp, 1100},
      {"a devil's steps: the first and the third",
       [] {
         have(DevilChallengeProperty{1, 1, 0, 35});
       },
       &BattleParameter::Damage, 220},
      {"a frame counts twice",
       [] {
         have(CostumeProperty{1, 2, 5, 0});
       },
       &BattleParameter::Damage, 120},
      {"a title that was claimed", [] { have(AchievementProperty{.UserNo = 1, .Id = 700, .Finished = 2}); },
       &BattleParameter::CriticalResist, 400},
      {"a title that waits", [] { have(AchievementProperty{.UserNo = 1, .Id = 700, .Finished = 1}); },
       &BattleParameter::CriticalResist, 7},
      {"a jewel that adds", [&] { jewels(2, 12); }, &BattleParameter::Defense, 0.12},
      {"a jewel that amplifies", [&] { jewels(3, 12); }, &BattleParameter::Hp, 1120},
      {"four levels of a building",
       [] {
         have(TerritoryProperty{1, 1, 7});
       },
       &BattleParameter::Damage, 111},
      {"soldiers with fifteen levels",
       [] { have(HeroProperty{.UserNo = 1, .Type = 8, .DataId = 8001, .Level = 15}); },
       &BattleParameter::Damage, 103},
      {"a passive of the hero's level",
       [] {
         have(HeroPassiveProperty{1, 1, 1, 1});
       },
       &BattleParameter::Penetration, 0.1},
  };
  for (const auto& growth : cases) {
    startAnew();
    growth.grow();
    EXPECT_DOUBLE_EQ(stats().*growth.stat, growth.expected) << growth.growth;
  }
}

TEST_F(BattleParameterCalculatorTest, leavesTheTablesAsTheyAre) {
  begin();
  startAnew();
  have(HeroAbilityProperty{1, 1, 103, 2});  // CRITICAL_DAMAGE_5
  have(HeroAbilityProperty{1, 1, 120, 2});  // no such ability; another player's state may contain it
  EXPECT_EQ(stats().UpperCriticalDamageList[3], 600);
  startAnew();
  EXPECT_EQ(stats().UpperCriticalDamageList[3], 0);
}

TEST_F(BattleParameterCalculatorTest, keepsTheSharesOfSomeSources) {
  begin();
  startAnew();
  have(MedalProperty{1, normal, damage, 2});
  have(MedalProperty{1, advanced, damage, 1});
  BattleFormula formula;
  for (int times = 0; times < 2; ++times)
    BattleParameterCalculator::Calculate(*store().GetHero(CreatureType::KNIGHT, 1), store(), &formula);
  EXPECT_EQ(sharesText(formula), "  MedalDamage 6\n");
}

TEST_F(BattleParameterCalculatorTest, tellsSourceBySource) {
  begin();
  startAnew();
  have(MedalProperty{1, normal, damage, 2});
  have(MedalProperty{1, advanced, damage, 1});
  std::string table = BattleParameterCalculator::Explain(*store().GetHero(CreatureType::KNIGHT, 1), store());
  for (const char* line : {"HP)\n  Medals                  DAMAGE 6\n",
                           "First amplifier (percentages)\n  AdvancedMedals          DAMAGE 50\n",
                           "\nHero                      DAMAGE 159  HP 1,000"})
    EXPECT_NE(table.find(line), std::string::npos) << table;
}

}  // namespace
