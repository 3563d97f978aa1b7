#include "app/ObjectPool.h"
#include "battle/Enemy.h"
#include "battle/MonsterSpawner.h"
#include "battle/Soldier.h"
#include "engine/Templates.h"
#include "engine/motion/Figure.h"
#include "player/PlayerAccess.h"
#include "support/RunningGame.h"
#include "tables/CommonData.h"
#include "ui/fight/BattleWidget.h"

namespace {

void enter(RunningGame& game, BattleContentsType mode) {
  game->startBattle(mode);
  ASSERT_TRUE(game->comes(
      [=] { return Battle::Instance->BattleContentsType() == mode && Battle::Instance->InBattle(); }));
}

Node& make(const char* name, Node& parent) { return *parent.engine().templates->make(name, parent); }

TEST(Bosses, fieldBossesComeInTurnAndTheWideBarNamesThem) {
  for (auto [stage, creature] : {std::pair(1, 5001), {31, 5031}, {32, 5001}, {62, 5031}})
    EXPECT_EQ(MonsterSpawner::getBossMonsterId(stage), creature);

  RunningGame game("--account mid");
  enter(game, BattleContentsType::PROMOTION);
  Battle& battle = *Battle::Instance;
  make("BossHpSlider", battle.engine().scene()).name = "bar";
  game->wait(0.01);
  EXPECT_EQ(game->text("bar/nameText"), GetText("TEXT_SUM_OF_BOSS_HP"));

  enter(game, BattleContentsType::DUNGEON);
  for (int32 stage = 1; stage <= 31; ++stage) {
    const std::string& address = tables().GetCreature(MonsterSpawner::getBossMonsterId(stage))->Template;
    ObjectPool::Instance->CreatePool(address, 1);
    ASSERT_TRUE(game->comes([&] { return ObjectPool::Instance->GetPoolCount(address) > 0; })) << address;
  }
  battle.spawner().SummonFieldBoss(32);
  BattleUnit& boss = *battle.units(BattleTag::Monster).back();
  EXPECT_EQ(boss.CreatureId(), 5001);
  EXPECT_LT(boss.node().scale.x, 0) << "he is drawn looking to the right, and faces the hero";
  game->wait(0.01);
  EXPECT_TRUE(game->text("bar/nameText").starts_with("Villain no.")) << game->text("bar/nameText");
}

TEST(Bosses, oneWithTheFigureOfAHeroWalksAndLeavesWithoutPaying) {
  RunningGame game("--account new");
  game.arrive();
  Battle& battle = *Battle::Instance;
  Node& node = make("Boss/BossKnight", battle.Earth());
  auto& boss = *node.get<RaidBossForCharacter>();
  boss.ResetPos({3, 0});
  boss.Init(CreatureType::RAID_BOSS, 3101, battle.StageNo, true, 0);
  EXPECT_LT(node.scale.x, 0);
  boss.ChangeState(CreatureState::MOVE);
  EXPECT_EQ(node.get<Figure>()->skeleton().current(), "walk");
  const double gold = account().Gold;
  boss.ChangeState(CreatureState::DEAD);
  EXPECT_TRUE(boss.isUntagged());
  EXPECT_EQ(account().Gold, gold);
}

TEST(Bosses, theTowerCountsDownToNoneAndACurseFromTen) {
  RunningGame game("--account max");
  enter(game, BattleContentsType::TOWER);
  const Battle& battle = *Battle::Instance;
  EXPECT_TRUE(bossLine(battle).ends_with(" x10")) << bossLine(battle);
  ASSERT_TRUE(game->comes([&] { return battle.NumberOfMonsterKills() > 10; }));
  EXPECT_TRUE(bossLine(battle).ends_with(" x0")) << bossLine(battle);

  Node& curse = make("BloodCurseInfo", battle.engine().scene());
  game->wait(3.5);
  EXPECT_EQ(game->text("BloodCurseInfo/countText"), "7");
  EXPECT_EQ(curse.find("descText")->opacity, 0);
  curse.setActive(false);
  curse.setActive(true);
  game->wait(0.1);
  EXPECT_EQ(game->text("BloodCurseInfo/countText"), "10");
  EXPECT_EQ(curse.find("descText")->opacity, 1);
}

}  // namespace
