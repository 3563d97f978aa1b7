#include "battle/Battle.h"
#include "engine/Templates.h"
#include "engine/widgets/ScrollView.h"
#include "player/ContentsNotification.h"
#include "player/account/PostOffice.h"
#include "player/challenge/Challenges.h"
#include "player/equipment/Pieces.h"
#include "player/growth/Copies.h"
#include "player/growth/LevelStep.h"
#include "player/quests/QuestState.h"
#include "player/territory/Buildings.h"
#include "support/RunningGame.h"
#include "ui/guide/DialoguePopup.h"
#include "ui/guide/TutorialWays.h"
#include "ui/main/UIMainMenu.h"

using enum REWARD_STATE;

namespace {

constexpr const char* pointer = "TutorialQuestPopup/pointer";

int32 currentQuest() { return static_cast<int32>(player().GetCurrentTutorialQuestId()); }

// Claims all rewards in the open window "Quests", and closes it.
void claimRewards(RunningGame& game) {
  for (std::string tab : {"Tab", "Tab#1", "Tab#2"})
    game->play("tap AchievementPopup/" + tab + "; tap AchievementPopup/btnGetAll");
  game->play("back");
}

// Claims the free rewards of the open window "Pass", and closes it.
void claimPasses(RunningGame& game) {
  for (const AchievementData& step : tables().GetAchievementDatasByType(AchievementType::ACHIEVEMENT_PASS))
    if (isReached(step.Id) && tables().GetIapIdFromPass(step.Id) < 1)
      player().GiveAchievementReward(step.Id, 1000);
  game->play("back");
}

// Plays a player who only taps where the guide's hand points, about twice a second, claims the rewards to
// which it leads, closes the results of dungeons, and says yes to questions. Returns false if `until` doesn't
// become true.
bool followsGuide(RunningGame& game, const std::function<bool()>& until) {
  for (int taps = 0; taps < 1200 && !until(); ++taps) {
    if (game->find("AchievementPopup")) claimRewards(game);
    if (game->find("btnOk")) game->play("tap btnOk");
    if (game->find("PassPackagePopup")) claimPasses(game);
    for (const char* answer : {"ConfirmPanel/btnConfrim", "BG/OK"})
      if (game->find(answer)) game->play(fmt::format("tap {}", answer));
    if (game->find(pointer)) game->play("follow");
    game->comes(until, 0.5);
  }
  return until();
}

// Returns the path of the widget that the hand points at, or an empty text if there is none.
std::string pointedAt(RunningGame& game) {
  game->wait(0.5);
  const Node* hand = game->find(pointer);
  const TouchArea* widget = hand ? hand->engine().input.answering(hand->canvasPosition()) : nullptr;
  return widget ? widget->node().path() : "";
}

// Makes this the current quest, as if the reward of the quest before it had just been claimed.
void standAt(int32 quest, REWARD_STATE state = NOT_YET) {
  for (int32 id = 2001; id <= 2572; ++id) store().DeleteAchievement(id);
  const int64 count = state == NOT_YET ? 0 : tables().GetAchievementData(quest, 0)->RepeatCount;
  store().AddAchievement(std::make_shared<AchievementProperty>(
      AchievementProperty{player().UserNo(), quest, 0, count, static_cast<uint8>(state), serverTime()}));
  player().InvalidateTutorialQuestCache();
  player().StartTutorial(static_cast<AchievementDataId>(quest));
}

bool isSeen(RunningGame& game, std::string_view widget) {
  const Node* node = game->find(widget);
  return node && node->onCanvas().determinant() != 0;
}

// Returns the sum of all levels.
double sumOf(const auto& rows, auto&& stepOf) {
  double levels = 0;
  for (const auto& row : rows) levels += stepOf(row).level;
  return levels;
}

void takeDailyGifts(RunningGame& game) {
  game->play("fight; tap WeeklyAttendancePopup/btnGet; tap AttendancePopup/btnGet");
}

void leaveAndComeBack(RunningGame& game) {
  game->wait(20);  // time to upload the state
  game.restart();
  game->play("fight");
}

}  // namespace

