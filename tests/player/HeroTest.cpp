#include "player/growth/LevelStep.h"
#include "support/PlayerFixture.h"

namespace {

std::string lines(int32 count, const std::string& line) {
  std::string all;
  for (int32 i = 0; i < count; ++i) all += line + "\n";
  return all;
}

struct HeroTest : PlayerFixture {
  // Each level needs 10 experience. Stats go up to 100.
  void begin() {
    std::string stats;
    for (const auto& [type, name] : members<StatType>())
      stats += "stat_type=" + std::string(name) + "; max_level=100; level_up_value_1=1\n";
    PlayerFixture::begin({{CREATURE, "id=1; type=KNIGHT; available=y"},
                          {LEVEL_EXP, lines(10000, "require_exp=10")},
                          {LEVEL_EXP_2, lines(10000, "require_exp=10")},
                          {LEVEL_EXP_3, lines(10000, "require_exp=10")},
                          {LEVEL_EXP_4, lines(10000, "require_exp=10")},
                          {LEVEL_STAT, stats},
                          {LEVEL_ABILITY,
                           "creature_type=KNIGHT; ability_type=DAMAGE; max_level=5; available=y; "
                           "level_up_value_1=1"},
                          {RULE_SERVER,
                           "id_alias=LEVEL_UP_STATUS_POINT; value=3\n"
                           "id_alias=RESET_STATUS_POINT_COST; value=50"}});
  }
  static Ref<HeroStatusProperty> status() { return store().GetHeroStatus(CreatureType::KNIGHT); }
  static void setHero(int32 level, int32 points) {
    store().AddHeroLevel(CreatureType::KNIGHT, 1, level - player().GetMainHero()->Level);
    store().UpdateSP(CreatureType::KNIGHT, points - status()->StatPoint);
  }
};

TEST_F(HeroTest, levelsUpAsFarAsExperienceGoes) {
  begin();
  int told = raised(Player::OnHeroLevelChanged, [] { player().UpdateHeroExp(CreatureType::KNIGHT, 1, 59); });
  EXPECT_EQ(player().GetMainHero()->Level, 5);
  EXPECT_EQ(status()->StatPoint, 12);
  EXPECT_EQ(told, 1);
  EXPECT_EQ(raised(Player::OnHeroLevelChanged, [] { player().UpdateHeroExp(CreatureType::KNIGHT, 1, 0); }),
            0);
}

TEST_F(HeroTest, aFinishedTierIsFullAndTheNextOneBegins) {
  begin();
  struct Case {
    int32 from, points, second, gained, left;
    StatType full;
  };
  for (const auto& [from, points, second, gained, left, full] : {Case{9999, 300, 0, 1, 0, StatType::STR},
                                                                 {9999, 300, 0, 2, 3, StatType::INT},
                                                                 {9999, 0, 1, 2, 2, StatType::HP}}) {
    *status() = {.UserNo = 1, .DataId = 1};
    status()->StatusStr2 = static_cast<int16>(second);
    setHero(from, points);
    store().SetHeroExp(CreatureType::KNIGHT, 1, (from + gained) * 10);
    player().HeroLevelUp(CreatureType::KNIGHT, 1);
    EXPECT_EQ(player().GetMainHero()->Level, from + gained);
    EXPECT_EQ(player().GetStatLevel(full), 100);
    EXPECT_EQ(status()->StatPoint, left);
  }
  setHero(39999, 70);
  player().UpdateHeroExp(CreatureType::KNIGHT, 1, 1e9);
  EXPECT_EQ(player().GetMainHero()->Level, 40000);
  EXPECT_EQ(player().GetMainHero()->Exp, 400000);
  EXPECT_EQ(player().GetStatLevel(StatType::INT4), 100);
  EXPECT_EQ(status()->StatPoint, 0);
}

TEST_F(HeroTest, spendsAndReturnsStatPoints) {
  begin();
  setHero(10, 30);
  store().UpgradeStat(CreatureType::KNIGHT, 90, 0, 0, 0);
  player().UpgradeStat(StatType::STR, 100);
  player().UpgradeStat(StatType::DEX, 5);
  EXPECT_EQ(status()->StatusStr, 100);
  EXPECT_EQ(status()->StatusCri, 5);
  EXPECT_EQ(status()->StatPoint, 15);
  EXPECT_EQ(statStep(StatType::INT, 100).count, 15);  // the number of levels that one press adds

  player().ResetSP();  // too few diamonds
  EXPECT_EQ(told(), "");
  EXPECT_EQ(status()->StatPoint, 15);
  account().Diamond = 120;
  player().ResetSP();
  EXPECT_EQ(status()->StatPoint, 120);
  EXPECT_EQ(player().GetStatLevel(StatType::STR), 0);
  player().ResetSP();
  EXPECT_EQ(told(), "TEXT_NO_USED_STAT_POINT");
  EXPECT_EQ(account().Diamond, 70);

  setHero(12000, -50);
  store().UpgradeStat2(CreatureType::KNIGHT, 7, 7, 7, 7);
  player().CheckStatValue();
  EXPECT_EQ(player().GetStatLevel(StatType::HP2), 0);
  EXPECT_EQ(status()->StatPoint, 6000);
}

TEST_F(HeroTest, buysAbilitiesAsFarAsGoldAndLevelsGo) {
  begin();
  auto cost = [](int32 level) {
    return std::nearbyint(LevelTables::GetLevelAbilityCost(AbilityType::DAMAGE, level));
  };
  account().Gold = cost(0) + cost(1) + cost(2) + cost(3) - 1;
  player().UpgradeAbility(AbilityType::DAMAGE, 10);
  EXPECT_EQ(player().GetAbilityLevel(AbilityType::DAMAGE), 3);
  EXPECT_EQ(account().Gold, cost(3) - 1);
  EXPECT_EQ(told(), "TEXT_NOTIFICATION_NOT_ENOUGH_GOLD");
  account().Gold = 1e12;
  player().UpgradeAbility(AbilityType::DAMAGE, 10);
  EXPECT_EQ(raised(Player::OnAbilityChanged, [] { player().UpgradeAbility(AbilityType::DAMAGE, 10); }), 0);
  EXPECT_EQ(player().GetAbilityLevel(AbilityType::DAMAGE), 5);
  EXPECT_EQ(told(), "");

  // A saved level can be above the maximum if an earlier table allowed more levels. The player gets the gold
  // for the extra levels back.
  store().UpdateHeroAbility(1, static_cast<uint8>(AbilityType::DAMAGE), 7);
  account().Gold = 0;
  player().AdjustMaxHeroAbility();
  EXPECT_EQ(player().GetAbilityLevel(AbilityType::DAMAGE), 5);
  EXPECT_NEAR(account().Gold, cost(5) + cost(6), 1);
}

}  // namespace
