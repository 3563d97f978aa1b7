#include "player/challenge/Challenges.h"
#include "player/challenge/WorldBossContext.h"
#include "records/messages/LoginData.h"
#include "support/PlayerFixture.h"

namespace {

using WorldBossContextTest = PlayerFixture;
using Entry = WorldBossContext::Entry;

TEST_F(WorldBossContextTest, followsTheBossAndCountsHisReturnOnServerTime) {
  begin({});
  const WorldBossProperty& boss = worldBoss().WorldBossProp();
  auto state = [](WorldBossProperty state) { return std::make_shared<WorldBossProperty>(state); };
  received<ConnectWorldBossNotifyPacket>()({{state({1, 5, 5}), state({2, 80, 90}), nullptr}});
  received<WorldBossHpNotifyPacket>()({2, 70});
  EXPECT_EQ(std::tuple(boss.BossId, boss.CurrentHp, boss.MaxHp), std::tuple(2, 70, 90));

  EXPECT_EQ(raised(WorldBossContext::KilledEvent, [] { received<WorldBossKillNotifyPacket>()({}); }), 1);
  EXPECT_EQ(boss.CurrentHp, 70);
  setTime(serverTime().addDays(3));
  received<WorldBossKillNotifyPacket>()({state({2, 0, 90, {}, serverTime().addSeconds(60), "Anna"})});
  passTime(20);
  EXPECT_NEAR(worldBoss().RespawnSeconds(), 40, 0.01);

  received<WorldBossSpawnNotifyPacket>()({2, 500});
  EXPECT_FALSE(worldBoss().IsRespawning());
  EXPECT_EQ(std::tuple(boss.CurrentHp, boss.LastKillerUserName.str()), std::tuple(500, "Anna"));
}

TEST_F(WorldBossContextTest, keepsTheLiveListApartFromTheRankings) {
  using enum WorldBossRankingType;
  begin({});
  received<WorldBossRankingResPacket, PROTOCOL::WORLD_BOSS_LIVE_TOP5_RES>()({WEEKLY, {}, 3});
  EXPECT_EQ(worldBoss().LastReceivedRankingType(), LIVE_TOP5);
  received<WorldBossRankingResPacket>()({LIVE_TOP5, {}, 4});
  received<WorldBossRankingResPacket>()({DAILY, {}, 5});
  EXPECT_EQ(worldBoss().LastReceivedRankingType(), DAILY);
  auto rankIn = [](WorldBossRankingType type) { return worldBoss().LatestRanking(type).MyRank; };
  EXPECT_EQ(std::tuple(rankIn(LIVE_TOP5), rankIn(WEEKLY), rankIn(DAILY)), std::tuple(3, 0, 5));
}

TEST_F(WorldBossContextTest, anEntryComesBackUnlessTheFightBegins) {
  begin({{WORLD_BOSS, "boss_id=1; battle_id=77"}});
  store().AddContentQuota(std::make_shared<ContentQuotaProperty>(
      ContentQuotaProperty{1, static_cast<uint8>(worldBossEntries.type), 0, serverTime(), 2}));
  worldBoss().Enter(Entry::Free);
  EXPECT_EQ(worldBossEntries.left(), 2) << "without a connection";

  online();
  int32 battle = 0;
  Subscription fight = WorldBossContext::EnteredEvent.subscribe([&](int32 id) { battle = id; });
  auto leftAfter = [&](auto answer) {
    for (int taps = 0; taps < 2; ++taps) worldBoss().Enter(Entry::Free);
    EXPECT_EQ(worldBossEntries.left(), 1);
    heard<WorldBossEnterReqPacket>();
    say(answer);
    EXPECT_TRUE(comes([] { return !worldBoss().IsEntering(); }));
    return worldBossEntries.left();
  };
  EXPECT_EQ(leftAfter(WorldBossEnterFailPacket{PACKET_RESULT::ERROR}), 2);
  EXPECT_EQ(leftAfter(WorldBossEnterResPacket{.BossId = 9}), 2) << "a boss whom the tables don't know";
  EXPECT_EQ(battle, 0);
  EXPECT_EQ(leftAfter(WorldBossEnterResPacket{.BossId = 1, .MaxHp = 90, .MyBestDamage = 8}), 1);
  EXPECT_EQ(battle, 77);

  EXPECT_EQ(worldBoss().Session().MaxHp, 90);
  worldBoss().ClearSession();
  EXPECT_EQ(std::pair(worldBoss().Session().MaxHp, worldBoss().Session().MyBestDamage), std::pair(0., 8.));
}

}  // namespace