TEST(Guide, leadsANewPlayerThroughHisFirstTenQuests) {
  RunningGame game;
  game->play("fight");
  EXPECT_EQ(game->text("TutorialQuest/valueText"), "x102");
  EXPECT_FALSE(isSeen(game, "RankerChallenge"));

  // The first quest doesn't count monsters in the league, so the hand leads back to the hunt.
  game->play("tap btnLeagueBattle");
  ASSERT_TRUE(
      game->comes([] { return Battle::Instance->BattleContentsType() == BattleContentsType::LEAGUE; }));

  // The player leaves the game once during a quest, and once before claiming a reward.
  ASSERT_TRUE(followsGuide(game, [] { return player().GetStatLevel(StatType::HP) == 2; })) << currentQuest();
  leaveAndComeBack(game);
  EXPECT_EQ(currentQuest(), 2003);
  ASSERT_TRUE(followsGuide(game, [] { return isReached(2005); })) << currentQuest();
  leaveAndComeBack(game);
  ASSERT_TRUE(followsGuide(game, [] { return currentQuest() == 2011; })) << currentQuest();

  int64 rewards = 0;
  for (int32 id = 2001; id <= 2010; ++id) rewards += whole(tables().GetAchievementData(id, 0)->Reward.Value);
  EXPECT_GE(account().Diamond, rewards);
  // The player has raised strength only as far as the quest asked for.
  EXPECT_EQ(player().GetStatLevel(StatType::STR), tables().GetAchievementData(2002, 0)->RepeatCount);
  EXPECT_TRUE(player().AdBuffActivated(1));

  // Ella greets the player in the territory. If the player leaves too early, she begins again.
  game->play("follow; await DialoguePopup/next; back");
  EXPECT_FALSE(game->find("DialoguePopup"));
  game->play("follow; await DialoguePopup/next; follow; follow; follow; follow; back");
  // Ella opens the chat, and speaks again when the player closes it. A window that the player opens then
  // covers her speech.
  game->await("popupChatting");
  EXPECT_EQ(pointedAt(game), game->await("popupChatting/btnExit").path());
  game->play("follow; await DialoguePopup/next; tap btnShop");
  EXPECT_FALSE(game->isReachable(game->await("DialoguePopup/btnAction")));
  game->play("back");
  ASSERT_TRUE(followsGuide(game, [] { return currentQuest() == 2012; })) << currentQuest();
  EXPECT_FALSE(game->find("DialoguePopup"));
  game->play("tap btnMailbox; await MailPopup; back; tap btnLeagueBattle");
  EXPECT_TRUE(game->comes([stage = account().MaxStageNo] { return account().MaxStageNo > stage; }));

  leaveAndComeBack(game);
  takeDailyGifts(game);
  game->play("tap btnTerritory; wait 1");
  EXPECT_FALSE(game->find("DialoguePopup"));
}

