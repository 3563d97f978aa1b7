#include "app/Popup.h"
#include "battle/AttachedEffect.h"
#include "battle/Battle.h"
#include "battle/MovingLineEffect.h"
#include "battle/Soldier.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/text/Markup.h"
#include "player/PlayerAccess.h"
#include "player/challenge/WorldBossContext.h"
#include "records/StateRules.h"
#include "support/RunningGame.h"
#include "widgets/UICharacterWidget.h"
#include "widgets/WorldBossParticipantWidget.h"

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

  // This dragon doesn't fight, so that only the test switches its flames.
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

// In the first part, the hero can't attack and is healed, so all monsters come and stay.
TEST(FightLook, crowdsStayInTheFreeMiddleOfTheScreen) {
  RunningGame game("--account max");
  game.arrive();
  const Battle& battle = *Battle::Instance;
  DataGame::Instance->clientStoredData.AutoSkill = false;
  Soldier& hero = *battle.GetCharacter();
  game->comes(
      [&] {
        hero.SetBlock(1, false);
        hero.Heal(hero.BattleParam().Hp);
        return false;
      },
      12);

  const std::vector<BattleUnit*>& monsters = battle.units(BattleTag::Monster);
  ASSERT_GE(monsters.size(), 15u);
  for (const BattleUnit* monster : monsters) {
    float feet = battle.onCanvas(monster->getCenterPos()).y;
    EXPECT_TRUE(feet > -290 && feet < 330) << feet;
  }
  EXPECT_LT(std::abs(battle.onCanvas(hero.getCenterPos()).x), 100);

  game->play("battle DEFENSIVE_BATTLE");
  ASSERT_TRUE(game->comes([&] {
    return battle.BattleContentsType() == BattleContentsType::DEFENSIVE_BATTLE && !monsters.empty();
  }));
  std::map<float, int> lanes;
  for (const BattleUnit* monster : monsters) ++lanes[monster->getCenterPos().y];
  for (auto [height, walkers] : lanes) EXPECT_EQ(walkers, 2) << height;
  EXPECT_TRUE(game->comes([&] { return battle.NumberOfMonsterKills() >= 10; }, 25)) << "with his sword alone";
}

TEST(FightLook, soldiersHuntAlongAndTheirKillsAreListed) {
  RunningGame game("--account new");
  game.arrive();
  std::vector<int32> soldiers;
  for (const TerritorySoldierData& row : tables().GetTerritorySoldierDatas()) {
    bool sentOut = row.CreatureId % 2 == 0;
    store().Add(std::make_shared<HeroProperty>(HeroProperty{.UserNo = account().UserNo,
                                                            .Type = uint8(CreatureType::SOLDIER),
                                                            .DataId = row.CreatureId,
                                                            .Level = 1,
                                                            .EquipState = sentOut}));
    if (sentOut) soldiers.push_back(row.CreatureId);
  }
  game->play("battle HUNTING; await btnSoldierInfo; wait 1");
  const Battle& battle = *Battle::Instance;
  game->play("tap btnSoldierInfo; wait 0.1");
  const std::vector<Node*>& rows = game->await("SoldierPlayInfoPopup/itemList").children();
  ASSERT_EQ(std::ranges::count_if(rows, &Node::active), std::ssize(soldiers));

  // During the fight, the list counts the monsters that each soldier kills.
  int32 last = soldiers.back(), before = battle.GetTerritorySoldierKillCount(last);
  EXPECT_TRUE(game->comes([&] {
    int32 kills = battle.GetTerritorySoldierKillCount(last);
    return kills > before &&
           rows.back()->child("Info")->get<Label>()->text() ==
               formatText("{0}: {1}", GetText(tables().GetCreature(last)->NameAlias), kills);
  }));
}

