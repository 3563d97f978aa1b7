// Tests that the player's hero, his pet and his soldiers follow changes of the player's state.
#include "battle/BattleFixture.h"
#include "battle/Pet.h"

using Mode = BattleContentsType;

namespace {

class HeroTest : public BattleFixture {
 protected:
  static double hp() { return ownHero().PlayBattleParam().Hp; }
  static const SkillInfo& skill(int32 group) { return *ownHero().GetSkillInfo(group); }
};

TEST_F(HeroTest, takesBlowsAndGrows) {
  DataGame::Instance->clientStoredData.AutoSkill = false;
  enter(Mode::DUNGEON);
  Soldier& hero = ownHero();
  const double full = hp();
  hero.AttachSkillEffect(SkillEffectType::SHIELD, 100);
  strike(hero, 60);
  EXPECT_EQ(hp(), full);
  strike(hero, 50.9);
  EXPECT_EQ(hp(), full - 10);
  hero.Heal(500);
  EXPECT_EQ(hp(), full);
  strike(hero, full - 1);
  EXPECT_FALSE(hero.IsDied());

  // New levels raise the hero's stats at once, also during a fight. Between fights, a new medal level also
  // heals him.
  const double power = battle().TotalBattlePower, damage = hero.PlayBattleParam().Damage;
  have(MedalProperty{1, uint8(MedalType::NORMAL), uint8(AbilityType::DAMAGE), 5});
  Player::OnMedalChanged();
  EXPECT_GT(hero.PlayBattleParam().Damage, damage);
  EXPECT_GT(battle().TotalBattlePower, power);
  EXPECT_EQ(hp(), 1);
  battle().GoHunting();
  Player::OnStatChanged();
  EXPECT_EQ(hp(), 1);
  Player::OnMedalChanged();
  EXPECT_EQ(hp(), hero.MaxHp());

  // Skills that aren't cast automatically can be cast by hand: damage skills always, others only from the
  // deck.
  enter(Mode::RAID);
  hero.AttachSkillEffect(SkillEffectType::SHIELD, 1e12);  // a new player couldn't survive the dragon
  constexpr int32 strikes = 5, strengthens = 3;
  pass(1);
  EXPECT_FALSE(skill(strikes).activated);
  EXPECT_TRUE(hero.UseSkill(strikes));
  EXPECT_FALSE(hero.UseSkill(strikes));
  EXPECT_FALSE(hero.UseSkill(strengthens));
  store().UpdateActionSkillDeckSlot(SkillType::ACTIVE, 0, 0, strengthens);
  EXPECT_TRUE(hero.UseSkill(strengthens));
  EXPECT_TRUE(hero.hasSkillEffect(SkillEffectType::DAMAGE_UP));

  // Cool-downs continue when skills change. Changing the deck restarts the cool-downs and ends the buffs.
  pass(1);
  const float waited = skill(strikes).passedTime;
  EXPECT_GT(waited, 0);
  Player::OnSkillDeckChanged();
  EXPECT_FALSE(hero.hasSkillEffect(SkillEffectType::DAMAGE_UP));
  EXPECT_EQ(skill(strikes).passedTime, 0);
  pass(1);
  const double before = battle().TotalBattlePower;
  store().UpdateSkillLevel(SkillType::ACTIVE, CreatureType::KNIGHT, strikes, 100, 20);
  Player::OnSkillLevelUp(strikes);
  EXPECT_EQ(skill(strikes).level, 100);
  Player::OnSkillChanged(0);
  EXPECT_NEAR(skill(strikes).passedTime, 1, 0.01);
  EXPECT_EQ(skill(strikes).level, 100);
  EXPECT_GT(battle().TotalBattlePower, before);
}

TEST_F(HeroTest, walksOnSoonerAfterAFasterBlow) {
  DataGame::Instance->clientStoredData.AutoSkill = false;
  Soldier& hero = ownHero();
  const auto framesOfABlow = [&] {
    hero.SetBlock(60, false);  // only the test attacks
    hero.ChangeState(CreatureState::ATTACK);
    hero.PlayAttackAnim(0, skill(0).skillData->Id);
    int passed = 0;
    for (; hero.State() == CreatureState::ATTACK && passed < 300; ++passed) frames();
    return passed;
  };
  const int before = framesOfABlow();
  hero.AttachSkillEffect(SkillEffectType::ATTACK_SPEED_UP, 1);
  EXPECT_NEAR(framesOfABlow(), before / 2., 1);
}

TEST_F(HeroTest, ridesUnlessThePlayerTurnsThisOff) {
  constexpr int32 rider = 22;
  player().GiveReward({ItemType::COSTUME, rider, 1});
  player().ChangeCostume(CostumeType::COSTUME, rider);
  const Node& onFoot = *ownHero().node().child("0");
  for (bool rides : {true, false, true}) {
    player().UpdateMounted(rider, rides);
    EXPECT_EQ(onFoot.active(), !rides);
  }
}

TEST_F(HeroTest, hasBonusesOfTheModeAndCompany) {
  // It is Saturday, when leagues and raids have a bonus.
  const DailyBuffData& today = *tables().GetDailyBuffData(serverTime().weekday());
  ASSERT_EQ(today.ContentsTypeList, (std::vector{ContentsType::LEAGUE, ContentsType::RAID}));
  const RandomCardData& card = *tables().GetRandomCardDatas().first(
      [](auto& row) { return row.AbilityType == AbilityType::RAID_DAMAGE; });
  player().UpdateItem(ItemType::RANDOMCARD_BUFF, card.Id, 1, 60);
  const GuildBuffData& buff = *tables().GetGuildBuffDatas().first(
      [](auto& row) { return row.BuffAbility == AbilityType::TOWER_DAMAGE; });
  account().GuildNo = 1;
  Guild::Instance->BuffList.push_back(std::make_shared<GuildBuffProperty>());
  Guild::Instance->BuffList[0]->DataId = static_cast<int16>(buff.Id);
  Guild::Instance->BuffList[0]->BuffExpiredTime = serverTime().addMinutes(60);
  constexpr int32 pvpDamage = 5;
  ASSERT_EQ(tables().GetJewelAbilityData(JewelType::RUBY, pvpDamage)->OptionType, AbilityType::PVP_DAMAGE);
  have(JewelProperty{1, 77, JewelType::RUBY, 1, pvpDamage, 7});
  have(JewelDeckProperty{1, JewelType::RUBY, 0, {0, 77, 0}});

  const int32 soldier = tables().GetTerritorySoldierDatas()[0].CreatureId;
  const auto& mastery = tables().GetTerritorySoldierMasteryDatas()[0];  // more damage when hunting
  const int32 level = mastery.LevelSum;
  have(HeroProperty{
      .UserNo = 1, .Type = uint8(CreatureType::SOLDIER), .DataId = soldier, .Level = level, .EquipState = 1});
  have(PetProperty{.UserNo = 1, .DataId = 1, .EquipState = 1});

  const struct {
    Mode mode;
    double damage, hp;  // percent
    bool soldiers;
    float petScale;  // 0: no pet
    ContentsType duel = ContentsType::DUEL;
  } cases[] = {
      {Mode::LEAGUE, today.DamageValue, today.HpValue, false, 1},
      {Mode::RAID, today.DamageValue + card.Value, today.HpValue, false, 0.5f},
      {Mode::DUEL, 7, 0, false, 1},
      {Mode::TOWER, Guild::Instance->GetGuildBuffValue(buff.Id), 0, false, 0},
      {Mode::DUEL, 7, 0, true, 1, ContentsType::GUILD_ASSAULT},
      {Mode::DUNGEON, 0, 0, false, 1},
      {Mode::HUNTING, mastery.AbilityInfo.Value, 0, true, 0},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(nameOf(each.mode));
    enter(each.mode, each.duel);
    EXPECT_NEAR(ownHero().PlayContentsBattleParam().Damage, each.damage / 100, 1e-9);
    const double full = ownHero().MaxHp() * (1 + each.hp / 100);
    EXPECT_NEAR(hp(), full, 1e-6);
    Player::OnStatChanged();
    EXPECT_NEAR(ownHero().BattleParam().Hp, full, 1e-6) << "who grows keeps it";
    EXPECT_EQ(battle().GetBattleUnitCount(BattleTag::Character), each.soldiers ? 2 : 1);
    EXPECT_EQ(battle().pet(0) ? battle().pet(0)->node().scale.x : 0, each.petScale);
    if (each.mode == Mode::DUEL) {
      EXPECT_EQ(battle().pet(1)->node().scale.x, -each.petScale) << "the pets face each other";
    }
  }

  const BattleUnit& helper = *battle().GetBattleUnit(BattleTag::Character, 1);
  store().AddHeroLevel(CreatureType::SOLDIER, soldier, 1);
  Player::OnSoldierLevelChanged(CreatureType::SOLDIER);
  const double factor = 1 + (level + 1) * tables().GetTerritorySoldierDatas()[0].LevelUpAbilityRatio;
  EXPECT_DOUBLE_EQ(helper.PlayBattleParam().Damage, helper.BattleParam().Damage * factor * factor);
  EXPECT_LT(enemy().BattleParam().Hp / helper.PlayBattleParam().Damage, 15) << "attacks for one monster";
  EXPECT_FALSE(helper.IsTargetable);
  Player::OnHeroEquipped(CreatureType::SOLDIER, soldier, 0);
  EXPECT_EQ(battle().GetBattleUnitCount(BattleTag::Character), 1);
}

}  // namespace