TEST(Guide, pointsAtTheNextStepOfEachKindOfQuest) {
  RunningGame game("--account mid");
  takeDailyGifts(game);

  const struct {
    int32 quest;
    const char* widget;  // empty: no hand
  } firstSteps[] = {
      {2001, ""},
      {2010, "btnBuffItem"},
      {2012, "btnShop"},
      {2014, "btnShop"},  // no skill has copies left, so a draw is needed
      {2568, "btnLeagueBattle"},
      {2050, "btnPartyInfo"},
      {2077, "btnMainMenu"},
      {2095, ""},
      {2268, "btnMainMenu"},
      {2203, "btnContents"},
      {2205, "btnGuild"},
      {2210, "btnChallenge"},
      {2245, "btnTerritory"},
      {2570, "btnMainMenu"},
  };
  for (const auto& [quest, widget] : firstSteps) {
    standAt(quest);
    EXPECT_EQ(pointedAt(game), *widget ? game->await(widget).path() : "") << quest;
  }

  DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::SummonerGreeted] = true;

  // In the territory, the hand points at the taxes, and then leads out.
  standAt(2568);
  game->play("tap btnTerritory; await TerritoryPopup");
  EXPECT_EQ(pointedAt(game), game->await("taxBtn").path());
  EXPECT_TRUE(followsGuide(game, [&] { return !game->find("TerritoryPopup"); }));
  EXPECT_FALSE(taxDue().canCollect());

  // The hand disappears while another window is open, and comes back afterwards.
  game->wait(2);  // so that the hand doesn't show the way out, as it does right after a tap
  for (std::string window :
       {"MailPopup", "ShopPopup", "TerritoryPopup", "ChallengePopup", "CharacterInfo", "UIMainMenu"}) {
    game->play("open " + window);
    EXPECT_EQ(pointedAt(game), "") << window;
    game->play("back");
    EXPECT_NE(pointedAt(game), "") << window;
  }

  // After a lost stage, the guide's hand points at the menu where the hero can grow without diamonds.
  standAt(2568);
  const int32 stage = account().MaxStageNo;
  Player::OnBattleResult(BattleResult::LOSE, stage, stage, {});
  EXPECT_EQ(pointedAt(game), game->await("btnMainMenu").path());
  Player::OnBattleResult(BattleResult::WIN, stage, stage, {});
  EXPECT_EQ(pointedAt(game), game->await("btnLeagueBattle").path());

  // If the player closes the window with the buffs without starting one, the hand points at its button again.
  standAt(2010);
  game->play("follow; await BuffItemPopup");
  EXPECT_EQ(pointedAt(game), "");
  game->play("back");
  EXPECT_EQ(pointedAt(game), game->await("btnBuffItem").path());

  // The hand leads through the menu: its button, the tab, the sub-tab, and the button of the row.
  standAt(2020);
  game->play("follow; follow; wait 0.5");
  auto& menu = *PopupManager::Instance->GetPopup<UIMainMenu>("UIMainMenu");
  EXPECT_EQ(menu.currentType(), MainMenuType::EQUIPMENT);
  // The hand points at the piece that is easiest to enhance.
  const auto weapons = tables().GetEquipmentData(EquipmentType::MAIN_WEAPON, CreatureType::KNIGHT);
  for (const EquipmentData& weapon : weapons)
    if (const Ref<EquipmentProperty> piece = ownedPiece(weapon))
      piece->EnhancementStep = &weapon == &weapons[2] ? 3 : 20;
  EXPECT_EQ(pointedAt(game), game->await("itemList/row#2/detailBtn").path());
  // If several are equally easy, it points at the one that the hero wears.
  int worn = 0;
  for (const EquipmentData& weapon : weapons)
    if (const Ref<EquipmentProperty> piece = ownedPiece(weapon)) {
      piece->EnhancementStep = 3;
      if (piece->EquipState) worn = static_cast<int>(&weapon - &weapons[0]);
    }
  EXPECT_GT(worn, 0);
  EXPECT_EQ(pointedAt(game), game->await(fmt::format("itemList/row#{}/detailBtn", worn)).path());
  // A piece that the player doesn't own can't be enhanced, so the hand points at the exit of its window.
  game->play("tap itemList/row#20/detailBtn; await EquipmentDetailPopup");
  EXPECT_EQ(pointedAt(game), game->await("EquipmentDetailPopup/btnExit").path());
  game->play("back");
  standAt(2022);
  game->play("follow; follow; wait 0.5");
  const Node& button = *menu.GetPanel(MainSubMenuType::GROWTH_REINFORCEMENT)->find("itemList")->children()[1];
  EXPECT_EQ(game->await(pointer).canvasPosition(), button.find("upgradeBtn")->canvasPosition());
  // For this quest the hand doesn't appear, but the guide shows what a player without gold has to wait for.
  standAt(2095);
  EXPECT_FALSE(game->find(pointer));
  // After a defeat, the hand does appear.
  Player::OnBattleResult(BattleResult::LOSE, stage, stage, {});
  EXPECT_EQ(pointedAt(game), button.find("upgradeBtn")->path());
  Player::OnBattleResult(BattleResult::WIN, stage, stage, {});
  player().UpdateMoney(-account().Gold, 0);
  game->wait(0.2);
  EXPECT_TRUE(game->find("TutorialQuestPopup/patience"));
  // A training at its highest level can't be started again, so the guide shows the next one.
  for (int32 id = 1; id <= tables().GetTrainingInfoDataCount(); ++id)
    if (const auto line = store().GetTraining(id)) line->Progress = false;
  store().GetTraining(1)->Level = static_cast<int16>(tables().GetTrainingInfoData(1).MaxLevel);
  standAt(2084);
  game->play("follow; wait 0.5");
  const Node* training = nextStepOf(*tables().GetAchievementData(2084, 0));
  ASSERT_TRUE(training);
  EXPECT_TRUE(training->get<Button>()->interactable());
  // While a training runs, the hand doesn't lead back to it.
  game->play("follow; back");
  EXPECT_EQ(pointedAt(game), "");
  game->play("tap btnMainMenu");
  // The quest asks for one level of a mastery, but the hand goes on until all points are spent.
  store().ResetMastery(account().MasteryDeckIndex);
  store().UpdateMasteryPoint(account().MasteryDeckIndex, 20 - player().GetCurrentMasteryPoint());
  standAt(2193);
  EXPECT_TRUE(followsGuide(game, [] { return player().GetCurrentMasteryPoint() == 0; }));
  EXPECT_TRUE(isReached(2193));

  // If the player has scrolled down the list of medals, the hand scrolls back to the first one.
  standAt(2101);
  game->play("follow; wait 0.5");
  const Node* medal = game->await("UIGrowthMedal/itemList").children()[0]->find("actionBtn");
  medal->above<ScrollView>()->setPosition(0);
  EXPECT_EQ(pointedAt(game), medal->path());
  game->play("back");

  // The hand leads through the shop: its button, the tab, and the small draw of the last row.
  standAt(2037);
  game->play("follow; wait 0.5; follow; wait 0.5");
  EXPECT_EQ(game->await(pointer).canvasPosition(), game->await("itemList/row#3/drawBtn1").canvasPosition());
  // Later, it points at the large draw if the player can pay it, and otherwise at the small one.
  standAt(2181);
  game->play("follow; wait 0.5");
  EXPECT_EQ(pointedAt(game), game->await("itemList/row/drawBtn2").path());
  player().UpdateMoney(0, 600 - account().Diamond);
  EXPECT_EQ(pointedAt(game), game->await("itemList/row/drawBtn1").path());
  game->play("back");

  // The hand leads to the reward of a finished quest up to quest 2091, with which the first hour of play
  // ends.
  standAt(2091, COMPLETED);
  EXPECT_EQ(pointedAt(game), game->await("TutorialQuest/getBtn").path());
  standAt(2092, COMPLETED);
  EXPECT_EQ(pointedAt(game), "");
}