TEST(FightLook, othersStandAroundTheWorldBossAndLeaveWithHim) {
  RunningGame game("--account max");
  game.arrive();
  WorldBossEnterResPacket entry;
  for (int16 i = 0; i < 14; ++i) {
    auto other = std::make_shared<WorldBossParticipantInfo>();
    other->UserName = "Friend" + std::to_string(i);
    other->GuildName = i % 2 ? "Owls" : "";
    other->CostumeId = static_cast<int16>(3 * i);
    other->Mounted = i % 3 == 0;
    entry.Participants.push_back(other);
  }
  worldBoss().SetSessionContext(entry);
  Battle& battle = *Battle::Instance;
  auto figures = [&] {
    std::vector<Character*> found;
    for (Node* node : battle.Earth().children())
      if (auto* figure = node->get<Character>();
          figure && node->active() && !figure->IsPlayer() && !figure->IsTerritorySoldier())
        found.push_back(figure);
    return found;
  };
  auto names = [] {
    std::vector<std::string> found;
    for (Node* node : Popup::canvasNearest().children())
      if (auto* label = node->get<Label>();
          label && node->active() && label->text().find("Friend") != std::string::npos)
        found.push_back(label->text());
    return found;
  };
  battle.ChallengeBoss(BattleContentsType::WORLD_BOSS,
                       tables().GetFirstIdForBattleContents(ContentsType::WORLD_BOSS));
  ASSERT_TRUE(game->comes([&] { return figures().size() == 10; }));
  ASSERT_EQ(names().size(), 10u);
  EXPECT_EQ(names()[0], "Friend0");
  EXPECT_EQ(names()[1], "<color=#FFD800>[Owls]</color>\nFriend1");
  EXPECT_EQ(battle.GetBattleUnitCount(BattleTag::Character), 1);

  // The first of these players has no costume and so no mount. This player's figure attacks and rests even
  // before the fight has begun.
  const Skeleton& first = figures()[0]->node().child("0")->get<Figure>()->skeleton();
  EXPECT_TRUE(game->comes([&] { return first.current().starts_with("attack"); }, 0.5));
  EXPECT_TRUE(game->comes([&] { return first.current() == "idle"; }, 0.9));
  EXPECT_FALSE(battle.InBattle());

  game->play("battle HUNTING; wait 2");
  EXPECT_TRUE(figures().empty());
  EXPECT_TRUE(names().empty());
}

TEST(FightLook, speedLinesRunUntilTheyAreHiddenAndALabelNamesItsPlayer) {
  RunningGame game("--account new");
  game.arrive();
  Engine& engine = Battle::Instance->engine();
  auto lines = [] {
    return std::ranges::count(Popup::canvasNearest().children(), "WorldEffect/SpeedLine", &Node::name);
  };
  auto& effect = engine.scene().addChild("Speed").add<MovingLineEffect>();
  game->wait(0.5);
  EXPECT_EQ(lines(), 0);
  effect.Scrolling = true;
  game->wait(2.1);  // one or two lines, four times a second
  EXPECT_TRUE(lines() >= 7 && lines() <= 18) << lines();
  effect.HideEffect();
  game->wait(0.5);
  EXPECT_EQ(lines(), 0);

  Node& label = *engine.templates->make("WorldBossParticipantWidget", engine.scene());
  auto& widget = *label.get<WorldBossParticipantWidget>();
  EXPECT_EQ(widget.GetUserNo(), 0);
  WorldBossParticipantInfo other;
  other.UserNo = 7;
  for (auto [guild, shown] : {std::pair("Owls", "[Owls]"), {"", ""}}) {
    other.UserName = "<b>Ann", other.GuildName = guild;
    widget.SetData(other);
    EXPECT_EQ(label.child("guildLabel")->get<Label>()->text(), shown);
    EXPECT_EQ(label.child("nameLabel")->get<Label>()->text(), literal("<b>Ann"));
  }
  EXPECT_EQ(widget.GetUserNo(), 7);

  widget.PlayAttackMotion();  // without a figure, nothing happens
  Figure& figure = *engine.templates->make("HeroFigure0", label)->get<Figure>();
  widget.PlayAttackMotion();
  EXPECT_EQ(figure.skeleton().current(), "attack1");
  EXPECT_TRUE(game->comes([&] { return figure.skeleton().current() == "idle"; }, 3));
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
