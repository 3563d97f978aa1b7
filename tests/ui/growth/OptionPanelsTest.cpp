#include "GrowingHero.h"
#include "player/growth/OptionSlots.h"

namespace {

struct OptionPanels : GrowingHero {
  bool isAsked() { return game->find("Cancel"); }
  // Draws by single taps until the game asks whether to lock a good option. A held finger would answer that
  // by accident.
  bool drawUntilAsked(const std::string& button) {
    return repeat(
        "tap " + button, [&] { return isAsked(); }, 3000);
  }
  // Holds the button to draw. If the game asks whether to lock a good option, locks it only if it is
  // legendary.
  void holdForLegend(const std::string& button) {
    game->hold(button, 1.5);
    if (isAsked())
      game->tap(game->text("BG/Content").find("Legendary") != std::string::npos ? "OK" : "Cancel");
  }
  void fillSky(BaguaType type, int32 page) {
    game->tap(formatText("page{0}", page + 1));
    for (const BaguaData& star : tables().GetBaguaDatas(type, page)) {
      const std::string button = formatText("row#{0}/Button_Summon", star.Id - 1);
      scrollTo(button);
      for (int holds = 0; holds < 200 && game.isOn(button); ++holds) holdForLegend(button);
      ASSERT_EQ(store().GetBagua(type, page, star.Id)->Locked, 1) << page << " " << star.Id;
    }
  }
};

TEST_F(OptionPanels, aGoodTattooIsLockedOrNotAndNoAnswerStopsTheDrawsForGood) {
  const struct {
    const char *tab, *goods;
    TattooType type;
    BonusSource source;
  } panels[] = {
      {"GROWTH_TATTOO", "DIAMOND", TattooType::NORMAL, BonusSource::Tattoos},
      {"AWAKENING_TATTOO_2", "ITEM_DEVIL_SOUL", TattooType::ADVANCED, BonusSource::AdvancedTattoos}};
  for (const auto& panel : panels) {
    SCOPED_TRACE(panel.tab);
    open(panel.tab);
    EXPECT_FALSE(game.isOn("page2"));
    const double all = priceOn("summonBtn1"), before = power();
    game->give(panel.goods, 1e6);
    for (const char* answer : {"back", "tap Cancel", "tap OK"}) {
      EXPECT_EQ(priceOn("summonBtn1"), all);
      ASSERT_TRUE(drawUntilAsked("summonBtn1")) << answer;
      game->play(answer);
      EXPECT_FALSE(isAsked());  // there was only one question
    }
    EXPECT_EQ(priceOn("summonBtn1"), all / 6 * 5);
    EXPECT_GT(gainOf(panel.source), 0);
    EXPECT_GT(power(), before);

    for (int32 slot = 0; slot < 6; ++slot)
      if (game->find(formatText("slot#{0}/Unlock", slot))) game->tap(formatText("slot#{0}/actionLock", slot));
    const double had = owned(panel.goods);
    game->tap("summonBtn1");
    EXPECT_EQ(priceOn("summonBtn1"), 0);
    EXPECT_LT(game->await("summonBtn1").opacity, 1) << "it looks as if it could be used";
    EXPECT_EQ(owned(panel.goods), had);
  }
}

TEST_F(OptionPanels, aPageOfLegendaryTattoosOpensTheNext) {
  for (TattooType type : {TattooType::NORMAL, TattooType::ADVANCED}) {
    const bool normal = type == TattooType::NORMAL;
    open(normal ? "GROWTH_TATTOO" : "AWAKENING_TATTOO_2");
    game->give(normal ? "DIAMOND" : "ITEM_DEVIL_SOUL", 2e5);  // several times the usual cost
    constexpr int32 pages = 2;
    for (int32 page = 0; page < pages; ++page) {
      game->tap(formatText("page{0}", page + 1));
      for (int holds = 0; holds < 200 && !unlockedTattoos(type, page).empty(); ++holds)
        holdForLegend("summonBtn1");
      ASSERT_TRUE(unlockedTattoos(type, page).empty()) << nameOf(type) << page;
    }
    EXPECT_EQ(lastOpenPage(type), pages);
    game->tap("slot/actionLock");
    EXPECT_EQ(unlockedTattoos(type, pages - 1).size(), 1u) << "a tap unlocks the tattoo that is shown";
  }
}

TEST_F(OptionPanels, aStarOpensTheNextAndAFullSkyTheNextPage) {
  const struct {
    const char *tab, *goods;
    BaguaType type;
    BonusSource source;
  } panels[] = {{"GROWTH_BAUGA", "DIAMOND", BaguaType::NORMAL, BonusSource::Baguas},
                {"AWAKENING_BAGUA", "ITEM_STAR_DUST", BaguaType::ADVANCED, BonusSource::AdvancedBaguas}};
  for (const auto& panel : panels) {
    SCOPED_TRACE(panel.tab);
    open(panel.tab);
    EXPECT_TRUE(game->find("row#1/Mask"));
    const double before = power();
    game->give(panel.goods, priceOn("row/Button_Summon"));
    game->tap("row/Button_Summon");
    EXPECT_EQ(owned(panel.goods), 0);
    game->give(panel.goods, 1e7);
    if (panel.type == BaguaType::ADVANCED) {
      const auto hasDot = [&] { return game->await("AWAKENING_BAGUA/Notify").opacity > 0; };
      EXPECT_TRUE(hasDot());
      game->play("tap row/actionLock; wait 0.1");
      EXPECT_FALSE(hasDot());  // the only open star is locked
      game->tap("row/actionLock");
    }
    ASSERT_TRUE(drawUntilAsked("row/Button_Summon"));
    game->tap("OK");
    EXPECT_FALSE(game.isOn("row/Button_Summon"));
    EXPECT_FALSE(game->find("row#1/Mask"));
    EXPECT_GT(gainOf(panel.source), 0);
    EXPECT_GT(power(), before);

    game->tap("row/actionLock");
    fillSky(panel.type, 0);
    game->play("await complete; tap page2; await incomplete");
    EXPECT_EQ(game->text("frameParent/title"),
              panel.type == BaguaType::NORMAL ? "E Constellation" : "O Galaxy");
  }
}

TEST_F(OptionPanels, fateStopsAtWhatWasTickedAndCountsOnTheChosenPage) {
  const struct {
    const char *tab, *goods;
    AssistOptType type;
    BonusSource source;
  } panels[] = {{"GROWTH_FATE_MODIFICATION", "DIAMOND", AssistOptType::NORMAL, BonusSource::AssistOptions},
                {"AWAKENING_FATE_MODIFICATION_2", "ITEM_DEVIL_HORN", AssistOptType::ADVANCED,
                 BonusSource::AdvancedAssistOptions}};
  for (const auto& panel : panels) {
    SCOPED_TRACE(panel.tab);
    open(panel.tab);
    game->tap("optionLockBtn");
    for (int32 row = 0; row < 6; ++row) game->tap(formatText("LockOption/ability#{0}", row));
    game->play("tap confirmBtn; await LockOption");  // stays open: nothing is ticked
    EXPECT_NE(WantedOptions::of(panel.type).abilities, WantedOptions::nothing) << "no draw would stop";
    game->play("tap LockOption/ability#0; tap LockOption/ability#2; tap grade#3; tap confirmBtn");
    EXPECT_FALSE(game->find("LockOption"));
    EXPECT_EQ(WantedOptions::of(panel.type).abilities, 1'000'101);
    EXPECT_EQ(WantedOptions::of(panel.type).classes, 1'001'000);

    const double all = priceOn("summonBtn");
    game->give(panel.goods, 1e6);
    ASSERT_TRUE(drawUntilAsked("summonBtn"));
    game->tap("OK");
    EXPECT_EQ(priceOn("summonBtn"), all / fateSlots * (fateSlots - 1));
    for (int32 slot = 0; slot < fateSlots; ++slot)
      if (auto own = store().GetAssistOptionByIndex(panel.type, 0, slot); own && own->Locked) {
        EXPECT_TRUE(own->DataId == 1 || own->DataId == 3);
        EXPECT_GE(own->Grade, static_cast<int16>(ItemGrade::GRADE_13));
      }

    const double withFate = power();
    EXPECT_GT(gainOf(panel.source), 0);
    game->tap("page2");
    EXPECT_EQ(gainOf(panel.source), 0);
    EXPECT_LT(power(), withFate);
  }
}

}  // namespace
