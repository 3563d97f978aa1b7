#include "battle/Battle.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/challenge/Challenges.h"
#include "player/challenge/WorldBossContext.h"
#include "player/quests/QuestState.h"
#include "records/messages/Duel.h"
#include "support/RunningGame.h"
#include "ui/challenge/ChallengeParts.h"
#include "ui/main/CanvasMain.h"
#include "ui/shared/Hub.h"

namespace {

using enum BattleContentsType;

bool reach(RunningGame& game, BattleContentsType mode) {
  return game->comes([mode] { return Battle::Instance->BattleContentsType() == mode; }, 200);
}

void tapTwice(RunningGame& game, std::string_view button) {
  Button& pressed = *game->await(button).get<Button>();
  game->tap(button);
  pressed.click();
}

double owned(const RewardData& reward) { return Price{reward.ItemType, reward.DataId}.owned(); }

TEST(ChallengeMenu, eachModeTakesOneEntryAndLeadsBackWithItsReward) {
  RunningGame game("--account mid");
  game.arrive();
  const struct {
    BattleContentsType mode;
    const char *way, *enter, *result;
    Quota quota;
    RewardData reward;
  } modes[] = {
      {DUNGEON, "tap CHALLENGE_DUNGEON; tap row#3/Button_Challenge", "enterBtn", "DungeonReward",
       entriesOf(DUNGEON, 4), dungeonRewards(4)[0]},
      {RAID,
       "tap CHALLENGE_RAID",
       "UIContentsRaid/btnChallenge",
       "RaidReward",
       entriesOf(RAID),
       {ItemType::DIAMOND}},
      {TOWER,
       "tap CHALLENGE_TOWER; drag UIContentsTower/scroll 0 -8000; wait 1",
       "row/Button_Challenge",
       "TowerReward",
       entriesOf(TOWER),
       {ItemType::DIAMOND}},
      {DEFENSIVE_BATTLE,
       "tap SIEGE",
       "row#1/Button_Challenge",
       "TowerReward",
       {ContentQuotaType::DEFENSIVE_BATTLE_FREE_ENTRANCE},
       tables().GetDefensiveBattle(2)->ChallengeReward},
      {DEVILS_WORLD, "tap CHALLENGE_DEVILS_WORLD; tap row#1/Button_Challenge", "enterBtn",
       "DevilsWorldReward", entriesOf(DEVILS_WORLD, 2),
       tables().GetDevilChallengeRewards(2)[0].RewardList[0]},
  };
  game->tap("btnChallenge");
  for (const auto& [mode, way, enter, result, quota, reward] : modes) {
    SCOPED_TRACE(nameOf(mode));
    game->play(way);
    const int32 entries = quota.left();
    tapTwice(game, enter);
    if (game->find("skillChangeBtn")) game->tap("skillChangeBtn");  // the fight closes the presets, too
    ASSERT_TRUE(reach(game, mode));
    EXPECT_EQ(quota.left(), entries - 1);
    EXPECT_EQ(PopupManager::Instance->GetPopupCount(), 0);

    const double before = owned(reward);
    std::string won = game->text(std::string(result) + "/rewardValue");
    std::erase(won, ',');
    game->tap(std::string(result) + "/btnOk");
    EXPECT_GE(owned(reward) - before, std::max(std::stod(won), 1.)) << "monsters drop some, too";
    game->await("ChallengePopup");  // opens again before the hero is back in the hunt
  }
  game->play("tap CHALLENGE_WORLD_BOSS; tap UIContentsWorldBoss/btnChallenge");
  EXPECT_TRUE(reach(game, HUNTING));
  EXPECT_TRUE(reach(game, WORLD_BOSS));
}

TEST(ChallengeMenu, aFightThatIsCalledOffBeforeItBeginsCostsNothing) {
  RunningGame game("--account mid");
  game->play("arrive; tap btnChallenge; tap CHALLENGE_RAID; tap UIContentsRaid/btnChallenge");
  EXPECT_EQ(entriesOf(RAID).left(), entriesOf(RAID).full() - 1);
  game->play("back; tap btnHuntingLeft; wait 3");
  EXPECT_EQ(Battle::Instance->BattleContentsType(), HUNTING);
  EXPECT_EQ(entriesOf(RAID).left(), entriesOf(RAID).full());

  // The game must report to the server that the player has left the fight. Otherwise the extras would wait
  // for the player's first attack, and the boss would lose no hit points.
  game->play(
      "tap btnChallenge; tap CHALLENGE_WORLD_BOSS; tap UIContentsWorldBoss/btnChallenge;"
      "answered WORLD_BOSS_ENTER_REQ; back; tap btnHuntingRight; wait 3");
  EXPECT_EQ(Battle::Instance->BattleContentsType(), HUNTING);
  EXPECT_EQ(worldBossEntries.left(), worldBossEntries.full());
  const double hitPoints = worldBoss().WorldBossProp().CurrentHp;
  EXPECT_TRUE(game->comes([=] { return worldBoss().WorldBossProp().CurrentHp < hitPoints; }, 100));

  game->server().command("refuse WORLD_BOSS_ENTER_REQ");
  worldBoss().Enter(WorldBossContext::Entry::Free);
  Battle::Instance->GoHunting();
  EXPECT_TRUE(game->comes([] { return worldBossEntries.left() == worldBossEntries.full(); }))
      << "also if the server refuses it after the hero has gone hunting";

  EXPECT_TRUE(mayBeginChallengeOrToast());
  send(RequestDuelReqPacket{.Type = ContentsType::DUEL});
  EXPECT_FALSE(mayBeginChallengeOrToast()) << "a late answer to the duel would end another challenge";
}

TEST(ChallengeMenu, rewardsByDamageNameWhatComesWithAllBonuses) {
  constexpr int32 raid = 2;
  RunningGame game("--account max");
  game->play("arrive; tap btnChallenge; tap CHALLENGE_RAID; tap rightArrowBtn; tap btnChallengeReward");
  const auto tiers = tables().GetRaidChallengeRewards(raid);
  const auto* swept = tables().GetRaidChallengeReward(raid, store().GetRaidRanking(raid)->PrevDamage);
  const Node& row = *game->await("RaidChallengeReward/itemList")
                         .children()[static_cast<std::size_t>(swept - tiers.begin())];
  const std::string offered = row.find("Text_Reward")->get<Label>()->text();
  const double before = owned(swept->RewardList[0]);
  game->play("back; tap UIContentsRaid/sweepBtn; answered RAID_RESULT_REQ");
  EXPECT_EQ(ToMoneyString(owned(swept->RewardList[0]) - before), offered);
  EXPECT_GT(owned(swept->RewardList[0]) - before, swept->RewardList[0].Value);
}

TEST(ChallengeMenu, theTowerPromisesWholeAmountsAndPaysThem) {
  RunningGame game("--account mid");
  game->play("arrive; tap btnChallenge; tap CHALLENGE_TOWER; drag UIContentsTower/scroll 0 -8000; wait 1");
  const std::string offered = game->text("row/challengeReward/Count");
  const int each = std::stoi(offered.substr(1));
  EXPECT_EQ(offered, formatText("x{0}", each));
  const int64 before = account().Diamond, rewards = bestKills(1) / tables().ruleInt("TOWER_REWARD_UNIT");
  game->play("tap row/Button_Sweep; answered TOWER_RESULT_REQ");
  EXPECT_GE(account().Diamond, before + each * rewards);

  game->tap("row/Button_Challenge");
  ASSERT_TRUE(reach(game, TOWER));
  const std::string floor = GetText(tables().GetDimensionTowerData(1)->NameAlias);
  EXPECT_NE(game->text("uiTower/killCount").find(floor), std::string::npos)
      << "not the floor that was tapped";
}

TEST(ChallengeMenu, spoilsArriveAlsoWhenTheGameIsLeftBeforeTheyAreClaimed) {
  constexpr int64 leastOfARaid = 300;
  RunningGame game("--account mid");
  for (const char* until : {"await RaidReward/btnOk", "sent RAID_RESULT_REQ"}) {
    game.arrive();
    const int64 before = account().Diamond;
    game->play("tap btnChallenge; tap CHALLENGE_RAID; tap UIContentsRaid/btnChallenge");
    game->play(until);
    game.restart();
    game->logIn();
    EXPECT_GE(account().Diamond, before + leastOfARaid) << until;
  }
}

TEST(ChallengeMenu, aBeginnerFindsTheFirstDungeonOpenAndNeedsATicketForTheSecond) {
  RunningGame game("--account new");
  game.arrive();
  game->play("tap btnChallenge; await UIContentsWorldBoss; tap CHALLENGE_DUNGEON");
  EXPECT_FALSE(game->isReachable(game->await("row/Button_Challenge")));
  game->play("back; stage TOWER; tap btnChallenge; tap CHALLENGE_DUNGEON");
  EXPECT_FALSE(game->isReachable(game->await("row#2/Button_Challenge"))) << "opens later";
  game->tap("row#1/Button_Challenge");
  const Price ticket = ticketsFor(*tables().GetDungeonData(2));
  const Quota event = entriesOf(DUNGEON, 2), first = entriesOf(DUNGEON, 1);
  ASSERT_FALSE(ticket.canPay());
  game->tap("enterEventBtn");
  game->give("ITEM_DUNGEON_TICKET", 2 * ticket.amount);  // enough for two of three entries
  game->play("tap sweepBtn; tap btnRight10");
  EXPECT_EQ(game->text("countText"), "3");
  player().UpdateDungeonClear(2, 7);  // cleared in a fight while the window is open
  game->play("wait 0.1");
  EXPECT_EQ(game->text("DungeonSweepPopup/topRecord"), GetText("TEXT_DUNGEON_TOP_RECORD", 7));
  game->tap("btnConfrim");
  EXPECT_EQ(event.left(), 3) << "neither without a ticket nor with too few";
  game->play("tap btnLeft; tap btnConfrim");
  EXPECT_EQ(std::pair(event.left(), ticket.owned()), std::pair(1, 0.));

  game->play("back; back; tap row/Button_Challenge; tap enterBtn; tap DungeonReward/btnOk");
  EXPECT_EQ(first.left(), 2);

  // A tap on the guide's quest opens the quest's tab, but only if it is in this menu.
  Hub& menu = *game->await("ChallengePopup").get<Hub>();
  using Quest = TutorialQuestType;
  for (Quest quest : {Quest::DUNGEON, Quest::RAID, Quest::DUEL, Quest::PROMOTION, Quest::TOWER}) {
    CanvasMain::TutorialShortcutEvent(quest);
    EXPECT_EQ(menu.GetCurrnetSubMenu(), "CHALLENGE_" + nameOf(quest));
  }
  CanvasMain::TutorialShortcutEvent(Quest::MONSTER_RACE);
  EXPECT_EQ(menu.GetCurrnetSubMenu(), "CHALLENGE_TOWER");
  EXPECT_TRUE(menu.GetPanel("CHALLENGE_TOWER")->shown());
  EXPECT_FALSE(menu.GetPanel("MONSTER_RACE"));
  ASSERT_TRUE(reach(game, HUNTING));
  game->tap("row/Button_Sweep");
  EXPECT_EQ(entriesOf(TOWER).left(), 5) << "nothing to sweep yet";
  EXPECT_FALSE(game->isReachable(game->await("row#1/Button_Challenge")));
}

TEST(ChallengeMenu, theGuidesHandLeadsToTheDungeonWhichCountsForItsQuest) {
  RunningGame game("--account new");
  game->play("server quest new 222; arrive; follow; tap UIContentsDungeon/row/Button_Challenge");
  const int32 quest = player().OngoingTutorialQuestId;
  game->tap("enterBtn");
  EXPECT_TRUE(isReached(quest));
}

TEST(ChallengeMenu, aBeginnersFirstDuelIsNoHarderThanTheStageThatOpensIt) {
  RunningGame game("--account new");
  game.arrive();
  const int32 stage = tables().ruleInt("CONTENTS_LIMIT_FOR_DUEL");
  game->play(formatText("stage {0}; arrive; tap btnChallenge; tap CHALLENGE_DUEL; tap row#4/Button_Challenge",
                        stage));
  ASSERT_TRUE(reach(game, DUEL));
  game->reachFight();
  const auto& opponent = Battle::Instance->GetEnemyBattleUnit()->BattleParam();
  const auto& league = tables().GetBattleContentsData(stage).BattleParam;
  EXPECT_LT(opponent.Hp, league.Hp);
  EXPECT_LT(opponent.Damage, league.Damage);
}

TEST(ChallengeMenu, whatTheServerRefusesCostsNothing) {
  RunningGame game("--account mid");
  game.arrive();

  // If the server refuses the result of a fight, the player gets the entry back.
  const int32 raids = entriesOf(RAID).left();
  game->play(
      "server refuse RAID_RESULT_REQ; tap btnChallenge; tap CHALLENGE_RAID; tap UIContentsRaid/btnChallenge;"
      "sent RAID_RESULT_REQ; wait 0.5; server refuse");
  EXPECT_EQ(entriesOf(RAID).left(), raids);
  ASSERT_TRUE(reach(game, HUNTING));

  const struct {
    const char *request, *way, *button;
    Quota quota;
  } paid[] = {
      {"RAID_RESULT_REQ", "tap CHALLENGE_RAID", "sweepBtn", entriesOf(RAID)},
      {"TOWER_RESULT_REQ", "tap CHALLENGE_TOWER; drag UIContentsTower/scroll 0 -8000; wait 1",
       "row/Button_Sweep", entriesOf(TOWER)},
      {"WORLD_BOSS_ENTER_REQ", "tap CHALLENGE_WORLD_BOSS", "UIContentsWorldBoss/btnChallenge",
       worldBossEntries},
  };
  game->tap("btnChallenge");
  for (const auto& [request, way, button, quota] : paid) {
    SCOPED_TRACE(request);
    game->play(way);
    const int32 entries = quota.left();
    const int64 diamonds = account().Diamond;
    game->play(formatText("server refuse {0}; tap {1}; wait 0.5; server refuse", request, button));
    EXPECT_EQ(quota.left(), entries);
    game->play(formatText("tap {0}; wait 0.5", button));
    EXPECT_EQ(quota.left(), entries - 1);
    if (quota.type != worldBossEntries.type) EXPECT_GT(account().Diamond, diamonds + 10);
  }
}

TEST(ChallengeMenu, theWorldBossIsFoughtInCompanyFallsAndComesBack) {
  RunningGame game("--account mid");
  game.arrive();
  game->play("tap btnChallenge; tap UIContentsWorldBoss/btnChallenge; await top5Entries/Nickname#4");
  const int64 diamonds = account().Diamond;
  player().AddWorldBossDamage(worldBoss().Session().MaxHp);
  ASSERT_TRUE(game->comes([] { return worldBoss().IsRespawning(); }));
  EXPECT_TRUE(game->comes([&] { return game->find("worldBossResult"); }, 8)) << "the fight ends with him";
  EXPECT_GT(account().Diamond, diamonds);
  ASSERT_TRUE(reach(game, HUNTING));

  game->play("tap btnChallenge; await respawnRoot; await lastKillRoot");
  const int32 entries = worldBossEntries.left();
  game->tap("UIContentsWorldBoss/btnChallenge");
  EXPECT_EQ(worldBossEntries.left(), entries);
  // When the boss is due, the page shows it in the same frame, also if nothing else has changed.
  auto boss = std::make_shared<WorldBossProperty>(worldBoss().WorldBossProp());
  boss->RespawnTime = serverTime().addSeconds(0.5);
  received<WorldBossKillNotifyPacket>()({boss});
  ASSERT_TRUE(game->comes([] { return !worldBoss().IsRespawning(); }));
  EXPECT_TRUE(game->find("UIContentsWorldBoss/hpBar"));
  EXPECT_FALSE(game->find("UIContentsWorldBoss/btnChallenge"));
  game->tap("UIContentsWorldBoss/btnRanking");
  EXPECT_TRUE(game->text("WorldBossRankingPopup/line/Text_Name").ends_with("]</color> Midori"));
  EXPECT_TRUE(game->find("rewardList/Mine")) << "the reward for the player's own rank";
  game->play("back; away 0.1; await hpBar; await UIContentsWorldBoss/btnChallenge");
  EXPECT_TRUE(game.isOn("UIContentsWorldBoss/btnChallenge"));

  // The last free entry is used before those for an advert.
  store().UpdateContentQuota(worldBossEntries.type, 0, serverTime(), 1);
  game->wait(0.1);
  EXPECT_TRUE(game->find("UIContentsWorldBoss/btnChallenge"));

  // Without any entries left, the button still works and says so.
  store().UpdateContentQuota(worldBossEntries.type, 0, serverTime(), 0);
  store().UpdateContentQuota(worldBossAdverts.type, 0, serverTime(), 0);
  game->play("back; tap btnChallenge");
  EXPECT_TRUE(game.isOn("UIContentsWorldBoss/btnChallenge"));

  // When the free entries are used up, the button offers entries for an advert.
  store().UpdateContentQuota(worldBossAdverts.type, 0, serverTime(), 2);
  game->play("back; tap btnChallenge; tap btnChallengeAd");
  ASSERT_TRUE(reach(game, WORLD_BOSS));
  EXPECT_EQ(worldBossAdverts.left(), 1);
}

TEST(ChallengeMenu, aDuelAPromotionAndADimensionAreWon) {
  RunningGame game("--account mid");
  game.arrive();
  game->play("stage 600; tap btnChallenge; tap CHALLENGE_DUEL");
  const Quota duels{ContentQuotaType::DUEL_FREE_ENTRANCE};
  game->play("server refuse REQUEST_DUEL_REQ; tap row#4/Button_Challenge; wait 0.5; server refuse");
  EXPECT_EQ(duels.left(), duels.full());

  // The test kills the enemy itself, because who would win depends on the balance.
  auto win = [&](BattleContentsType mode) {
    ASSERT_TRUE(reach(game, mode));
    game->reachFight();
    BattleUnit& enemy = *Battle::Instance->GetEnemyBattleUnit();
    while (!enemy.IsDied())
      enemy.SetDamage({.attacker = Battle::Instance->GetBattleUnit(BattleTag::Character, 0), .damage = 1e40});
  };
  const int32 rank = store().GetRankingProperty()->Rank;
  tapTwice(game, "row#4/Button_Challenge");
  EXPECT_EQ(game->text("heroPartyFrame/score"), GetText("TEXT_DUEL_RANK", rank));
  EXPECT_EQ(game->text("enemyPartyFrame/score"), GetText("TEXT_DUEL_RANK", rank - 1));
  win(DUEL);
  game->tap("DuelWinningReward/btnOk");
  EXPECT_EQ(duels.left(), duels.full() - 1);
  EXPECT_EQ(store().GetRankingProperty()->Win, 1);
  EXPECT_EQ(game->text("UIContentsDuel/rank"), GetText("TEXT_DUEL_RANK", rank - 1));
  game->play("tap btnGetRankingReward; tap btnGetReward; wait 0.5");
  EXPECT_FALSE(game.isOn("btnGetReward"));
  ASSERT_TRUE(reach(game, HUNTING));

  const int32 next = player().GetNextPromotionId(2);
  game->play(formatText("back; tap CHALLENGE_PROMOTION; tap ROGUE; tap row#{0}/Button_Challenge", next - 1));
  win(PROMOTION);
  ASSERT_TRUE(reach(game, HUNTING));
  const int64 diamonds = account().Diamond;
  game->play("tap btnChallenge; tap Button_Reward; wait 0.1");
  EXPECT_GT(account().Diamond, diamonds);
  EXPECT_FALSE(game->find("Button_Reward"));

  game->tap("CHALLENGE_DIMENSION_PLUNDER");
  EXPECT_FALSE(game.isOn("plunderAllBtn"));
  tapTwice(game, "row/Button_Challenge");
  win(DIMENSION_PLUNDER);
  ASSERT_TRUE(reach(game, HUNTING));
  EXPECT_EQ(entriesOf(DIMENSION_PLUNDER).left(), 4);
  player().DimensionUnlocked(2);
  store().UpdateContentQuota(ContentQuotaType::DIMENSION_PLUNDER, 2, serverTime(), 0);  // already plundered
  const Price stones = groceries("ITEM_DIMENSION_STONE", 0);
  const double before = stones.owned();
  game->play("tap btnChallenge; tap Button_Develop; tap plunderAllBtn; wait 0.1");
  EXPECT_EQ(store().GetDimensionPlunder(1)->Level, 1);
  EXPECT_GE(stones.owned() - before, 3 * plunderRange(*tables().GetDimensionPlunderData(1), 1).first);
  EXPECT_FALSE(game.isOn("plunderAllBtn"));
}

}  // namespace
