#include "app/Amounts.h"
#include "battle/Battle.h"
#include "engine/Engine.h"
#include "player/PlayerAccess.h"
#include "player/quests/QuestState.h"
#include "player/territory/Buildings.h"
#include "support/RunningGame.h"

TEST(Territory, theGuideLeadsToTheFarmWhoseTaxGrowsWhileTheGameIsClosed) {
  RunningGame game("--account new");
  game->play(
      "server quest new TUTORIAL_CONSTRUCT_FARM; arrive; give DIAMOND 100; follow; await "
      "DialoguePopup/next");
  while (game->find("DialoguePopup")) game->play("tap DialoguePopup/btnAction; wait 0.5");
  game->play("follow; await TerritoryConstructionPopup");
  game->play("tap itemList/row#2; wait 0.2");
  EXPECT_FALSE(game->find("TerritoryBuildingPopup")) << "the market waits for the farm";

  game->play("follow; await TerritoryBuildingPopup; follow; wait 0.2");
  EXPECT_EQ(buildingLevel(farmBuilding), 1);
  EXPECT_FALSE(game->find("TerritoryBuildingPopup") || game->find("TerritoryConstructionPopup"));
  EXPECT_TRUE(player().NewlyBuildingList.empty()) << "it was shown on the map";
  EXPECT_TRUE(player().GetTutorialQuestReward());
  game->play("back; arrive; tap btnTerritory; wait 0.2");
  EXPECT_FALSE(game->find("TerritoryConstructionPopup")) << "the guide has gone on";

  game.restartAfter(3);
  game.arrive();
  const int64 poor = account().Diamond;
  game->play("tap btnTerritory; tap taxBtn; tap btnGetAll; wait 0.2");
  EXPECT_GE(account().Diamond - poor, 3 * 60);
  EXPECT_FALSE(game.isOn("TerritoryTaxPopup/btnGetAll"));
}

TEST(Territory, theGuideAsksForAHigherLevelWhenABuildingCanReachIt) {
  RunningGame game("--account new");
  game->play("server quest new 216; arrive; give DIAMOND 10000");
  DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::PrologueTalkOver] = true;
  ASSERT_TRUE(player().LevelUpBuilding(farmBuilding, 1));
  game->play("tap btnTerritory; tap castle/Button; tap purchaseBtn; tap levelUpBtn; wait 0.5");
  EXPECT_EQ(buildingLevel(castleBuilding), 1) << "a double tap doesn't buy the next level";
  ASSERT_TRUE(player().GetTutorialQuestReward());
  game->play("wait 0.2");
  const int32 quest = player().OngoingTutorialQuestId;
  ASSERT_TRUE(quest) << "it is done before the player has levelled up anything";
  game->play("tap levelUpBtn; wait 0.2");
  EXPECT_TRUE(isReached(quest));
}

TEST(Territory, aNewRulerHiresHisFirstSoldier) {
  RunningGame game("--account new");
  game.arrive();
  DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::PrologueTalkOver] = true;
  game->play("stage 16; give GOLD 1e9; arrive; battle HUNTING; arrive; tap btnTerritory; tap soldierBtn");
  game->play("tap Button_Purchase; tap Button_Equip; await Button_Disabled");
  EXPECT_EQ(Battle::Instance->GetTerritorySoldierCount(), 1);
}

TEST(Territory, aDoubleTapThatHiresASoldierBuysNoLevel) {
  RunningGame game("--account new");
  game.arrive();
  DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::PrologueTalkOver] = true;
  const int32 needed = tables().GetTerritorySoldierDatas()[0].EquipmentCollectionId;
  store().AddEquipmentCollection(std::make_shared<EquipmentCollectionProperty>(
      EquipmentCollectionProperty{player().UserNo(), static_cast<uint8>(CollectionType::EQUIPMENT), needed}));
  game->play("stage 16; give GOLD 1e9; arrive; tap btnTerritory; tap soldierBtn");
  game->play("tap Button_Purchase; tap Button_LevelUp; wait 1");
  EXPECT_EQ(player().GetTerritorySoldierLevelSum(), 0);
  game->play("tap Button_LevelUp; wait 0.2");
  EXPECT_EQ(player().GetTerritorySoldierLevelSum(), 1);
}

TEST(Territory, theCastleOpensLevelsAndSoldiersJoinTheHunt) {
  RunningGame game("--account mid");
  game->play("arrive; battle HUNTING; give DIAMOND 1000000; give GOLD 1e9; tap btnTerritory");
  game->play("tap objList/farm/Button; wait 0.2");
  const int32 level = buildingLevel(castleBuilding);
  EXPECT_FALSE(game.isOn("levelUpBtn")) << "no building grows beyond the castle";
  game->play("tap leftArrowBtn; wait 0.2");
  EXPECT_FALSE(game->find("leftArrowBtn") || game.isOn("levelUpBtn"));

  game->play("back; stage 880; tap objList/castle/Button; wait 0.2");
  const double power = account().BattlePower;
  game->play("tap levelUpBtn; wait 0.2; tap rightArrowBtn; tap levelUpBtn; wait 0.2; back");
  EXPECT_EQ(buildingLevel(castleBuilding), level + 1);
  EXPECT_EQ(buildingLevel(farmBuilding), level + 1);
  EXPECT_GT(account().BattlePower, power);

  const int32 out = store().GetHeroEquippedCount(CreatureType::SOLDIER);
  ASSERT_TRUE(game->comes([out] { return Battle::Instance->GetTerritorySoldierCount() == out; }));
  const int32 levels = player().GetTerritorySoldierLevelSum();
  game->play("tap soldierBtn; tap Button_Equip; tap Button_LevelUp; wait 0.5");
  EXPECT_EQ(Battle::Instance->GetTerritorySoldierCount(), out + 1);
  EXPECT_EQ(player().GetTerritorySoldierLevelSum(), levels + 1);
  const BattleUnit& sentOut = *Battle::Instance->GetBattleUnit(BattleTag::Character, out + 1);
  EXPECT_EQ(game->await("itemList/row/Abilities").children()[0]->get<Label>()->text(),
            "Damage +" + ToDamageString(sentOut.PlayBattleParam().Damage));
  game->play("tap Button_UnEquip; wait 0.2");
  EXPECT_EQ(Battle::Instance->GetTerritorySoldierCount(), out);

  EXPECT_EQ(Battle::Instance->engine().scene().dim, 0) << "the land hides the fight";
  game->play("back; back; wait 0.2");
  EXPECT_EQ(Battle::Instance->engine().scene().dim, 1);
}
