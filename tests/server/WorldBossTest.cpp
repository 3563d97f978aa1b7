#include "Client.h"
#include "records/messages/LoginData.h"
#include "records/messages/RaidAndTower.h"
#include "records/messages/WorldBoss.h"
#include "support/Waiting.h"

namespace {

using enum WorldBossRankingType;
constexpr double day = 86'400;

class WorldBossTest : public ServerTest {
 protected:
  // Starts a server with a world boss. Seeded players only join the fight if `withCompany` is true: otherwise
  // none of them has reached the stage at which the boss opens.
  void begin(bool withCompany) {
    setTable(WORLD_BOSS,
             std::string("boss_id=4; respawn_delay=300; open_stage_no=") + (withCompany ? "0" : "9999"));
    setTable(CONTENT_QUOTA,
             "available=y; type=WORLD_BOSS_CHALLENGE; sub_type=0; charging_value=2\n"
             "available=y; type=WORLD_BOSS_ADS; sub_type=0; charging_value=1");
    setTable(WORLD_BOSS_RANKING_REWARD,
             "type=PERSONAL; rank=1; reward_type=DIAMOND; reward_value=50\n"
             "type=PERSONAL; rank=10; reward_type=DIAMOND; reward_value=5\n"
             "type=GUILD; rank=1; reward_type=GOLD; reward_value=7");
    start();
  }

