#include "GrowingHero.h"

namespace {

using JewelPanels = GrowingHero;

TEST_F(JewelPanels, jewelsAreMadeWornMovedAndDismantled) {
  open("AWAKENING_JEWEL");
  game->play("give DIAMOND 4000; tap craftJewelBtn");
  EXPECT_EQ(account().Diamond, 4000);  // nothing is paid without stones
  game->play("give ITEM_ETHER_STONE 160; tap craftJewelBtn; tap craftJewelBtn; tap craftJewelBtn");
  game->play("tap menuList/TOPAZ; wait 0.1");
  EXPECT_EQ(game->text("UIAwakeningJewelCraft/row/Ability"), "5.0 ~ 100.0");
  game->play("tap craftJewelBtn; tap INVENTORY");
  EXPECT_EQ(account().Diamond, 0);
  EXPECT_EQ(game->text("jewelCountText"), "Jewels: 4/50");
  EXPECT_FALSE(game.isOn("jewel#3"));  // the topaz is on another tab

  game->play("await jewel#0/New; tap jewel");
  EXPECT_FALSE(game->find("jewel#0/New"));
  const Array<int32>& deck = store().GetJewelDeck(JewelType::RUBY, 0)->JewelInstanceIdList;
  game->play("tap equipJewelBtn; tap EquipJewelPopup/row#0; tap EquipJewelPopup/row#0");
  EXPECT_EQ(deck[0], 0);  // the second tap has taken it out again
  game->play("tap EquipJewelPopup/row#0; tap EquipJewelPopup/row#2; back");
  EXPECT_EQ(deck[0], 0);
  EXPECT_GT(deck[2], 0);
  EXPECT_GT(gainOf(BonusSource::Jewels), 0);
  EXPECT_TRUE(game->find("jewel#0/Equipped"));

  // Another preset doesn't use the jewel, but the jewel still can't be dismantled.
  game->play("tap preset2; tap jewel; tap dismantleJewelBtn");
  EXPECT_EQ(gainOf(BonusSource::Jewels), 0);
  EXPECT_TRUE(game->find("jewel#0/Lock"));
  EXPECT_FALSE(game->find("DismantleJewelCheck"));
  game->play("tap ALL; tap jewel#3; tap equipJewelBtn");
  EXPECT_FALSE(game->find("EquipJewelPopup"));

  game->play("tap dismantleJewelBtn; tap btnConfrim");
  EXPECT_EQ(game->text("jewelCountText"), "Jewels: 3/50");
  EXPECT_EQ(game->text("jewelAbility"), "-");
  EXPECT_GT(account().Diamond, 0);
  game->play("tap dismantleJewelBatchBtn; tap btnConfrim; tap kind#0; tap grade#4; tap btnConfrim");
  EXPECT_EQ(game->text("jewelCountText"), "Jewels: 1/50");
  EXPECT_EQ(PopupManager::Instance->GetPopupCount(), 1);

  game->play("tap preset1; tap worn#2; tap unEquipJewelBtn; await equipJewelBtn");
  EXPECT_EQ(deck[2], 0);
}

}  // namespace
