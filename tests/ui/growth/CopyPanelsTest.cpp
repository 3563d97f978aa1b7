#include "GrowingHero.h"
#include "player/growth/Copies.h"

namespace {

using CopyPanels = GrowingHero;

TEST_F(CopyPanels, artifactsAndLiandansAreDrawnRaisedAndSoldBack) {
  const struct {
    const char *tab, *goods, *result;
    BonusSource source;
    void (*draw)();
  } panels[] = {{"GROWTH_ARTIFACT", "DIAMOND", "ArtifactDrawResult", BonusSource::Artifacts,
                 [] { player().DrawArtifact(2); }},
                {"AWAKENING_LIANDAN", "ITEM_DIMENSION_STONE", "LiandanDrawResult", BonusSource::Liandans,
                 [] { player().DrawLiandan(2); }}};
  for (const auto& panel : panels) {
    SCOPED_TRACE(panel.tab);
    open(panel.tab);
    EXPECT_FALSE(game.isOn("row#2/actionBtn"));
    const double price = priceOn("summonBtn2"), before = power();
    game->give(panel.goods, price);
    game->tap("summonBtn2");
    game->await(panel.result);
    PopupManager::Instance->HidePopup(panel.result);
    EXPECT_EQ(owned(panel.goods), 0);

    constexpr int draws = 200;  // about 800 copies of each, more than all levels need
    game->give(panel.goods, price * draws);
    for (int draw = 0; draw < draws; ++draw) panel.draw();
    EXPECT_TRUE(repeat(
        "hold row#2/actionBtn 4", [&] { return game->find("row#2/Text_Max"); }, 10));
    EXPECT_EQ(game->text("row#2/count"), "x0");
    EXPECT_GT(owned(panel.goods), 0);  // for the copies that were left over
    EXPECT_GT(gainOf(panel.source), 0);
    EXPECT_GT(power(), before);
  }
}

TEST_F(CopyPanels, emblemsAreDrawnOfTheShownElementAndClass) {
  const struct {
    const char *tab, *goods;
    EmblemClassType type;
    const char* step;
  } panels[] = {{"GROWTH_EMBLEM", "DIAMOND", EmblemClassType::NORMAL,
                 "(Boost) 0.60% -> <color=#7dffa0>(Boost) 1.20%</color>"},
                {"AWAKENING_EMBLEM_2", "ITEM_DEVIL_SOUL", EmblemClassType::ADVANCED,
                 "(Boost II) 1.50% -> <color=#7dffa0>(Boost II) 3.00%</color>"}};
  for (const auto& panel : panels) {
    SCOPED_TRACE(panel.tab);
    const auto copies = [&](EmblemType element) {
      int32 sum = 0;
      for (const EmblemInfoData& emblem : tables().GetEmblemInfoDatas(panel.type, element))
        sum += emblemStep(emblem).copies;
      return sum;
    };
    open(panel.tab);
    game->tap("rightBtn");
    EXPECT_EQ(game->text("currentTypeName"), "Ice");
    constexpr int draws = 120;
    game->give(panel.goods, priceOn("summonBtn") * draws);
    game->hold("summonBtn", 6);
    EXPECT_EQ(owned(panel.goods), 0);
    EXPECT_EQ(copies(EmblemType::EMBLEM_GLACIAL), draws);
    EXPECT_EQ(copies(EmblemType::EMBLEM_FIRE), 0);

    game->tap("row/actionBtn");  // the first try always succeeds
    EXPECT_EQ(game->text("row/level"), "Lv.1");
    EXPECT_EQ(game->text("row/ability"), panel.step);
    EXPECT_EQ(copies(EmblemType::EMBLEM_GLACIAL), draws - 1);
  }
  EXPECT_GT(gainOf(BonusSource::AdvancedEmblems), 0);

  store().UpdateMaxStage(tables().ruleInt("CONTENTS_LIMIT_FOR_EMBLEM_2"));
  game->play("tap leftBtn; tap rightBtn");
  EXPECT_EQ(game->text("currentTypeName"), "Fire");
}

// A failed try costs a level, so nobody could reach the highest level if the chances were too low.
TEST_F(CopyPanels, anEmblemIsRaisedToItsHighestLevelAndCountsAtOnce) {
  for (EmblemClassType type : {EmblemClassType::NORMAL, EmblemClassType::ADVANCED}) {
    SCOPED_TRACE(nameOf(type));
    constexpr int32 copies = 1500;
    store().AddEmblem(std::make_shared<EmblemProperty>(
        EmblemProperty{player().UserNo(), static_cast<uint8>(type), 1, 1, 0, copies}));
    open(type == EmblemClassType::NORMAL ? "GROWTH_EMBLEM" : "AWAKENING_EMBLEM_2");
    const double before = power();
    game->tap("row/actionBtn");
    // Normal emblems only count in the league.
    EXPECT_EQ(power() > before, type == EmblemClassType::ADVANCED);
    EXPECT_TRUE(repeat("hold row/actionBtn 5", [&] { return game->find("row#0/Text_Max"); }));
    EXPECT_EQ(game->text("row/level"), "Lv.50");
  }
  const std::string stats = Battle::Instance->GetCharacter()->Explain();
  EXPECT_NE(stats.find("Emblems in LEAGUE       DAMAGE 25\n"), std::string::npos) << stats;
}

TEST_F(CopyPanels, ringsRaiseTheirCollectionsAndAreSoldBackAtTheEnd) {
  const auto drawn = [] {
    return store().GetAchievement(static_cast<int32>(AchievementDataId::PERMANENT_DRAW_RING));
  };
  open("GROWTH_RING");
  const double price = priceOn("summonBtn"), before = power();
  game->hold("summonBtn", 1);
  EXPECT_TRUE(!drawn() || drawn()->RepeatCount == 0);
  game->tap("collectionBtn");
  EXPECT_FALSE(game.isOn("RingCollectionPopup/row/levelUpBtn"));
  game->play("back");
  game->give("DIAMOND", price * 300);
  game->hold("summonBtn", 8);
  EXPECT_EQ(account().Diamond, 0);
  EXPECT_EQ(drawn()->RepeatCount, 300);

  EXPECT_GT(game->await("GROWTH_RING/Notify2").opacity, 0);
  const int32 had = ringCount(1);
  game->play("tap collectionBtn; tap row/levelUpBtn; tap Cancel; tap row/levelUpBtn; tap OK");
  EXPECT_EQ(game->text("RingCollectionPopup/row/level"), "Lv1");
  EXPECT_EQ(ringCount(1), had - 1);
  EXPECT_GT(power(), before);

  for (const RingData& ring : tables().GetRingDatas()) store().UpdateRing(ring.DataId, 1000, true);
  game->play("back; tap collectionBtn");
  EXPECT_TRUE(repeat("tap row#0/levelUpBtn; tap OK", [&] { return !game.isOn("row#0/levelUpBtn"); }));
  EXPECT_EQ(game->text("RingCollectionPopup/row/level"), "Lv30");
  for (const RingCollectionData& collection : tables().GetRingCollections())
    while (player().LevelUpRing(collection.Id)) continue;
  game->wait(0.1);
  EXPECT_EQ(game->text("RingCollectionPopup/row/levelUpBtn"), "MAX");
  game->play("back; tap extractionBtn");
  EXPECT_FALSE(game->find("UIGrowthRing/summonBtn"));
  EXPECT_EQ(game->text("slot/Count"), "x0");
  EXPECT_GT(account().Diamond, 0);
}

}  // namespace