  static WorldBossEnterResPacket enter(Player& player) {
    return player.ask<WorldBossEnterResPacket>(WorldBossEnterReqPacket());
  }
  static WorldBossRankingResPacket list(Player& player, WorldBossRankingType type) {
    const PROTOCOL id =
        type == LIVE_TOP5 ? PROTOCOL::WORLD_BOSS_LIVE_TOP5_REQ : PROTOCOL::WORLD_BOSS_RANKING_REQ;
    EXPECT_EQ(player.ask(WorldBossRankingReqPacket{type}, id), SUCCESS);
    WorldBossRankingResPacket ranking;
    std::string_view payload = player.last;
    EXPECT_TRUE(readPayload(payload, ranking));
    return ranking;
  }
  // Attacks, and returns the damage that the server has counted for the player today. With a damage of 0, the
  // player leaves the fight.
  static double strike(Player& player, double damage, int32 boss = 4) {
    player.send(WorldBossDamageReqPacket{boss, damage});
    return list(player, DAILY).MyDamage;
  }
  static std::vector<double> prizes(const Player& player) {
    std::vector<double> values;
    for (const auto& mail : player.state.GetAllMail())
      if (mail->Title.str().ends_with("_MAIL")) values.push_back(mail->Value);
    std::ranges::sort(values);
    return values;
  }
};

TEST_F(WorldBossTest, twoPlayersFightOneBoss) {
  begin(false);
  Player anna(port(), newKey("Anna")), bert(port(), newKey("Bert"));
  EXPECT_EQ(strike(anna, 5), 0) << "not in the fight";
  enter(anna);
  const WorldBossEnterResPacket entry = enter(bert);
  ASSERT_EQ(entry.Participants.size(), 1);
  EXPECT_EQ(entry.Participants[0]->UserName, "Anna");

  for (double impossible : {-1., std::numeric_limits<double>::infinity(), std::nan("")})
    EXPECT_EQ(strike(anna, impossible), 0);
  EXPECT_EQ(strike(anna, 5, 3), 0) << "another boss";
  EXPECT_EQ(strike(anna, 30), 30);
  EXPECT_EQ(strike(bert, 70), 70);
  const WorldBossRankingResPacket live = list(anna, LIVE_TOP5);
  ASSERT_EQ(live.Ranking.size(), 2);
  EXPECT_EQ(live.Ranking[0]->UserName, "Bert");
  EXPECT_EQ(live.MyRank, 2);
  clock.step(1);
  EXPECT_EQ(anna.hear<WorldBossHpNotifyPacket>().CurrentHp, entry.MaxHp - 100);

  strike(anna, 0);
  EXPECT_EQ(strike(anna, 9), 30) << "she has left";
  EXPECT_EQ(strike(bert, 1e300), entry.MaxHp - 30) << "no more than was left";
  const WorldBossProperty fallen = *anna.hear<WorldBossKillNotifyPacket>().Prop;
  EXPECT_EQ(fallen.CurrentHp, 0);
  EXPECT_EQ(fallen.LastKillerUserName, "Bert");
  EXPECT_EQ(fallen.TopDamageUserName, "Bert");
  EXPECT_EQ(anna.ask(WorldBossEnterReqPacket()), ERROR);

  clock.step(300);
  EXPECT_EQ(anna.hear<WorldBossSpawnNotifyPacket>().BossId, 4);
  for (int lost = 0; lost < 2; ++lost)
    EXPECT_EQ(enter(anna).RemainingDailyQuota, 0) << "neither a refusal nor a fight without a blow counts";
  EXPECT_EQ(strike(anna, 20), 50);
  EXPECT_EQ(strike(anna, 15), 65);
  EXPECT_EQ(anna.ask(WorldBossEnterReqPacket()), ERROR);
  EXPECT_EQ(anna.ask<WorldBossEnterResPacket>(WorldBossEnterReqPacket{true}).MyBestDamage, 20 + 15)
      << "the best fight counts, not the best blow";
  EXPECT_EQ(Player(port(), keyOf("mid")).state.WorldBossDamageProp->DailyDamage, 0);
}

TEST_F(WorldBossTest, aMuchStrongerPlayerWhoJoinsAFightDoesNotEndItAtOnce) {
  begin(false);
  Player anna(port(), newKey("Anna"));
  const std::string key = newKey("Bert");
  {
    Player bert(port(), key);
    strike(bert, enter(bert).MaxHp * .9);
    strike(bert, 0);
  }
  ASSERT_TRUE(
      eventually([&] { return server->command("accounts Bert").find("online") == std::string::npos; }));
  const double forAnna = enter(anna).MaxHp;
  strike(anna, 1);
  Player bert(port(), key);
  EXPECT_GT(enter(bert).MaxHp, 2 * forAnna);
}

TEST_F(WorldBossTest, whatWasDueWhileTheServerWasOffIsSettledAtItsStart) {
  setTable(RAID_RANKING_REWARD, "raid_id=1; type=GUILD; rank=1; reward_type=DIAMOND; reward_value=900");
  setTable(DIMENSION_TOWER, "available=y; region_id=1; rank_1_value=300; rank_2_value=300; rank_3_value=300");
  begin(false);
  const std::string annasKey = newKey("Anna");
  double hitPoints = 0;
  {
    Player anna(port(), annasKey), mid(port(), keyOf("mid"));
    hitPoints = enter(anna).MaxHp;
    enter(mid);
    strike(anna, 10);
    strike(mid, 20);
    mid.ask(RaidResultReqPacket{1, 1e9, false});
    mid.ask(TowerResultReqPacket{1, 30'000, false});
  }
  start();
  {
    Player anna(port(), annasKey);
    EXPECT_EQ(anna.state.WorldBossDamageProp->WeeklyDamage, 10);
    const WorldBossEnterResPacket entry = enter(anna);
    EXPECT_NEAR(entry.CurrentHp / entry.MaxHp, 1 - 30 / hitPoints, 0.001) << "his wounds have stayed";
    EXPECT_EQ(entry.RemainingDailyQuota, 0) << "the fight that was broken off has used an entry, too";
    strike(anna, 1e300);
  }

  server.reset();
  clock.step(8 * day);
  for (int starts = 0; starts < 2; ++starts) {
    start();
    Player anna(port(), annasKey), mid(port(), keyOf("mid"));
    EXPECT_EQ(prizes(anna), std::vector<double>({50}));
    EXPECT_EQ(prizes(mid), std::vector<double>({5, 7, 300, 900}));
    const WorldBossEnterResPacket entry = enter(anna);
    EXPECT_EQ(entry.CurrentHp, entry.MaxHp);
    EXPECT_EQ(entry.MyDailyDamage + entry.MyWeeklyDamage, 0);
    EXPECT_GT(entry.MyBestDamage, 0);
  }
}

TEST_F(WorldBossTest, aLonePlayerHasCompanyThatWaitsForHimAndFellsTheBossInTime) {
  begin(true);
  Player anna(port(), newKey("Anna"));
  EXPECT_GE(enter(anna).Participants.size(), 5);
  clock.step(5);
  EXPECT_TRUE(list(anna, LIVE_TOP5).Ranking.empty());
  strike(anna, 1);
  clock.step(1);
  EXPECT_EQ(list(anna, LIVE_TOP5).Ranking.size(), 5);

  strike(anna, 0);
  auto total = [&] {
    double sum = 0;
    for (const auto& user : list(anna, WEEKLY).Ranking) sum += user->WeeklyDamage;
    return sum;
  };
  // Waits until the total damage doesn't grow any more, because the boss has died.
  double before = 0;
  int turns = 0;
  for (double now = total(); now > before; now = total()) {
    ASSERT_LT(++turns, 500);
    before = now;
    clock.step(60);
  }
  EXPECT_GT(turns, 20) << "he lasts for a while";
  EXPECT_EQ(anna.ask(WorldBossEnterReqPacket()), ERROR);
}

}  // namespace
