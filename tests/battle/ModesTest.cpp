// Tests how each fight outside the league ends, and what the game does next.
#include "battle/BattleFixture.h"
#include "battle/Enemy.h"
#include "battle/MonsterSpawner.h"
#include "battle/Pet.h"
#include "records/messages/GuildActions.h"
#include "records/messages/RaidAndTower.h"

using Mode = BattleContentsType;

namespace {

enum class End { HeroFalls, EnemyFalls, TimeIsOver };

class ModesTest : public BattleFixture {
 protected:
  void end(End how) {
    if (how == End::HeroFalls) strike(ownHero());
    if (how == End::TimeIsOver) battle().PassedTime = 0.01f;
    while (how == End::EnemyFalls && !enemy().IsDied()) strike(enemy());
    frames();
    EXPECT_FALSE(battle().InBattle());
  }
  // Returns the seconds until the hunt is requested, or -1 if that takes more than 3 seconds.
  double huntsAfter() {
    double from = engine.time.now;
    bool hunts = happens([] { return battle().ReservedBattleContentsType() == Mode::HUNTING; }, 3);
    return hunts ? engine.time.now - from : -1;
  }
  // Sends an answer. Game time stands still until it has arrived.
  template <class Answer>
  void answer(const Answer& message) {
    bool arrived = false;
    Subscription hearing = reply<Answer>().subscribe([&](const Answer&) { arrived = true; });
    say(message);
    EXPECT_TRUE(eventually([&] {
      engine.update(0);
      return arrived;
    }));
  }
  template <class... Args>
  static Subscription note(Event<Args...>& event, std::string& told, const char* what) {
    return event.subscribe([&told, what](auto&&...) { told += what; });
  }
};

TEST_F(ModesTest, eachEndsAsItsRowSaysAndTheLeagueGoesOn) {
  using enum End;
  constexpr double screen = -1;  // a window shows the result, and starts the next fight
  const struct {
    Mode mode;
    float countdown;
    std::vector<End> ends;
    const char* told;
    double huntsAfter;
  } cases[] = {
      {Mode::HUNTING, 0, {HeroFalls}, "end defeat ", 1},
      {Mode::DUNGEON, 20, {HeroFalls, TimeIsOver}, "result ", screen},
      {Mode::DUNGEON, 20, {EnemyFalls}, "end result ", screen},
      {Mode::PROMOTION, 30, {HeroFalls, TimeIsOver}, "end ", 1},
      {Mode::PROMOTION, 30, {EnemyFalls}, "end promoted victory ", 1.5},
      {Mode::DEFENSIVE_BATTLE, 30, {HeroFalls, TimeIsOver}, "result ", screen},
      {Mode::DEVILS_WORLD, 30, {HeroFalls, TimeIsOver}, "result ", screen},
      {Mode::DEVILS_WORLD, 30, {EnemyFalls}, "end result ", screen},
      {Mode::RELIC_WAR, 30, {HeroFalls, TimeIsOver}, "result ", screen},
      {Mode::RELIC_WAR, 30, {EnemyFalls}, "end result ", screen},
      {Mode::DIMENSION_PLUNDER, 20, {HeroFalls, TimeIsOver}, "end ", 1},
      {Mode::DIMENSION_PLUNDER, 20, {EnemyFalls}, "end victory ", 1.5},
      {Mode::WORLD_BOSS, 120, {HeroFalls}, "end ", 1.5},
      {Mode::WORLD_BOSS, 120, {TimeIsOver}, "end ", 1},
      // Without a connection, the game doesn't wait for an answer.
      {Mode::DUEL, 30, {HeroFalls, TimeIsOver}, "", 0},
      {Mode::DUEL, 30, {EnemyFalls}, "end ", 0},
      {Mode::RAID, 45, {HeroFalls, TimeIsOver}, "", 0},
      {Mode::RAID, 45, {EnemyFalls}, "end ", 0},
      {Mode::TOWER, 30, {HeroFalls, TimeIsOver}, "", 0},
  };
  std::string told;
  const Subscription notes[] = {note(Battle::OnBattleEnd, told, "end "),
                                note(Battle::OnBattleDefeat, told, "defeat "),
                                note(Battle::OnBattleVictory, told, "victory "),
                                note(Player::OnPromotionChanged, told, "promoted "),
                                note(Player::OnDungeonResult, told, "result "),
                                note(Player::OnDefensiveBattleResult, told, "result "),
                                note(Player::OnDevilsWorldResult, told, "result "),
                                note(Player::OnRelicWarResult, told, "result ")};
  for (const auto& each : cases)
    for (End how : each.ends) {
      SCOPED_TRACE(nameOf(each.mode) + ", end " + std::to_string(int(how)));
      enter(each.mode);
      EXPECT_EQ(battle().PassedTime, each.countdown);
      EXPECT_EQ(ownHero().PlayBattleParam().Hp, ownHero().BattleParam().Hp);
      told.clear();
      end(how);
      EXPECT_EQ(told, each.told);
      EXPECT_NEAR(huntsAfter(), each.huntsAfter, 0.1);
      battle().GoHunting();
      ASSERT_TRUE(fights(Mode::HUNTING));
      enter(Mode::LEAGUE);
      EXPECT_EQ(battle().GetBattleUnitCount(BattleTag::Monster), 1);
    }
}

TEST_F(ModesTest, aFieldMonsterThatStrikesWithoutASkillBurstsAndPays) {
  auto& monster = dynamic_cast<Enemy&>(enemy());
  const double full = ownHero().PlayBattleParam().Hp, gold = account().Gold;
  EXPECT_FALSE(monster.IsBoss());
  monster.Attacked();
  EXPECT_LT(ownHero().PlayBattleParam().Hp, full);
  EXPECT_TRUE(monster.IsDied());
  EXPECT_GT(account().Gold, gold);
  EXPECT_EQ(battle().NumberOfMonsterKills(), 1);

  const int32 creature = tables().GetMonsterParty(5)->MonsterId;
  battle().spawner().start(battle().spawner().PoolingMonster(5, 4));
  EXPECT_TRUE(happens(
      [&] { return ObjectPool::Instance->GetPoolCount(tables().GetCreature(creature)->Template) == 4; }));
}

TEST_F(ModesTest, theRegionOfAHuntSaysHowStrongItsMonstersAreAndWhatTheyPay) {
  const RandomCardData& card =
      *tables().GetRandomCardDatas().first([](auto& row) { return row.AbilityType == AbilityType::EXP; });
  player().UpdateItem(ItemType::RANDOMCARD_BUFF, card.Id, 1, 60);
  Change().recount();
  std::map<ItemType, double> paid;
  const Subscription hearing =
      Battle::OnItemDropped.subscribe([&](ItemType type, int32, double value) { paid[type] = value; });

  const BattleContentsData& stage = battle().BattleContentsData();
  const HuntingData& region = *battle().huntingRegion(stage.Id);
  for (BattleUnit* monster : std::vector(battle().units(BattleTag::Monster))) {
    const auto found = std::ranges::find(region.CreatureIdList, monster->CreatureId());
    const auto kind = static_cast<std::size_t>(found - region.CreatureIdList.begin());
    EXPECT_DOUBLE_EQ(monster->PlayBattleParam().Hp, stage.BattleParam.Hp * region.CreatureAbilityList[kind]);
    EXPECT_EQ(monster->PlayBattleParam().AttackSpeed,
              tables().GetCreature(monster->CreatureId())->BattleParameter.AttackSpeed);
    strike(*monster);
    EXPECT_FLOAT_EQ(paid[ItemType::GOLD], stage.Gold * region.CreatureRewardList[kind]);
    EXPECT_FLOAT_EQ(paid[ItemType::EXP],
                    stage.Exp * region.CreatureRewardList[kind] * (1 + card.Value / 100));
  }
}

TEST_F(ModesTest, crowdsComeBackAndBossesClimb) {
  DataGame::Instance->clientStoredData.AutoSkill = false;
  auto alive = [] { return battle().GetAliveBattleUnitCount(BattleTag::Monster); };
  for (auto [mode, crowd] : {std::pair(Mode::HUNTING, 20), {Mode::TOWER, 10}, {Mode::DEFENSIVE_BATTLE, 10}}) {
    SCOPED_TRACE(nameOf(mode));
    enter(mode);
    ASSERT_TRUE(happens([&, crowd = crowd] { return alive() == crowd; }));
    const int kills = battle().NumberOfMonsterKills();
    const double gold = account().Gold;
    for (BattleUnit* monster : std::vector(battle().units(BattleTag::Monster))) strike(*monster);
    EXPECT_EQ(battle().NumberOfMonsterKills(), kills + crowd);
    EXPECT_GT(account().Gold, gold);
    EXPECT_TRUE(happens([&, crowd = crowd] { return alive() == crowd; }, 2));
    EXPECT_TRUE(battle().InBattle());
  }

  enter(Mode::DUNGEON);
  const DungeonData& dungeon = *tables().GetDungeonDataByBattleId(battle().StageNo);
  EXPECT_TRUE(dynamic_cast<Enemy&>(enemy()).IsBoss());
  strike(enemy());
  EXPECT_EQ(store().GetDungeon(dungeon.RegionId)->ClearStage, 1);
  EXPECT_EQ(enemy().PlayBattleParam().Hp,
            tables().GetBattleContentsData(dungeon.BattleStartId + 1).BattleParam.Hp);
  end(End::EnemyFalls);
  EXPECT_EQ(battle().StageNo, dungeon.BattleEndId);

  // The second raid shows that the boss keeps nothing from the first.
  for (int raid = 0; raid < 2; ++raid) {
    enter(Mode::RAID);
    const BattleContentsData& stage = battle().BattleContentsData();
    const double phase = stage.BattleParam.Hp / stage.BossNo;
    EXPECT_DOUBLE_EQ(enemy().PlayBattleParam().Hp, phase);
    strike(enemy(), 3.4 * phase);  // kills two phases; the rest of the damage is lost
    EXPECT_EQ(battle().NumberOfMonsterKills(), 2);
    EXPECT_DOUBLE_EQ(enemy().PlayBattleParam().Hp, 3 * phase);
    for (int kills = 2; kills < stage.BossNo; ++kills) strike(enemy(), enemy().PlayBattleParam().Hp);
    EXPECT_EQ(battle().StageNo, stage.Id + 1);
    EXPECT_GT(enemy().PlayBattleParam().Hp, stage.BattleParam.Hp);
    end(End::EnemyFalls);
    ASSERT_TRUE(fights(Mode::HUNTING));
  }

  // The world boss dies when the server says so, and is back at the next visit.
  for (int visit = 0; visit < 2; ++visit) {
    enter(Mode::WORLD_BOSS);
    strike(enemy());
    EXPECT_EQ(enemy().PlayBattleParam().Hp, 1);
    battle().FinishWorldBoss(true);
    EXPECT_TRUE(enemy().IsDied());
    ASSERT_TRUE(fights(Mode::HUNTING));
  }
  enter(Mode::LEAGUE);
  battle().FinishWorldBoss(true);
  EXPECT_FALSE(enemy().IsDied());
}

TEST_F(ModesTest, aPetGoesToItsPlaceWhenItNextRests) {
  have(PetProperty{.UserNo = 1, .DataId = 1, .Level = 1, .EquipState = 1});
  enter(Mode::LEAGUE);
  Pet& pet = *battle().pet(0);
  const Vec2 before = pet.node().position, place = before + Vec2{0, 0.4f};
  pet.UpdatePos(place);
  EXPECT_EQ(pet.node().position, before);
  pet.ChangeState(CreatureState::IDLE);
  EXPECT_EQ(pet.node().position, place);
}

TEST_F(ModesTest, duelsAreToldToTheServer) {
  online();
  DataGame::Instance->clientStoredData.AutoSkill = false;
  const int64 me = player().UserNo();
  auto consolation = [this] {
    const int64 before = account().Diamond;
    answer(FinishDuelSuccessResPacket{opponentNo, 9, 30});
    return account().Diamond - before;
  };
  auto timeOut = [this](double own, double his) {
    battle().PassedTime = 0.01f;
    ownHero().TotalAttackDamage = own;
    enemy().TotalAttackDamage = his;
    frames();
  };

  enter(Mode::DUEL);
  EXPECT_EQ(player().GetQuotaLeft(ContentQuotaType::DUEL_FREE_ENTRANCE, 1), 0);
  timeOut(5, 5);
  EXPECT_EQ(heard<FinishDuelReqPacket>().WinnerUserNo, opponentNo);
  EXPECT_EQ(consolation(), 30);
  EXPECT_NEAR(huntsAfter(), 1, 0.1);
  ASSERT_TRUE(fights(Mode::HUNTING));

  // If the player has no entry left, the battle ignores the server's permission for a duel.
  reply<RequestDuelSuccessResPacket>()({ContentsType::DUEL, 0, std::make_shared<PropertyStorage>(store())});
  EXPECT_EQ(battle().ReservedBattleContentsType(), Mode::NONE);

  enter(Mode::DUEL);
  timeOut(6, 5);
  EXPECT_EQ(heard<FinishDuelReqPacket>().WinnerUserNo, me);
  EXPECT_EQ(raised(Battle::OnDuelWin, [&] { answer(FinishDuelSuccessResPacket{me, 8, 100}); }), 1);
  EXPECT_EQ(huntsAfter(), -1);

  // If the answer to a lost duel arrives late, it pays, but doesn't touch the next fight.
  battle().GoLeagueBattle();
  EXPECT_EQ(consolation(), 30);
  ASSERT_TRUE(fights(Mode::LEAGUE));
  EXPECT_EQ(consolation(), 30);
  EXPECT_TRUE(battle().InBattle());

  player().SetGuildAssaultTargetInfo(5, opponentNo);
  enter(Mode::DUEL, ContentsType::GUILD_ASSAULT);
  EXPECT_EQ(battle().DuelBattleType(), ContentsType::GUILD_ASSAULT);
  end(End::EnemyFalls);
  auto assault = heard<FinishGuildAssaultReqPacket>();
  EXPECT_EQ(std::tuple(assault.TargetGuildNo, assault.TargetUserNo, assault.WinnerUserNo),
            std::tuple(5, opponentNo, me));
  say(FinishGuildAssaultFailPacket{PACKET_RESULT::ERROR});
  ASSERT_TRUE(comes([] { return battle().BattleContentsType() == Mode::HUNTING; }));

  enter(Mode::DUEL, ContentsType::GUILD_REVENGE);
  end(End::HeroFalls);
  auto revenge = heard<FinishRevengeReqPacket>();
  EXPECT_EQ(std::tuple(revenge.InstanceId, revenge.Win), std::tuple(assaultNo, false));
}

TEST_F(ModesTest, raidsAndTheTowerPayWhatTheServerSays) {
  online();
  enter(Mode::RAID);
  ownHero().TotalAttackDamage = 1e30;
  end(End::TimeIsOver);
  const auto raid = heard<RaidResultReqPacket>();
  EXPECT_EQ(raid.Damage, 1e30);
  EXPECT_EQ(huntsAfter(), -1);
  have(RaidRankingProperty{.UserNo = 1, .RaidId = raid.RaidId});
  auto results = [&](double damage, bool sweep) {
    return raised(Battle::OnRaidResult, [&] {
      answer(RaidResultSuccessResPacket{raid.RaidId, damage, 100, 0, sweep});
    });
  };
  // A fight pays when its result window is closed. A sweep pays at once and sets no record.
  const int64 diamonds = account().Diamond;
  EXPECT_EQ(results(1e30, false), 1);
  EXPECT_EQ(results(1e20, false), 1);
  EXPECT_EQ(account().Diamond, diamonds);
  EXPECT_EQ(results(1e40, true), 0);
  EXPECT_EQ(account().Diamond,
            diamonds + whole(100 * (1 + player().GetVipBenefits(AbilityType::RAID_CHALLENGE_REWARD_UP))));
  EXPECT_EQ(store().GetRaidRanking(raid.RaidId)->MaxDamage, 1e30);
  EXPECT_EQ(store().GetRaidRanking(raid.RaidId)->PrevDamage, 1e20);

  enter(Mode::TOWER);
  EXPECT_EQ(ownHero().TotalAttackDamage, 0) << "the raid's damage doesn't count again";
  strike(enemy());
  end(End::HeroFalls);
  const auto tower = heard<TowerResultReqPacket>();
  EXPECT_EQ(tower.Score, battle().NumberOfMonsterKills());
  EXPECT_EQ(store().GetDimensionTower(tower.RegionId)->MaxKill, tower.Score);
  // If the connection breaks, the game doesn't wait for the lost answer.
  server.hangUp();
  EXPECT_TRUE(comes([] { return battle().BattleContentsType() == Mode::HUNTING; }));
}

}  // namespace
