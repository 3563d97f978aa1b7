// Tests the entries and the rewards of the challenges.
#include "player/account/Deposits.h"
#include "player/challenge/Challenges.h"
#include "records/messages/WorldBoss.h"
#include "support/PlayerFixture.h"

namespace {

using ContentsTest = PlayerFixture;

constexpr const char* groceries =
    "id=5; idalias=ITEM_DIMENSION_STONE; item_type=GROCERY\n"
    "id=6; idalias=ITEM_TICKET; item_type=GROCERY";

void giveUses(ContentQuotaType type, int32 subType, int32 uses) {
  store().AddContentQuota(std::make_shared<ContentQuotaProperty>(
      ContentQuotaProperty{1, static_cast<uint8>(type), static_cast<uint8>(subType), serverTime(), uses}));
}

TEST_F(ContentsTest, dungeonsPayForTheBestStage) {
  begin({{DUNGEON, "region_id=1; available=y; ticket_item_type=GROCERY; ticket_item_id=6; ticket_value=2"},
         {DUNGEON_REWARD,
          "region_id=1; reward_type_1=GOLD; reward_value_1=10; reward_type_2=GROCERY; reward_id_2=5; "
          "reward_value_2=1\n"
          "region_id=1; reward_type_1=GOLD; reward_value_1=200; reward_type_2=GROCERY; reward_id_2=5; "
          "reward_value_2=20"},
         {GROCERY, groceries}});
  constexpr auto entrance = ContentQuotaType::DUNGEON_FREE_ENTRANCE;
  giveUses(entrance, 1, 5);
  own(6, 9);
  EXPECT_EQ(raised(Player::OnDungeonResult, [] { player().SweepDungeon(1, 3); }), 0);
  EXPECT_EQ(account().Gold, 30);
  for (int32 stage : {2, 1}) player().UpdateDungeonClear(1, stage);
  EXPECT_EQ(raised(Player::OnDungeonResult, [] { player().GetDungeonReward(1, 1, false); }), 1);
  EXPECT_EQ(account().Gold, 230);
  EXPECT_EQ(player().GetItemCount(5), 23);

  for (int32 count : {3, 0, -1}) player().SweepDungeon(1, count);
  EXPECT_EQ(player().GetQuotaLeft(entrance, 1), 2);
  for (int sweep = 0; sweep < 2; ++sweep) player().SweepDungeon(1, 1);
  EXPECT_EQ(player().GetItemCount(6), 1);
  EXPECT_EQ(account().Gold, 430);
  EXPECT_EQ(player().GetQuotaLeft(entrance, 1), 1) << "a sweep without tickets takes no entry";
}

TEST_F(ContentsTest, anEntryThatComesBackBringsItsTicketsAlong) {
  begin({{DUNGEON, "region_id=1; available=y; ticket_item_type=GROCERY; ticket_item_id=6; ticket_value=2"},
         {GROCERY, groceries}});
  giveUses(ContentQuotaType::DUNGEON_FREE_ENTRANCE, 1, 1);
  own(6, 3);
  auto left = [] {
    return std::tuple(entriesOf(BattleContentsType::DUNGEON, 1).left(), player().GetItemCount(6));
  };
  Change change;
  EXPECT_TRUE(takeEntry(BattleContentsType::DUNGEON, 1));
  EXPECT_EQ(left(), std::tuple(0, 1));
  Deposits::Instance->beginFight(change.receipt());
  Deposits::Instance->entryBack()();
  EXPECT_EQ(left(), std::tuple(1, 3));
}

TEST_F(ContentsTest, damageEarnsTiersAndRecords) {
  begin({{DEVIL_CHALLENGE_REWARD,
          "data_id=1; available=y; damage=100; reward_type_1=DIAMOND; reward_value_1=1\n"
          "data_id=1; available=y; damage=200; reward_type_1=DIAMOND; reward_value_1=10"},
         {RELIC_WAR, "group_id=1; region_id=1; available=y; challenge_reward=4"}});
  for (auto [damage, diamonds, best, grows] :
       {std::tuple(100, 0, 0, 0), {200, 1, 200, 1}, {201, 10, 201, 1}, {201, 10, 201, 0}, {150, 1, 201, 0}}) {
    account().Diamond = 0;
    EXPECT_EQ(raised(Player::OnDevilAbilityChanged,
                     [damage = damage] { player().GetDevilChallengeReward(1, damage, 1); }),
              grows);
    EXPECT_EQ(account().Diamond, diamonds) << damage;
    EXPECT_EQ(store().GetDevilChallenge(1) ? store().GetDevilChallenge(1)->MaxDamage : 0, best) << damage;
  }
  giveUses(ContentQuotaType::DEVILS_WORLD_FREE_ENTRANCE, 1, 1);
  sweepDevil(1);
  EXPECT_EQ(account().Diamond, 1 + 10) << "a sweep repeats the best fight, not the last one";

  account().Diamond = 0;
  for (double damage : {50, 20}) player().UpdateRelicWarDamaga(1, damage);
  const RelicWarProperty& relic = *store().GetRelicWar(1);
  EXPECT_EQ(std::tuple(relic.CurrentDamage, relic.MaxDamage, relic.TotalDamage), std::tuple(20, 50, 70));
  EXPECT_EQ(account().Diamond, 8);
}

constexpr const char* shares =
    "enable=y; damage=650; reward_type=DIAMOND; reward_value=9\n"
    "enable=y; damage=100; reward_type=DIAMOND; reward_value=1";

TEST_F(ContentsTest, theWorldBossHearsOnceASecondAndPaysOnce) {
  begin({{WORLD_BOSS_CHALLENGE_REWARD, shares}});
  online();
  player().AddWorldBossDamage(1);
  player().StartWorldBossDamageBatching(3);
  for (double damage : {100, 200, -5, 300}) player().AddWorldBossDamage(damage);
  EXPECT_EQ(heard<WorldBossDamageReqPacket>().Damage, 600);
  frames(70);
  player().AddWorldBossDamage(50);
  player().StopWorldBossDamageBatching();
  EXPECT_EQ(heard<WorldBossDamageReqPacket>().Damage, 50);
  for (int end = 0; end < 2; ++end) player().GiveWorldBossParticipationReward();
  EXPECT_EQ(account().Diamond, 9);
}

TEST_F(ContentsTest, aFightWithTheWorldBossPaysTheSameIfTheGameEndsInIt) {
  begin({{WORLD_BOSS_CHALLENGE_REWARD, shares}});
  giveUses(ContentQuotaType::WORLD_BOSS_CHALLENGE, 0, 9);
  online();
  for (bool gameEnds : {false, true})
    for (auto [damage, entries, diamonds] : {std::tuple(0, 0, 0), {99, 1, 0}, {650, 1, 9}}) {
      const int32 before = worldBossEntries.left();
      account().Diamond = 0;
      {
        Change change;
        EXPECT_TRUE(worldBossEntries.spend(change, "UQ, WBE, cur:{0}"));
        Deposits::Instance->beginFight(change.receipt());
      }
      player().StartWorldBossDamageBatching(3);
      for (int half = 0; half < 2; ++half) {
        player().AddWorldBossDamage(damage / 2.);
        frames(31);
      }
      if (!gameEnds) player().GiveWorldBossParticipationReward();
      for (int login = 0; login < 2; ++login) Deposits::Instance->entryBack()();  // as the next login does
      EXPECT_EQ(std::tuple(before - worldBossEntries.left(), account().Diamond),
                std::tuple(entries, diamonds))
          << damage << (gameEnds ? ", and the game ends" : "");
    }
}

TEST_F(ContentsTest, dimensionsArePlunderedAndDeveloped) {
  begin({{DIMENSION_PLUNDER,
          "region_id=1; max_level=3; base_cost=100; level_up_cost=50; base_reward=100; level_up_reward=10; "
          "random_reward_ratio=0.2\n"
          "region_id=2; base_reward=1000"},
         {GROCERY, groceries}});
  for (int32 dimension : {1, 2}) giveUses(ContentQuotaType::DIMENSION_PLUNDER, dimension, 3);
  player().PlunderDimensionResources(1);
  EXPECT_EQ(player().GetItemCount(5), 0);

  player().DimensionUnlocked(1);
  account().Diamond = 400;
  player().DevelopDimension(1, 9);
  EXPECT_EQ(told(), "TEXT_NOTIFICATION_NOT_ENOUGH_DIAMOND");
  EXPECT_EQ(account().Diamond, 150);
  player().DimensionUnlocked(1);
  EXPECT_EQ(store().GetDimensionPlunder(1)->Level, 2);

  chance().script({0, 0.9999, 0});
  player().PlunderDimensionResources(1);
  EXPECT_EQ(player().GetItemCount(5), 120);
  player().PlunderDimensionResourcesAll();
  EXPECT_EQ(player().GetItemCount(5), 120 + 144 + 120);
  told();
  player().PlunderDimensionResources(1);
  EXPECT_EQ(told(), "TEXT_NOTIFICATION_NOT_ENOUGH_CONTENTQUOTA");
}

}  // namespace
