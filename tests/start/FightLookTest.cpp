#include "battle/AttachedEffect.h"
#include "battle/Battle.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "player/Rules.h"
#include "start/RunningGame.h"
#include "widgets/UICharacterWidget.h"

namespace {

TEST(FightLook, introsComeAndGoAndADragonsBreathEnds) {
  RunningGame game("--account mid");
  game->play("fight; battle LEAGUE; await DuelStart; wait 2.5");
  EXPECT_EQ(game->text("heroPartyFrame/name"), player().UserName());
  EXPECT_EQ(game->text("enemyPartyFrame/name"),
            std::string(Battle::Instance->GetMonsterStorage(0)->UserName()));
  EXPECT_TRUE(game->text("enemyPartyFrame/score").starts_with("["));

  game->play("battle RAID; await BossWarning; wait 2.5");
  EXPECT_FALSE(game->find("BossWarning"));
  EXPECT_FALSE(game->find("DuelStart"));

  // On a dragon who doesn't fight, so that only the test switches.
  const char* breath = "Skill/eff_Dragon_FireBreath";
  Engine& engine = Battle::Instance->engine();
  Node& dragon = *engine.templates->make("Boss/BossDragon", engine.scene());
  const std::vector<Node*>& flames = dragon.find(breath)->children();
  AttachedEffect::SetEffectActive(dragon, "none of his", true);
  AttachedEffect::SetEffectActive(dragon, breath, true);
  AttachedEffect::SetEffectActive(dragon, breath, false);
  game->wait(0.6);
  EXPECT_EQ(flames.size(), 0u) << "switched off while it waited";
  AttachedEffect::SetEffectActive(dragon, breath, true);
  AttachedEffect::SetEffectActive(dragon, breath, true);
  game->wait(0.6);
  EXPECT_EQ(flames.size(), 1u);
  game->wait(1.5);
  EXPECT_EQ(flames.size(), 0u);
}

// The hero can't strike here, so that all monsters come and stay.
TEST(FightLook, monstersSurroundTheHeroInTheFreeMiddleOfTheScreen) {
  RunningGame game("--account max");
  game->play("fight");
  const Battle& battle = *Battle::Instance;
  DataGame::Instance->clientStoredData.AutoSkill = false;
  BattleUnit& hero = *battle.units(BattleTag::Character).front();
  game->comes(
      [&] {
        hero.SetBlock(1, false);
        hero.Heal(hero.BattleParam().Hp);
        return false;
      },
      12);

  const std::vector<BattleUnit*>& monsters = battle.units(BattleTag::Monster);
  ASSERT_GE(monsters.size(), 15u);
  int hidden = 0;
  for (const BattleUnit* monster : monsters) {
    float feet = battle.onCanvas(monster->getCenterPos()).y;
    EXPECT_TRUE(feet > -290 && feet < 230) << feet;
    hidden += std::ranges::any_of(monsters, [&](const BattleUnit* other) {
      return other != monster && (other->getCenterPos() - monster->getCenterPos()).length() < 0.3f;
    });
  }
  EXPECT_LE(hidden, 6);
  EXPECT_LT(std::abs(battle.onCanvas(hero.getCenterPos()).x), 100);
}

TEST(FightLook, aPreviewShowsOneFigureOfTheRightMount) {
  RunningGame game("--account new");
  game->play("fight");
  Engine& engine = Battle::Instance->engine();
  auto& preview = *engine.templates->make("UICharacterWidget", engine.scene())->get<UICharacterWidget>();
  using enum UICharacterWidget::Facing;
  for (const CostumeData& costume : tables().GetCostumeDatas(CostumeType::COSTUME))
    for (bool mounted : {true, false}) {
      preview.ChangeSkin(costume.Id, Left, mounted);
      int mount = mounted || int(costume.MountType) >= 4 ? int(costume.MountType) : 0;
      EXPECT_EQ(preview.figure()->node().name, "HeroFigure" + std::to_string(mount));
      EXPECT_TRUE(preview.figure()->skeleton().hasSkin(costume.Body)) << costume.Body;
      EXPECT_EQ(std::ranges::count_if(preview.node().children(), &Node::active), 1);
    }

  const Figure* last = preview.figure();
  preview.ChangeSkin(-7, Right, true);
  EXPECT_EQ(preview.figure(), last);
  preview.show(MountType::NONE, {}, Right);
  EXPECT_LT(preview.figure()->node().scale.x, 0) << "it keeps its side";
}

}  // namespace
