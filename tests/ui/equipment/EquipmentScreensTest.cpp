#include "player/equipment/Pieces.h"
#include "player/growth/Bonuses.h"
#include "support/RunningGame.h"

namespace {

constexpr auto knight = CreatureType::KNIGHT;

EquipmentProperty& piece(int32 id) { return *ownedPiece(*tables().GetEquipmentData(id)); }
int32 wornCostume() { return store().GetEquippedCostumeId(CostumeType::COSTUME); }

}  // namespace

TEST(Equipment, aNewPlayerIsLedToHisFirstSkillAndWeapon) {
  RunningGame game;
  game->play("fight");
  auto quest = [] { return static_cast<int32>(player().GetCurrentTutorialQuestId()); };
  auto followTo = [&](int32 goal) {
    for (int taps = 0; taps < 2400 && quest() < goal; ++taps) {
      // If the guide's hand isn't shown, the keeper, the chat or a message about a new system covers the
      // screen.
      if (game->find(Script::guidePointer))
        game->play("follow");
      else if (game->find("DialoguePopup/next"))
        game->tap("DialoguePopup/btnAction");
      else if (game->find("popupChatting") || game->find("ConfirmPanel"))
        game->play("back");
      game->wait(0.5);
    }
    return quest();
  };

  ASSERT_EQ(followTo(2015), 2015);
  EXPECT_TRUE(player().IsEquippedSkill(SkillType::ACTIVE, 3));
  EXPECT_GE(player().GetTotalSkillLevel(), 1);

  ASSERT_EQ(followTo(2021), 2021);
  int worn = 0, steps = 0;
  for (const auto& [id, weapon] : *store().GetEquipmentDict(EquipmentType::MAIN_WEAPON, knight)) {
    worn += weapon->EquipState;
    steps += weapon->EnhancementStep;
  }
  EXPECT_EQ(worn, 1);
  EXPECT_GE(steps, 1);
}

