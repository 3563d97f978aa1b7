#include "app/Amounts.h"
#include "player/equipment/Pieces.h"
#include "player/shop/DrawKinds.h"
#include "player/shop/Summons.h"
#include "support/RunningGame.h"
#include "ui/shop/DrawLevels.h"
#include "ui/shop/DrawResult.h"
#include "ui/shop/SummonerDialoguePopup.h"

namespace {

constexpr DrawType weapons = DrawType::DRAW_WEAPON;

int64 spareWeapons() {
  int64 count = 0;
  for (const EquipmentData& row : tables().GetEquipmentData(EquipmentType::MAIN_WEAPON))
    if (auto piece = ownedPiece(row)) count += piece->Count;
  return count;
}

void haveDiamonds(int64 count) { player().UpdateMoney(0, count - account().Diamond); }

}  // namespace

TEST(Summon, drawsUntilTheDiamondsRunOut) {
  RunningGame game;
  game->play("arrive; tap btnShop");
  EXPECT_EQ(game->await("SummonerDialoguePopup").opacity, 1);
  for (int line = 0; line < 3; ++line) game->tap("SummonerDialoguePopup/btnAction");
  EXPECT_FALSE(game->find("SummonerDialoguePopup"));

  game->play("tap menuList/ACCESSORY; tap menuList/EQUIPMENT; tap menuList/ACCESSORY; wait 0.1");
  EXPECT_EQ(game->text("UIShopDraw/row/title"), "Weapons") << "jewellery isn't open yet";
  haveDiamonds(200);
  game->tap("drawBtn1");
  EXPECT_FALSE(game->find("EquipmentDrawResult"));

  const int64 price =
      whole(player().GetDrawPrice(*summonEntry(weapons, summonOf(weapons)->ShopDataId2)).amount);
  // Returns how many draws the diamonds pay for. The few diamonds that monsters drop don't change that.
  auto drawsLeft = [&] { return account().Diamond / price; };

  // One draw by hand, then automatic draws with money for two.
  haveDiamonds(3 * price);
  game->play("tap drawBtn2; wait 3");
  EXPECT_EQ(spareWeapons(), 30);
  int64 shown = 0;
  for (const Node* card : game->await("EquipmentDrawResult/itemList").children())
    if (card->active()) shown += std::stoi(card->find("Count")->get<Label>()->text().substr(1));
  EXPECT_EQ(shown, 30);
  game->play("tap toggleAutoDraw; tap btnDraw; wait 3");
  EXPECT_EQ(spareWeapons(), 90);
  EXPECT_EQ(drawsLeft(), 0);
  EXPECT_EQ(game->text("textAutoDrawCount"), "Repeated: 2");
  EXPECT_TRUE(game.isOn("btnDraw"));

  // If the player closes the window before the cards of the next draw are shown, they keep its pieces, and no
  // further draw is made.
  haveDiamonds(10 * price);
  game->play("tap btnDraw; wait 0.2; back; wait 3");
  EXPECT_EQ(drawsLeft(), 8);
  EXPECT_EQ(spareWeapons(), 150);

  // The draws have raised the summon level. The gift for that can be claimed once.
  EXPECT_EQ(game->text("drawLevel"), "Lv.2");
  const int32 firstLevel = summonOf(weapons)->ShopDataId2;
  EXPECT_EQ(summonEntry(weapons, firstLevel)->DataId, firstLevel + 1) << "the next draw has its better odds";
  haveDiamonds(0);
  game->play("tap rewardBtn; tap Button_Reward; tap Button_Reward");
  EXPECT_EQ(account().Diamond / whole(drawLevelStep(weapons, 1)->Reward.Value), 1);
  EXPECT_FALSE(isGiftWaiting(weapons));
  game->play("back");

  // One more level unlocks the second gown.
  game->tap("costumeBtnList/gown#1");
  EXPECT_NE(account().GoddessNo, 2);
  haveDiamonds(2 * price);
  game->play("tap row#1/drawBtn2; wait 1; tap btnDraw; wait 1; back; tap costumeBtnList/gown#1");
  EXPECT_EQ(account().GoddessNo, 2);
  game->tap("summonerBtn");
  EXPECT_EQ(game->text("SummonerDialoguePopup/text"), GetText("TEXT_SUMMONER_COSTUME_2"));
  game->tap("SummonerDialoguePopup/btnAction");

  // The automatic draws stop if the player switches them off or another window opens.
  haveDiamonds(100 * price);
  game->tap("row#1/drawBtn2");
  for (const std::string stop : {"tap toggleAutoDraw", "open MailPopup"}) {
    const int64 before = drawsLeft();
    game->play("wait 1; tap toggleAutoDraw; tap btnDraw; wait 1; " + stop);
    const int64 left = drawsLeft();
    EXPECT_LT(left, before - 1) << "they had begun";
    game->play("wait 5");
    EXPECT_EQ(drawsLeft(), left) << stop;
  }
}