TEST(Guide, leadsToTheEndOfEachKindOfQuest) {
  RunningGame game;
  game->play("fight; stage 299; give DIAMOND 1000000; give ITEM_SWORD_SHARD 100");
  for (int32 ring = 1; ring <= 24; ++ring) player().GiveReward(ItemType::RING, ring, 10, false);
  DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::PrologueTalkOver] = true;
  using enum TutorialQuestType;
  for (TutorialQuestType task :
       {PET, FATE_MODIFICATION, ARTIFACT, TATTOO, ELIXIR, BAGUA, ORB_DRAW, ORB_LEVELUP, DIMENSION_SWORD,
        TERRITORY_BUILD, TERRITORY_LEVELUP, VORN_SHOP}) {
    PopupManager::Instance->HideAllPopups();
    const int32 quest = firstQuestFor(task);
    standAt(quest);
    EXPECT_TRUE(followsGuide(game, [&] { return isReached(quest); })) << nameOf(task) << pointedAt(game);
  }
}

TEST(Guide, helpsWhoStraysFromItsWay) {
  RunningGame game;
  auto hunts = [] { return Battle::Instance->BattleContentsType() == BattleContentsType::HUNTING; };
  game->play("fight");

  // The quest asks the player to equip a skill, but their only skill is already equipped. So the hand first
  // shows how to take it off.
  player().GiveReward(ItemType::SKILL, 3, 1, false);
  player().ChangeSkillSlot(SkillType::ACTIVE, 3, 0);
  standAt(2049);
  EXPECT_TRUE(followsGuide(game, [] { return isReached(2049); }));

  PopupManager::Instance->HideAllPopups();
  // After a defeat, the hand shows where to spend diamonds, copies of the skill and gold. Then it leads back
  // to the league.
  standAt(2078);
  Player::OnBattleResult(BattleResult::LOSE, 1, 1, {});
  player().GiveReward(ItemType::SKILL, 3, 100, false);
  player().UpdateMoney(10'000, 10'000);
  EXPECT_TRUE(followsGuide(game, [&] { return !hunts(); }));
  EXPECT_GT(store().GetSkill(SkillType::ACTIVE, CreatureType::KNIGHT, 3)->TranscendenceLevel, 1);
  EXPECT_LT(account().Gold, 10'000);
  EXPECT_EQ(reinforcementStep(AbilityType::CRITICAL_PROB, 1).level, 0);
  EXPECT_LE(account().Diamond, 4'000);

  PopupManager::Instance->HideAllPopups();
  Player::OnBattleResult(BattleResult::WIN, 1, 1, {});
  // The quest asks for a summon, but the player has spent all diamonds. The hand leads out of the shop, to
  // the rewards that can be claimed.
  standAt(2012);
  game->play("open ShopPopup");
  player().UpdateMoney(0, -account().Diamond);
  player().DoQuest(static_cast<int32>(AchievementDataId::PERMANENT_PLAY_TIME), 100'000);
  EXPECT_TRUE(followsGuide(game, [&] { return game->find("AchievementPopup") != nullptr; }));
  // With enough diamonds, the player doesn't have to claim the other rewards.
  player().UpdateMoney(0, 1'000);
  game->play("back");
  EXPECT_TRUE(followsGuide(game, [] { return isReached(2012); }));

  // The player has spent all diamonds, and nothing can be claimed. The hand leads out of the shop, to the
  // league, where victories bring diamonds.
  PopupManager::Instance->HideAllPopups();
  game->play("open AchievementPopup");
  claimRewards(game);
  standAt(2018);
  player().UpdateMoney(0, -account().Diamond);
  game->play("tap btnGoHunting; await btnLeagueBattle; open ShopPopup");
  EXPECT_TRUE(followsGuide(game, [&] { return !hunts(); }));

  // The same for a building, once the player has seen its price.
  DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::PrologueTalkOver] = true;
  standAt(2216);
  EXPECT_FALSE(hunts());
  game->play("tap btnGoHunting; await btnLeagueBattle");
  player().UpdateMoney(0, -account().Diamond);
  EXPECT_TRUE(followsGuide(game, [&] { return game->find("TerritoryBuildingPopup") != nullptr; }));
  EXPECT_TRUE(followsGuide(game, [&] { return !game->find("TerritoryPopup"); }));
  game->play("open PassPackagePopup");
  claimPasses(game);
  player().UpdateMoney(0, -account().Diamond);
  EXPECT_EQ(pointedAt(game), game->await("btnLeagueBattle").path());
  player().UpdateMoney(0, 10'000);
  EXPECT_EQ(pointedAt(game), game->await("btnTerritory").path());
  player().UpdateMoney(0, -account().Diamond);
  game->play("tap btnLeagueBattle");
  EXPECT_TRUE(game->comes([&] { return !hunts(); }));

  // The quest asks for a stage, and the fights in the league start by themselves. So the hand only shows how
  // to close the menu.
  PopupManager::Instance->HideAllPopups();
  standAt(2032);
  game->play("open UIMainMenu");
  EXPECT_EQ(pointedAt(game), game->await("UIMainMenu/btnExit").path());

  // The player has no points for the stat that the quest asks for. So the hand leads from the league to the
  // hunt at once, not into the menu first.
  PopupManager::Instance->HideAllPopups();
  standAt(2041);
  store().GetHeroStatus(CreatureType::KNIGHT)->StatPoint = 0;
  EXPECT_FALSE(hunts());
  EXPECT_TRUE(followsGuide(game, [&] { return hunts() || game->find("UIMainMenu"); }));
  EXPECT_TRUE(hunts());

  // The player has no points for masteries. New stages bring some, so the hand leads back to the league.
  standAt(2193);
  EXPECT_TRUE(followsGuide(game, [&] { return !hunts(); }));
}

TEST(Guide, claimsTheRewardsOfAllTabsInOneVisit) {
  RunningGame game;
  game->play("fight");
  standAt(2012);
  game->play("open ShopPopup");
  player().UpdateMoney(0, -account().Diamond);
  player().DoQuest(5, 30);   // daily
  Change().quest(103, 275);  // repeatable
  EXPECT_TRUE(followsGuide(game, [&] { return game->find("AchievementPopup") != nullptr; }));
  for (int taps = 0; taps < 10 && game->find("AchievementPopup"); ++taps) game->play("follow; wait 0.5");
  EXPECT_FALSE(game->find("AchievementPopup"));
  using enum NotificationType;
  for (NotificationType tab : {ACHIEVEMENT_DAILY_COMPLETED, ACHIEVEMENT_REPEAT_COMPLETED})
    EXPECT_FALSE(ContentsNotification::Instance->IsContentsAvailable(tab));
}

TEST(Guide, letsADefeatedHeroHunt) {
  RunningGame game;
  game->play("fight; tap btnLeagueBattle");
  auto hunts = [] { return Battle::Instance->BattleContentsType() == BattleContentsType::HUNTING; };
  ASSERT_TRUE(game->comes([&] { return !hunts(); }));
  standAt(2032);
  Player::OnBattleResult(BattleResult::LOSE, 1, 1, {});
  // The player has nothing yet that makes the hero stronger. So the hand leads to the hunt, and asks the
  // player to wait before the next fight.
  EXPECT_TRUE(followsGuide(game, hunts));
  auto waits = [&] { return game->find("TutorialQuestPopup/patience") != nullptr; };
  EXPECT_TRUE(game->comes(waits));
  // The player spends what the hunt brings only at its end.
  player().UpdateMoney(100'000, 0);
  game->wait(10);
  EXPECT_TRUE(waits());
  EXPECT_TRUE(game->comes(std::not_fn(waits), 60));
  EXPECT_TRUE(followsGuide(game, [] { return account().Gold < 10'000; }));
  EXPECT_TRUE(followsGuide(game, std::not_fn(hunts)));

  // A player who doesn't want to wait isn't led back to the hunt.
  player().UpdateMoney(-account().Gold, 0);
  Player::OnBattleResult(BattleResult::LOSE, 1, 1, {});
  EXPECT_TRUE(followsGuide(game, hunts));
  EXPECT_TRUE(followsGuide(game, waits));
  game->play("tap btnLeagueBattle");
  EXPECT_TRUE(game->comes(std::not_fn(hunts)));
  EXPECT_EQ(pointedAt(game), "");

  // Easy fights win no ranks, so the hand leads back to the others.
  Battle::Instance->SetRankerChallenge(false);
  EXPECT_TRUE(followsGuide(game, [] { return Battle::Instance->RankerChallenge(); }));
}

// Summons earn rewards, and these would pay for the next summons.
TEST(Guide, leadsADefeatedHeroToTheShopOnce) {
  RunningGame game;
  game->play("fight; stage 21");
  standAt(2042);
  player().UpdateMoney(0, 7'000 - account().Diamond);
  Player::OnBattleResult(BattleResult::LOSE, 21, 21, {});
  int visits = 0;
  bool wasOpen = false;
  auto waits = [&] {
    const bool isOpen = game->find("ShopPopup") != nullptr;
    if (isOpen && !wasOpen) ++visits;
    wasOpen = isOpen;
    return game->find("TutorialQuestPopup/patience") != nullptr;
  };
  EXPECT_TRUE(followsGuide(game, waits));
  EXPECT_EQ(visits, 1);
  EXPECT_LE(account().Diamond, 4'000);
}

TEST(Guide, leavesTheWindowsToWhichItHasLed) {
  RunningGame game;
  game->play("fight");
  auto isMenuOpen = [&] { return game->find("UIMainMenu") != nullptr; };
  auto leadToGrowth = [&] {
    Player::OnBattleResult(BattleResult::LOSE, 42, 42, {});
    player().UpdateMoney(100'000, 0);
    return followsGuide(game, isMenuOpen) && pointedAt(game).find("UIMainMenu") != std::string::npos;
  };
  // While the player spends gold after a defeat, the hero wins the next fight, or the last one for the quest.
  standAt(2092);
  ASSERT_TRUE(leadToGrowth());
  Player::OnBattleResult(BattleResult::WIN, 43, 43, {});
  EXPECT_TRUE(followsGuide(game, std::not_fn(isMenuOpen)));
  ASSERT_TRUE(leadToGrowth());
  Change().quest(2092, 1);
  EXPECT_TRUE(isReached(2092));
  EXPECT_TRUE(followsGuide(game, std::not_fn(isMenuOpen)));
}

TEST(Guide, showsTheDungeonsToADefeatedHero) {
  RunningGame game;
  game->play("fight; stage 84");
  standAt(2135);
  Player::OnBattleResult(BattleResult::LOSE, 84, 84, {});
  const auto isInDungeon = [] {
    return Battle::Instance->BattleContentsType() == BattleContentsType::DUNGEON;
  };
  ASSERT_TRUE(followsGuide(game, isInDungeon));
  // Without another entry, the hand waits for the end of the fight, also if a reward can be claimed, and
  // leads out again.
  while (entriesOf(BattleContentsType::DUNGEON, 1).left() > 0) takeEntry(BattleContentsType::DUNGEON, 1);
  Change().quest(103, 275);
  EXPECT_EQ(pointedAt(game), "");
  ASSERT_TRUE(game->comes([&] { return game->find("btnOk") != nullptr; }, 60));
  game->play("tap btnOk; await ChallengePopup");
  EXPECT_TRUE(followsGuide(game, [&] { return !game->find("ChallengePopup"); }));
}

TEST(Guide, spendsFirstWhatTheNightHasBrought) {
  RunningGame game;
  game->play("fight; stage 130");
  store().UpdateMasteryPoint(account().MasteryDeckIndex, 6);
  player().GiveReward(ItemType::PET, 1, 1, false);
  EXPECT_EQ(store().GetEquippedPetId(), 0);
  standAt(2208, COMPLETED);
  EXPECT_EQ(pointedAt(game), "");
  game->play("away 10; await offlineReward");

  // The hand leads to the chest, and leaves the choice in its window to the player. Then it leads to the
  // reward of yesterday's last quest.
  EXPECT_EQ(pointedAt(game), game->await("offlineReward").path());
  game->play("follow; await OfflineRewardPopup");
  EXPECT_EQ(pointedAt(game), "");
  game->play("back");
  EXPECT_EQ(pointedAt(game), game->await("TutorialQuest/getBtn").path());
  game->play("follow");
  EXPECT_EQ(currentQuest(), 2209);

  // Then it leads to everything that makes the hero stronger, and only then to the league.
  const double gold = account().Gold;
  auto isUp = [](auto dot) { return ContentsNotification::Instance->IsContentsAvailable(dot); };
  player().CheckCharacterTitleAchievement(AchievementDataId::NONE);
  EXPECT_TRUE(isUp(NotificationType::CHARACTER_TITLE_UNLOCK));
  EXPECT_TRUE(followsGuide(game, [&] { return !isUp(NotificationType::CHARACTER_TITLE_UNLOCK); }));
  EXPECT_TRUE(followsGuide(
      game, [] { return Battle::Instance->BattleContentsType() == BattleContentsType::LEAGUE; }));
  EXPECT_LT(account().Gold, gold / 5);
  EXPECT_EQ(player().GetCurrentMasteryPoint(), 0);
  EXPECT_EQ(store().GetEquippedPetId(), 1);
}

// The hand leads on after 15 seconds on a page, but not while the player chooses the slot for a skill.
TEST(Guide, letsASlowPlayerEquipASkill) {
  RunningGame game;
  game->play("fight; give SKILL 3 1; give SKILL 4 1");
  standAt(2032);
  Player::OnBattleResult(BattleResult::LOSE, 1, 1, {});
  ASSERT_TRUE(followsGuide(game, [&] { return game->find("SkillDetailPopup") != nullptr; }));
  game->wait(20);
  game->play("tap SkillDetailPopup/equipBtn");
  EXPECT_EQ(pointedAt(game), game->await("EquipSkillPopup/itemList/slot").path());
}

TEST(Guide, letsASlowPlayerRaiseOrbs) {
  RunningGame game;
  game->play("fight; stage 299");
  for (const RingData& ring : tables().GetRingDatas())
    store().AddRing(std::make_shared<RingProperty>(RingProperty{player().UserNo(), ring.DataId, 1}));
  standAt(2539);
  Player::OnBattleResult(BattleResult::LOSE, 1, 1, {});
  ASSERT_TRUE(followsGuide(game, [&] { return game->find("RingCollectionPopup") != nullptr; }));
  game->wait(20);
  EXPECT_EQ(pointedAt(game), game->await("RingCollectionPopup/row/levelUpBtn").path());
  // The hand leads out when all copies are used.
  EXPECT_TRUE(followsGuide(game, [&] { return !game->find("RingCollectionPopup"); }));
  EXPECT_FALSE(ContentsNotification::Instance->IsContentsAvailable(NotificationType::RING_COLLECTION_OPEN));
}

TEST(Guide, showsADefeatedHeroAllThatMakesHimStronger) {
  RunningGame game("--account mid");
  takeDailyGifts(game);
  static constexpr int32 bestRing = 5024, rider = 22;
  const struct {
    const char* what;
    void (*give)();
    double (*progress)();
  } cases[] = {
      {"jewellery", [] { player().GiveReward(ItemType::EQUIPMENT, bestRing, 1, false); },
       [] { return ownedPiece(*tables().GetEquipmentData(bestRing))->EquipState ? 1. : 0.; }},
      {"a mount",
       [] {
         player().ChangeCostume(CostumeType::COSTUME, 0);
         player().GiveReward(ItemType::COSTUME, rider, 1, false);
       },
       [] { return store().GetEquippedCostumeId(CostumeType::COSTUME) > 0 ? 1. : 0; }},
      {"soul stones",
       [] {
         player().GiveReward(ItemType::GROCERY, tables().GetGroceryData("ITEM_SOUL_STONE")->Id, 1e5, false);
       },
       [] { return sumOf(tables().GetMedalInfoDatas(MedalType::ADVANCED), medalStep); }},
  };
  for (const auto& [what, give, progress] : cases) {
    PopupManager::Instance->HideAllPopups();
    standAt(2568);
    give();
    const double before = progress();
    Player::OnBattleResult(BattleResult::LOSE, 299, 299, {});
    EXPECT_TRUE(followsGuide(game, [&] { return progress() > before; })) << what << " " << pointedAt(game);
  }
}

TEST(Guide, showsMoreAfterTheFirstLeagues) {
  RunningGame game;
  game->play("fight; stage 240");

  // After a defeat, the hand leads to the rewards of collections, and to levels of critical hits.
  const int32 collection = tables().GetEquipmentCollections(CollectionType::EQUIPMENT).begin()->AchievementId;
  Change().quest(collection, 1);
  standAt(2420);
  player().UpdateMoney(1'000'000, 0);
  Player::OnBattleResult(BattleResult::LOSE, 240, 240, {});
  EXPECT_TRUE(followsGuide(game, [&] { return isRewarded(collection); }));
  EXPECT_GT(reinforcementStep(AbilityType::CRITICAL_PROB, 1).level, 0);

  // Later, spare diamonds are for artefacts. The hand also leads out of the window that shows them.
  PopupManager::Instance->HideAllPopups();
  standAt(2426);
  player().UpdateMoney(0, 20'000);
  Player::OnBattleResult(BattleResult::LOSE, 240, 240, {});
  EXPECT_TRUE(followsGuide(game, [&] { return game->find("ArtifactDrawResult") != nullptr; }));
  EXPECT_TRUE(followsGuide(game, [&] { return game->find("ArtifactDrawResult") == nullptr; }));
}

TEST(Guide, leadsToPassesTaxesAndMailsIfABuildingIsTooExpensive) {
  RunningGame game;
  game->play("fight; stage 240");
  DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::PrologueTalkOver] = true;
  standAt(2259);
  player().UpdateMoney(0, -account().Diamond);
  EXPECT_TRUE(followsGuide(game, [&] { return game->find("TerritoryBuildingPopup") != nullptr; }));
  constexpr int32 farm = 2;
  store().AddTerritory(std::make_shared<TerritoryProperty>(TerritoryProperty{player().UserNo(), farm, 1}));
  account().TerritoryTaxUpdated = serverTime().addHours(-1);
  auto mail = std::make_shared<MailProperty>();
  mail->AttachItemType = ItemType::DIAMOND;
  mail->ExpiredTime = serverTime().addDays(1);
  store().AddMail(mail);
  PopupManager::Instance->HideAllPopups();
  EXPECT_TRUE(followsGuide(game, [&] { return game->find("PassPackagePopup") != nullptr; }));
  claimPasses(game);
  player().UpdateMoney(0, -account().Diamond);
  EXPECT_TRUE(followsGuide(game, [&] { return game->find("TerritoryTaxPopup") != nullptr; }));
  player().GetTerritoryTax();
  player().UpdateMoney(0, -account().Diamond);
  PopupManager::Instance->HideAllPopups();
  EXPECT_EQ(pointedAt(game), game->await("btnMailbox").path());
  // The hand doesn't lead back to the mailbox for a mail that the server hasn't opened yet.
  PostOffice::Instance->claim(store().GetAllMail());
  EXPECT_EQ(nextStepToRewards(), nullptr);
}

TEST(QuestWidgets, goFromTheTutorialToTheLadder) {
  RunningGame game("--account mid");
  takeDailyGifts(game);

  standAt(2004);
  game->wait(0.2);
  EXPECT_TRUE(game->text("TutorialQuest/nameText").ends_with(" (0/3)"));
  game->play("tap TutorialQuest; await UIGrowthReinforcement; back");
  // This player has built all that their league allows, and a quest that can't go on is done at once.
  store().GetTerritory(farmBuilding)->BuildingLevel = 1;
  standAt(2217);
  game->play("wait 0.2; tap TutorialQuest; await TerritoryConstructionPopup; back; back");

  game->play("battle tower");
  EXPECT_TRUE(game->comes([&] { return !isSeen(game, "TutorialQuest"); }));
  Battle::Instance->GoHunting();
  EXPECT_TRUE(game->comes([&] { return isSeen(game, "TutorialQuest"); }));
  PopupManager::Instance->HideAllPopups();

  // If the player closes the window of the last reward, the reward isn't lost, and is paid once.
  standAt(2572, COMPLETED);
  game->wait(0.2);
  EXPECT_TRUE(game->text("TutorialQuest/nameText").ends_with("<color=#00FFF4>(Done)</color>"));
  game->play("tap TutorialQuest; await TutorialQuestFinished; back");
  EXPECT_FALSE(game->find("TutorialQuest"));
  leaveAndComeBack(game);
  int64 before = account().Diamond;
  game->play("tap TutorialQuestFinished/btnOk");
  EXPECT_GE(account().Diamond, before + 10'000);
  EXPECT_EQ(stateOf(2999), FINISHED);
  EXPECT_FALSE(game->find("TutorialQuestFinished"));

  game->play("tap RankerChallenge");
  EXPECT_TRUE(game->text("RankerChallenge/nameText").ends_with(" (0/1)"));
  EXPECT_EQ(stateOf(3210), NOT_YET);
  const std::string first = game->text("RankerChallenge/nameText");
  player().DoQuest(3210, 1);
  game->play("await RankerChallenge/frameCompleted; tap RankerChallenge");
  EXPECT_TRUE(game->find("RankerChallenge/frameProgress"));
  EXPECT_NE(game->text("RankerChallenge/nameText"), first);
}

TEST(QuestWidgets, areGoneAfterTheLastRank) {
  RunningGame game("--account max");
  takeDailyGifts(game);
  game->play("await RankerChallenge/frameCompleted; tap RankerChallenge");
  EXPECT_FALSE(game->find("RankerChallenge"));
  EXPECT_FALSE(game->find("TutorialQuest"));
  game->play("battle tower; wait 3");
}

TEST(Dialogue, playsWhatIsAskedForInOrder) {
  RunningGame game("--account mid");
  takeDailyGifts(game);
  auto heard = []() -> bool& {
    return DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::HuntingGroundTalkOver];
  };
  heard() = false;
  DialoguePopup::Show(DialogueType::HUNTING_GROUND);
  DialoguePopup::Show(DialogueType::SUMMONER_COSTUME);
  DialoguePopup::Show(DialogueType::PROMOTED, 2);
  game->play("wait 0.5; tap DialoguePopup/btnAction");  // ignored: the speech still fades in
  DialoguePopup::Show(DialogueType::FIRST_PLACE, 1);

  for (std::string line : {"TEXT_NPC_HUNTING_GROUND_TAKL_0", "TEXT_NPC_HUNTING_GROUND_TAKL_1",
                           "TEXT_LEAGUE_2_PROMETED", "TEXT_LEAGUE_1_ACHIEVED_FIRST"}) {
    ASSERT_TRUE(game->find("DialoguePopup"));
    EXPECT_EQ(game->text("DialoguePopup/text"), GetText(line));
    EXPECT_EQ(heard(), line.starts_with("TEXT_LEAGUE"));
    game->play("await DialoguePopup/next; tap DialoguePopup/btnAction");
  }
  game->play("tap DialoguePopup/btnAction; wait 0.4");  // a tap too many reaches nothing below the box
  EXPECT_FALSE(game->find("DialoguePopup"));
  game.restart();
  game->play("fight");
  EXPECT_TRUE(heard());
}