TEST(Equipment, isEnhancedMergedCollectedAndWorn) {
  RunningGame game;
  game->play("arrive; give EQUIPMENT 1001 11; give EQUIPMENT 1004 1");
  game->play("tap btnMainMenu; tap menuObjList/EQUIPMENT");

  // Merging all pieces would use up copies that they still need for enhancements, so the game asks first.
  game->play("tap btnSynthesizeAll; await CommonPopup; back; tap autoSynthesis; await CommonPopup; back");
  EXPECT_EQ(piece(1001).Count, 11);

  // Four copies can enhance a piece, but are too few to merge. After the piece's last step, five are merged
  // without a question.
  game->play("tap SHIELD; give EQUIPMENT 2001 4; wait 0.1");
  EXPECT_FALSE(game.isOn("btnSynthesizeAll"));
  piece(2001).EnhancementStep = highestStep;
  game->play("give EQUIPMENT 2001 1; wait 0.1; tap btnSynthesizeAll; tap WEAPON");
  EXPECT_EQ(piece(2001).Count, 0);

  game->play("tap itemList/row/detailBtn; tap synthesisBtn");
  EXPECT_EQ(piece(1001).Count, 1);
  EXPECT_EQ(piece(1002).Count, 2);

  // The battle power counts every step at once, even if the held button asks for more tries than there are
  // copies.
  for (int copies : {20, 20}) {  // one copy is left from before, so the first hold has 21
    game->give("EQUIPMENT 1001", copies);
    game->play("hold enhanceBtn 2; wait 0.1");
    EXPECT_EQ(piece(1001).Count, 0);
    const double felt = account().BattlePower;
    Player::OnStatChanged();
    EXPECT_EQ(account().BattlePower, felt);
  }

  // The arrows skip pieces that the player doesn't own.
  game->play("tap rightArrowBtn; tap rightArrowBtn; tap equipBtn; wait 0.1");
  EXPECT_TRUE(piece(1004).EquipState);
  EXPECT_FALSE(game->find("rightArrowBtn"));
  game->play("tap leftArrowBtn");

  // The second collection, whose reward is a rider's costume, only needs one more step of one piece.
  const EquipmentCollectionData& collection =
      *tables().GetEquipmentCollectionData(CollectionType::EQUIPMENT, 2);
  for (int32 id : collection.EquipmentIdList) {
    player().UpdateEquipmentCount(tables().GetEquipmentData(id)->EquipmentType, knight, id, 40);
    piece(id).EnhancementStep = collection.EnhancementStep - (id == 1002);
  }
  game->wait(0.1);
  const std::string promise = game->text("equipValue");  // "Damage 20 -> <color=yellow>25</color>"
  while (piece(1002).EnhancementStep < collection.EnhancementStep && piece(1002).Count > 0)
    game->tap("enhanceBtn");
  game->wait(0.1);
  std::string damage, kept;
  std::istringstream(game->text("equipValue")) >> damage >> kept;
  EXPECT_NE(promise.find('>' + kept + '<'), std::string::npos) << promise << " but " << kept;
  game->play("back; tap EQUIPMENT_COLLECTION; wait 0.2; tap row#1/rewardBtn; tap row#1/Button_Equip");
  EXPECT_EQ(wornCostume(), collection.CostumeId);
  game->tap("row#1/Mount");
  EXPECT_FALSE(player().GetMainHero()->Mounted);
  const std::string shown = game->text("row#1/ability");
  double counted = 0;  // the bonuses that the fight counts
  forEachBonus(store(), BonusSource::EquipmentCollections, [&](auto, AbilityType ability, double value) {
    if (ability == collection.AbilityType) counted += value;
  });
  EXPECT_TRUE(shown.ends_with(formatText("+{0:N2}%", counted))) << shown << " but " << counted;

  EXPECT_FALSE(game.isOn("row#1/levelUpBtn"));
  game->give("ITEM_REFINING_STONE", collection.BaseCost);
  game->play("wait 0.5; tap row#1/levelUpBtn; wait 0.1");
  EXPECT_EQ(game->text("row#1/level"), "Lv.1");

  // The costume of a league can't be bought before the player has reached that league.
  game->play("tap EQUIPMENT_COSTUME; wait 0.1");
  EXPECT_FALSE(game->find("UIEquipmentCostumeLeague/row#1/Button_InGamePurchase"));
  game->play("back; stage 50; arrive; give DIAMOND 3000; tap btnMainMenu; tap EQUIPMENT_COSTUME");
  const int64 before = account().Diamond;
  game->play("tap row#1/Button_InGamePurchase; tap btnConfrim; tap row#1/Button_Equip");
  EXPECT_NEAR(before - account().Diamond, 3000, 50) << "but for what monsters drop";
  EXPECT_EQ(wornCostume(), 2);
  game->play("tap SPECIAL; wait 0.1");
  EXPECT_TRUE(game->text("UIEquipmentCostumeSpecial/row/Locked").starts_with("Unlocks at: Battle power"));
  EXPECT_EQ(game->text(formatText("UIEquipmentCostumeSpecial/row#{0}/Locked",
                                  tables().GetShopDatas(ShopType::SHOP_COSTUME_SPECIAL).size())),
            "On sale at the festival");

  // Copies of other pieces are merged into the next better piece. There is none for the best piece, so its
  // copies become blood stones.
  game->play("tap EQUIPMENT_EQUIPMENT; give EQUIPMENT 1024 5; tap itemList/row#23/detailBtn");
  game->play("tap synthesisBtn; back");
  EXPECT_EQ(piece(1024).Count, 5) << "he is asked before";
  game->play("tap synthesisBtn; tap CommonPopup/OK");
  EXPECT_EQ(groceries("ITEM_BLOOD_SOTNE", 0).owned(), 1);
  EXPECT_EQ(piece(1024).Count, 0);
  EXPECT_FALSE(game.isOn("synthesisBtn"));
}

TEST(Equipment, specialRingsShowTheirMaterials) {
  RunningGame game;
  game->play("arrive; open UIEquipmentSpecialRing; wait 0.1");
  EXPECT_EQ(game->text("advancedSoulPowderCount"), "0");
  game->play("give ITEM_ADVANCED_SOUL_POWDER 1200; give ITEM_ADVANCED_GRINDING_STONE 7; wait 0.1");
  EXPECT_EQ(game->text("advancedSoulPowderCount"), "1,200");
  EXPECT_EQ(game->text("advancedGrindingStoneCount"), "7");
  game->tap("btnHelp");
  EXPECT_EQ(game->text("HelpPopup/Name"), "Special orbs");
}