TEST(Summon, showsTheOddsThatAreRolled) {
  RunningGame game;
  game->arrive();
  for (const DrawKind& kind : drawKinds)
    for (int32 level = 0; level <= lastDrawLevelOf(kind.type); ++level) {
      double sum = 0;
      for (int32 grade = 0; grade < 24; ++grade)
        sum += oddsOf(kind.type, level, static_cast<ItemGrade>(grade));
      EXPECT_NEAR(sum, 100, 1e-6) << nameOf(kind.type) << " " << level;
    }

  // The window shows the odds of any level.
  showDrawOdds(weapons);
  game->play("tap EquipmentDrawProb/rightBtn; wait 0.1");
  EXPECT_EQ(game->text("EquipmentDrawProb/row/Prob"),
            formatText("{0:0.0000}%", oddsOf(weapons, 1, ItemGrade::GRADE_1)));

  // At the last level every grade can be drawn, and the best one is rare.
  constexpr int draws = 200, each = 30;
  const int32 last = lastDrawLevelOf(weapons);
  const SummonData& summon = *summonOf(weapons);
  haveDiamonds(draws * 900);
  for (int i = 0; i < draws; ++i) player().DrawEquipment(summon.ShopType, summon.ShopDataId2 + last);
  for (const EquipmentData& row : tables().GetEquipmentData(EquipmentType::MAIN_WEAPON)) {
    const double expected = oddsOf(weapons, last, row.Grade) / 100 * draws * each;
    ASSERT_TRUE(ownedPiece(row)) << row.Id;
    EXPECT_NEAR(ownedPiece(row)->Count, expected, 5 * std::sqrt(expected)) << row.Id;
  }
  EXPECT_TRUE(isRareAt(weapons, last, ItemGrade::GRADE_24));
  EXPECT_FALSE(isRareAt(weapons, last, ItemGrade::GRADE_1));
}

TEST(Summon, takesNothingForWhatIsNotForSale) {
  RunningGame game;
  game->arrive();
  const int32 baseId = summonOf(weapons)->ShopDataId1;
  const int64 price = whole(heroDrawPrice(weapons, baseId).amount);
  showDrawnHeroes({tables().GetCreature(1)}, weapons, baseId);
  game->wait(2);
  EXPECT_EQ(game->text("HeroDrawResult/btnDraw/Text_Value"), ToMoneyString(price));

  // Heroes aren't for sale here. Without money, a further draw does nothing, and the old result is kept. With
  // money, the draw costs nothing and shows an empty result.
  haveDiamonds(0);
  game->play("tap btnDraw; wait 0.2");
  EXPECT_TRUE(game->find("HeroDrawResult/card"));
  haveDiamonds(price);
  game->play("tap btnDraw; wait 0.2");
  EXPECT_FALSE(game->find("HeroDrawResult/card"));
  EXPECT_GE(account().Diamond, price);

  game->play("back; open TreasurePlateDrawResult; await TreasurePlateDrawResult/remainedDiamond; wait 0.1");
  EXPECT_FALSE(game->find("btnDraw"));
}

TEST(Summon, theGoddessFadesInBeforeAStranger) {
  RunningGame game;
  game->arrive();
  SummonerDialoguePopup::Show(DialogueType::SUMMONER_COSTUME);
  const Node& goddess = game->await("SummonerDialoguePopup");
  EXPECT_EQ(game->text("SummonerDialoguePopup/text"), GetText("TEXT_SUMMONER_COSTUME_1"));
  game->wait(0.6);
  EXPECT_NEAR(goddess.opacity, 0.5, 0.1);

  // If the player closes the goddess's speech while she fades in, she must not stay half visible.
  game->tap("SummonerDialoguePopup/btnAction");
  EXPECT_FALSE(goddess.active());
  EXPECT_EQ(goddess.opacity, 1);
}
