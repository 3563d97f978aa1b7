#include "app/Items.h"
#include "base/Log.h"
#include "engine/widgets/Image.h"
#include "player/ContentsNotification.h"
#include "player/challenge/Challenges.h"
#include "support/PlayerFixture.h"
#include "support/RunningGame.h"
#include "widgets/PriceButton.h"
#include "workshop/RestartCheck.h"
#include "workshop/Watchers.h"

namespace {

constexpr const char* screen = R"(<templates>
  <template name="Screen" size="1080,1920">
    <button name="Buy" class="PriceButton" size="300,100">
      <text name="Text_Name"/> <image name="Icon" size="40,40"/> <text name="Text_Value" size="100,40"/>
    </button>
    <group name="Purse" class="ShownGold"><text name="Text"/></group>
  </template>
</templates>)";

class ShownGold : public View {
 public:
  std::function<void(View&)> fault;  // run by each redraw: something that redraws must not do

 private:
  PARTS((Label, text, "Text"))
  void redraw() override {
    text->setText(fmt::format("{}", account().Gold));
    if (fault) fault(*this);
  }
};
COMPONENT(ShownGold)

class Watched : public PlayerFixture {
 protected:
  void SetUp() override {
    begin({{RULE_SERVER,
            "id_alias=CONTENTS_LIMIT_FOR_MEDAL; value=9\nid_alias=CONTENTS_LIMIT_FOR_ELIXIR; value=9"}});
    templates.read(screen, "screen");
    screen_ = templates.make("Screen", engine.scene());
    player().UpdateMoney(100, 100);
    frames(2);
  }
  template <class T>
  T& widget(std::string_view name) {
    return *screen_->find(name)->get<T>();
  }

  // Returns the errors that the watchers log after a tap on "Buy", which runs `action`.
  std::string foundWhen(std::function<void()> action) {
    widget<Button>("Buy").clicked = std::move(action);
    std::string found;
    const LogCapture capture([&](LogLevel level, std::string_view line) {
      if (level == LogLevel::Error) found += line;
    });
    Watchers watchers(engine);
    frames(2);
    engine.input.tap(*screen_->find("Buy"));
    frames(20);
    return found;
  }

  testing::AssertionResult finds(std::string_view words, std::function<void()> action) {
    const std::string found = foundWhen(std::move(action));
    return found.find(words) == found.npos ? testing::AssertionFailure() << "found: " << found
                                           : testing::AssertionSuccess();
  }

  Node* screen_ = nullptr;
};

TEST_F(Watched, aRedrawChangesNothing) {
  EXPECT_TRUE(finds("Purse/Text was out of date: redrawing changes \"100\" to \"107\"",
                    [] { store().UpdateMoney(7, 0); }));
  EXPECT_EQ(foundWhen([] { player().UpdateMoney(7, 0); }), "");
}

TEST_F(Watched, aRedrawMovesNothing) {
  const std::pair<const char*, std::function<void(View&)>> faults[] = {
      {"starts a motion", [](View& view) { view.engine().tweens.play(fadeTo(view.node(), 0.5f, 1)); }},
      {"Scene/Screen/Purse was out of date", [](View& view) { view.node().position.x += 1; }},
  };
  for (const auto& [words, fault] : faults) {
    widget<ShownGold>("Purse").fault = fault;
    EXPECT_TRUE(finds(words, [] {}));
  }
}

TEST_F(Watched, whatAButtonShowsIsTaken) {
  widget<PriceButton>("Buy").setPrice(diamonds(10));
  auto pay = [](int64 price, int times = 1) {
    return [=] {
      Change change;
      for (int i = 0; i < times; ++i) change.pay(diamonds(price));
    };
  };
  EXPECT_EQ(foundWhen(pay(10)), "");
  EXPECT_EQ(foundWhen(pay(5, 2)), "");
  EXPECT_TRUE(finds("shows 10 DIAMOND 0 and takes 11", pay(11)));
}

TEST_F(Watched, whatAToastNamesIsGiven) {
  auto give = [](double told, int64 given, int times = 1) {
    return [=] {
      for (int i = 0; i < times; ++i) {
        player().UpdateMoney(0, given);
        player().ShowItemAcquisitionNotification(ItemType::DIAMOND, 0, told);
      }
    };
  };
  EXPECT_EQ(foundWhen(give(3, 3)), "");
  EXPECT_TRUE(finds("1.7 DIAMOND 0 were shown, but the player got 1", give(1.7, 1)));
  // If several toasts in one frame are equal, only one is shown.
  EXPECT_TRUE(finds("2 DIAMOND 0 were shown, but the player got 10", give(2, 2, 5)));
}

TEST(Restart, bringsWhatNobodyNoticed) {
  RunningGame game("--account mid");
  game.arrive();
  // The game is closed while a raid's reward is shown. The player gets the reward, but not the entry.
  const int32 raids = entriesOf(BattleContentsType::RAID).left();
  game->play("tap btnChallenge; tap CHALLENGE_RAID; tap UIContentsRaid/btnChallenge; await RaidReward/btnOk");
  RestartCheck::now();
  EXPECT_EQ(entriesOf(BattleContentsType::RAID).left(), raids - 1);

  // The game is closed in the last raid of the day, so the next login gives the entry back.
  store().UpdateContentQuota(ContentQuotaType::RAID_FREE_ENTRANCE, 1, serverTime(), 1);
  ASSERT_TRUE(enterFight(BattleContentsType::RAID, 1));
  RestartCheck before = RestartCheck::now();
  game.restart();
  EXPECT_EQ(before.newsIn(game.game().script()), "");

  before = RestartCheck::now();
  // This bypasses the rules, so nothing is unlocked before the restart.
  store().UpdateMaxStage(tables().MaxStageNo());
  game.restart();
  EXPECT_NE(before.newsIn(game.game().script()), "");

  // After a restart, a new red dot is no fault if the player has gained goods meanwhile. The check must
  // notice a few new goods even if the player has an enormous amount of gold.
  constexpr double riches = 1e22;
  const int32 essence = tables().GetGroceryData("ITEM_WILD_ESSENCE")->Id;
  auto canRaisePet = [] {
    return ContentsNotification::Instance->IsContentsAvailable(NotificationType::PET_LEVEL_UP_AVAILABLE);
  };
  player().UpdateMoney(riches, 0);
  player().UpdateItem(ItemType::GROCERY, essence, -player().GetItemCount(essence));
  ASSERT_FALSE(canRaisePet());
  before = RestartCheck::now();
  player().UpdateItem(ItemType::GROCERY, essence, 100'000);
  ASSERT_TRUE(canRaisePet());
  game.restart();
  EXPECT_EQ(before.newsIn(game.game().script()), "");

  // An additional entry is a fault, unless a new day has refilled the entries.
  store().UpdateContentQuota(ContentQuotaType::RAID_FREE_ENTRANCE, 1, serverTime(), 0);
  before = RestartCheck::now();
  store().UpdateContentQuota(ContentQuotaType::RAID_FREE_ENTRANCE, 1, serverTime(), 1);
  EXPECT_EQ(before.newsIn(game.game().script()), "the red dot RAID_FREE_QUOTA_REMAINED");
  dynamic_cast<SteppedClock&>(Application::clock()).step(24 * 3600);
  EXPECT_EQ(before.newsIn(game.game().script()), "");
}

}  // namespace
