// Tests what the player sees of the battle modes, from the start to the result and back to the hunt.
#include "app/Amounts.h"
#include "app/GameRules.h"
#include "app/PopupManager.h"
#include "battle/Battle.h"
#include "battle/SkillManager.h"
#include "battle/Soldier.h"
#include "engine/widgets/Slider.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/challenge/WorldBossContext.h"
#include "records/messages/WorldBoss.h"
#include "support/RunningGame.h"
#include "ui/skills/DeckView.h"

using enum BattleContentsType;

namespace {

Battle& battle() { return *Battle::Instance; }

void clearScreen(RunningGame& game) {
  PopupManager::Instance->HideAllPopups();
  game->wait(0.1);
}

void reach(RunningGame& game, BattleContentsType mode) {
  ASSERT_TRUE(game->comes([mode] { return battle().BattleContentsType() == mode && battle().InBattle(); }));
  clearScreen(game);
}

void begin(RunningGame& game, BattleContentsType mode) {
  game->play("battle " + nameOf(mode));
  reach(game, mode);
}

enum class Ending { Won, Fallen, BothFallen, TimeOver };

void end(Ending ending) {
  const bool both = ending == Ending::BothFallen;
  if (ending == Ending::Won || both) battle().GetEnemyBattleUnit()->ChangeState(CreatureState::DEAD);
  if (ending == Ending::Fallen || both) battle().GetCharacter()->ChangeState(CreatureState::DEAD);
  if (ending == Ending::TimeOver) battle().PassedTime = 0.001f;
}

double owned(const RewardData& reward) {
  return static_cast<double>(reward.ItemType == ItemType::DIAMOND ? account().Diamond
                                                                  : player().GetItemCount(reward.DataId));
}

}  // namespace

TEST(BattleViews, eachChallengeShowsItsViewEndsInItsResultAndLeadsBack) {
  const std::vector<std::string> panels{
      "partyInfo/sliderBg", "namePlates", "damageSum", "uiDuel", "uiRaid", "uiTower", "uiWorldBoss"};
  const struct {
    BattleContentsType mode;
    std::vector<std::string> shown;
    Ending ending;
    std::string result;
    const char* opens = nullptr;  // the window after OK; null: the result closes by itself
  } cases[] = {
      {DUNGEON, {panels[0], "namePlates"}, Ending::TimeOver, "DungeonReward", "ChallengePopup"},
      {PROMOTION, {panels[0], "namePlates"}, Ending::Fallen, "defeatEffect"},
      {PROMOTION, {panels[0], "namePlates"}, Ending::Won, "promotionCelebration"},
      {DUEL, {panels[0], "uiDuel"}, Ending::Fallen, "defeatEffect"},
      {DUEL, {panels[0], "uiDuel"}, Ending::BothFallen, "defeatEffect"},
      {DUEL, {panels[0], "uiDuel"}, Ending::Won, "DuelWinningReward", "ChallengePopup"},
      {RAID, {panels[0], "namePlates", "uiRaid"}, Ending::Fallen, "RaidReward", "ChallengePopup"},
      {TOWER, {"uiTower"}, Ending::TimeOver, "TowerReward", "ChallengePopup"},
      {DEFENSIVE_BATTLE, {"uiTower"}, Ending::Fallen, "TowerReward", "ChallengePopup"},
      {DEVILS_WORLD,
       {panels[0], "namePlates", "damageSum"},
       Ending::TimeOver,
       "DevilsWorldReward",
       "ChallengePopup"},
      {RELIC_WAR, {panels[0], "namePlates", "damageSum"}, Ending::TimeOver, "RelicWarReward", "GuildPopup"},
      {DIMENSION_PLUNDER, {panels[0], "namePlates"}, Ending::TimeOver, "defeatEffect"},
      {DIMENSION_PLUNDER, {panels[0], "namePlates"}, Ending::Won, "promotionCelebration"},
      {WORLD_BOSS, {"uiWorldBoss"}, Ending::TimeOver, "worldBossResult"},
  };
  RunningGame game("--account mid");
  for (const auto& challenge : cases) {
    SCOPED_TRACE(nameOf(challenge.mode) + " " + challenge.result);
    game->play("battle " + nameOf(challenge.mode));
    ASSERT_TRUE(
        game->comes([&] { return battle().BattleContentsType() == challenge.mode && battle().InBattle(); }));
    PopupManager::Instance->HideAllPopups();
    for (const std::string& panel : panels)
      EXPECT_EQ(game->find(panel) != nullptr, std::ranges::count(challenge.shown, panel) > 0) << panel;
    EXPECT_TRUE(game->find("sliderBossChallengeTimeLimit"));
    EXPECT_NE(game->text("stageTitle"), "");

    end(challenge.ending);
    game->await(challenge.result);
    if (challenge.opens) {
      game->tap(challenge.result + "/btnOk");
      EXPECT_TRUE(game->find(challenge.opens));
    }
    reach(game, HUNTING);
    EXPECT_TRUE(game->comes([&] { return !game->find(challenge.result); }, 5));
    for (const std::string& panel : panels) EXPECT_FALSE(game->find(panel)) << panel;
    EXPECT_TRUE(game->find("btnLeagueBattle"));
  }
}

TEST(BattleViews, resultWindowsTellWhatWasWonAndPayItOnce) {
  RunningGame game("--account mid");
  game->play("fight");
  const RewardData gems{ItemType::DIAMOND, 0, 1500};
  auto gold = [](double value) { return RewardData{ItemType::GOLD, 0, value}; };
  const struct {
    std::string popup;
    std::function<void()> raise;
    std::string score, amount;
    int64 paid;
    bool reopens = true;
  } cases[] = {
      {"DungeonReward", [&] { Player::OnDungeonResult(1234, gold(999'999), gems); }, "1234", "999,999", 0},
      {"DungeonReward", [&] { Player::OnDungeonResult(7, gold(1e6), gems); }, "7", ToDamageString(1e6), 0},
      {"DevilsWorldReward", [&] { Player::OnDevilsWorldResult(5, {}, {}); }, "5", "0", 0},
      {"DuelWinningReward", [] { Battle::OnDuelWin(12, 7, 30); }, "Rank 12 -> rank 7", "30 diamonds", 30},
      {"RaidReward", [] { Battle::OnRaidResult(1, 1e30, 2100, 0); }, ToDamageString(1e30), "2,100", 2100},
      // This result pays nothing here, because the hero is hunting and not in a tower fight or a siege.
      {"TowerReward", [&] { Battle::OnTowerResult(40, gems); }, "40", "1,500", 0},
      {"GuildAssaultWinningReward", [] { Battle::OnGuildAssaultWin("", 0, 0, 0); }, "No revenge today.", "0",
       0, false},
      {"GuildAssaultWinningReward", [] { Battle::OnGuildAssaultWin("", 3, 2500, 12); },
       GetText("TEXT_GUILD_ASSAULT_WIN", "", "Elite", ""), "2,500", 12, false},
      {"RelicPlunderReward", [] { Battle::OnRelicPlunderSuccess(-1, 13); }, "", "13 diamonds", 13},
  };
  for (const auto& result : cases) {
    SCOPED_TRACE(result.popup + " " + result.score);
    reach(game, HUNTING);
    result.raise();
    EXPECT_EQ(game->text(result.popup + "/score"), result.score);
    if (result.amount == "0")
      EXPECT_NE(game->text(result.popup + "/tip"), "");
    else
      EXPECT_EQ(game->text(result.popup + "/rewardValue"), result.amount);
    EXPECT_EQ(game->find(result.popup + "/cheer") != nullptr, result.amount != "0");
    battle().GoHunting();  // clears the field, so that nothing is dropped meanwhile
    const int64 before = account().Diamond;
    game->tap(result.popup + "/btnOk");
    EXPECT_EQ(account().Diamond - before, result.paid);
    EXPECT_EQ(PopupManager::Instance->GetPopupCount() > 0, result.reopens);
  }
  EXPECT_EQ(store().RankingProp->Rank, 7);

  // A siege pays when the player taps OK. During the fight, it shows how many monsters are beaten.
  begin(game, DEFENSIVE_BATTLE);
  battle().KillMonster();
  game->wait(0.1);
  EXPECT_TRUE(game->text("killCount").starts_with("Monsters defeated: "));
  const RewardData kind = tables().GetDefensiveBattleDataByBattleId(battle().StageNo)->ChallengeReward;
  end(Ending::TimeOver);
  game->await("TowerReward");
  const double before = owned(kind);
  game->tap("TowerReward/btnOk");
  EXPECT_GT(owned(kind), before);
}

TEST(BattleViews, theLeagueIsClimbedFightByFight) {
  RunningGame game("--account mid");
  game->play("fight");
  DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::AutoLeagueBattle] = false;
  const int32 league = player().GetCurrentLeagueId(), last = player().GetMaxStageNo(league);
  store().UpdateMaxStage(last - 1);

  // A defeat gives no rank, and empties the bar with the hero's hit points.
  begin(game, LEAGUE);
  end(Ending::Fallen);
  game->await("battleResult/defeatTitle");
  EXPECT_FALSE(game->find("BossKillReward"));
  for (const char* bar : {"heroHp/slider", "heroHp/backSlider"})
    EXPECT_EQ(game->await(bar).get<Slider>()->value(), 0);

  // Before the next fight, the player can choose its mode. Without a choice, it is a fight for the next rank.
  game->await("popupBattleMode");
  EXPECT_TRUE(battle().RankerChallenge());
  game->play("wait 0.5; tap battleStartBtn");
  reach(game, LEAGUE);
  end(Ending::Won);
  game->await("battleResult/victoryTitle");
  EXPECT_EQ(game->text("BossKillReward/title"), "Rank 1 is yours!");
  EXPECT_EQ(game->text("firstPlaceReward/reward"),
            "x" + ToMoneyString(tables().ruleInt(formatText("FIRST_PLACE_REWARD_{0}", league))));
  EXPECT_FALSE(game->find("leaguePromotion"));
  EXPECT_EQ(
      game->text("DialoguePopup/text"),
      GetText(formatText("TEXT_LEAGUE_{0}_ACHIEVED_FIRST", static_cast<int>(player().GetCurrentLeague()))));

  // If automatic fights are switched on, the next fight starts by itself.
  game->play("await popupBattleMode; wait 0.5; tap autoBattleToggle");
  EXPECT_FALSE(game->find("battleStartBtn"));
  reach(game, LEAGUE);
  EXPECT_FALSE(game->find("DialoguePopup")) << "praise covers the skills";
  end(Ending::Won);
  EXPECT_EQ(game->text("leaguePromotion/currentLeagueName"), GetLeagueName(league + 1));
  EXPECT_EQ(account().CurrentLeagueNo, league + 1);
  EXPECT_EQ(game->text("consecutiveVictoryMessage"), "");

  game->play("await popupBattleMode");
  reach(game, LEAGUE);
  game->tap("enemySkillDeck");
  const PropertyStorage& rival = dynamic_cast<const Character&>(*battle().GetEnemyBattleUnit()).state();
  const int32 skill = skillInSlot(rival, SkillType::ACTIVE, chosenDeck(rival, SkillType::ACTIVE), 0);
  EXPECT_EQ(game->text("SkillDeckInfoPopup/deck/Title"),
            GetText(tables().GetSkillData(SkillType::ACTIVE, CreatureType::KNIGHT, skill)->NameAlias));
  game->play("back; tap btnPartyInfo");
  end(Ending::Won);
  EXPECT_EQ(game->text("consecutiveVictoryMessage"), "3 wins in a row!");
  EXPECT_TRUE(game->comes([&] {
    return game->find("Notify") && game->text("Notify/Text").starts_with("Rank ");
  })) << "the banner would lie across the window's text";
  for (const char* overlay : {"leaguePromotion", "firstPlaceReward", "popupBattleMode"})
    EXPECT_FALSE(game->find(overlay)) << overlay;
}

TEST(BattleViews, dropsAndBuffsFillTheirRowsAndLeaveThem) {
  RunningGame game("--account new");
  game->play("fight");
  battle().stopRoutines();
  battle().node().setActive(false);  // without fighters, nothing else is dropped or cast
  game->wait(4);

  Battle::OnItemDropped(ItemType::DIAMOND, 0, 99);
  for (int drop = 1; drop <= 9; ++drop) Battle::OnItemDropped(ItemType::GOLD, 0, drop);
  game->wait(3.4);
  EXPECT_EQ(game->text("dropItemInfo/Value#0"), "+5");
  EXPECT_EQ(game->text("dropItemInfo/Value#4"), "+1");
  EXPECT_FALSE(game->find("dropItemInfo/Value#5"));
  game->wait(0.4);
  EXPECT_FALSE(game->find("dropItemInfo/Value"));

  auto icons = [&](const std::string& frame) {
    int count = 0;
    while (game->find(formatText("{0}/IconImg#{1}", frame, count))) ++count;
    return count;
  };
  SkillData skill = *tables().GetSkillData(SkillType::ACTIVE, CreatureType::KNIGHT, 1);
  skill.ActionType = SkillActionType::DEBUFF;
  for (BattleTag side : {BattleTag::Character, BattleTag::Monster})
    for (int cast = 0; cast < 6; ++cast) SkillManager::OnBuffAdded(skill, side);
  EXPECT_EQ(icons("heroDebuffFrame"), 5);
  EXPECT_EQ(icons("enemyDebuffFrame"), 0);  // not shown during the hunt
  SkillManager::OnBuffRemoved(skill, BattleTag::Character);
  EXPECT_EQ(icons("heroDebuffFrame"), 4);
  SkillManager::OnBuffAdded(skill, BattleTag::Character);
  EXPECT_EQ(icons("heroDebuffFrame"), 5) << "the next one takes the free place";
}

TEST(BattleViews, aSidesBarTrailsBehindItsLossesButNotBehindHealing) {
  RunningGame game("--account new");
  game->play("battle dungeon; await partyInfo/sliderBg");
  EXPECT_EQ(game->text("enemyPartyName"), "[Level 1] Golden Griffin");
  Soldier& hero = *battle().GetCharacter();
  BattleUnit& boss = *battle().GetEnemyBattleUnit();
  hero.SetBlock(10, false);  // only the test attacks
  boss.SetBlock(10, false);
  const Slider& front = *game->await("heroHp/slider").get<Slider>();
  const Slider& trail = *game->await("heroHp/backSlider").get<Slider>();

  while (hero.PlayBattleParam().Hp > hero.BattleParam().Hp / 2)
    hero.SetDamage({.attacker = &boss, .damage = hero.BattleParam().Hp / 10});
  game->wait(0.1);
  const float wounded = front.value();
  EXPECT_NEAR(wounded, hero.PlayBattleParam().Hp / hero.BattleParam().Hp, 0.1);
  EXPECT_GT(trail.value(), wounded + 0.1f);
  game->wait(2);
  EXPECT_EQ(trail.value(), wounded);

  hero.Heal(hero.BattleParam().Hp);
  game->wait(1);
  EXPECT_GT(front.value(), wounded);
  EXPECT_EQ(trail.value(), wounded);
}

TEST(BattleViews, theWorldBossCountsTheDamageAndCanBeLeft) {
  RunningGame game("--account mid");
  begin(game, WORLD_BOSS);
  EXPECT_FALSE(game->find("mainMenu"));
  ASSERT_TRUE(game->comes([] { return worldBoss().SessionDamage > 0; }));
  const int32 boss = tables().GetWorldBossDataByBattleId(battle().StageNo)->BossId;
  received<WorldBossKillNotifyPacket>()(
      {std::make_shared<WorldBossProperty>(WorldBossProperty{.BossId = boss + 1})});
  EXPECT_FALSE(game->find("worldBossResult"));

  game->tap("exitButton");
  EXPECT_NE(game->text("worldBossResult/damage"), "0");
  EXPECT_FALSE(game->find("exitButton"));
  EXPECT_FALSE(game->find("mainMenu"));
  reach(game, HUNTING);
  EXPECT_TRUE(game->find("mainMenu"));
}

TEST(BattleViews, aSecondNoticeTakesThePlaceOfTheFirstAndItsFullTime) {
  RunningGame game("--account mid");
  game->play("fight");
  const int32 stage = account().MaxStageNo;
  Player::OnBattleResult(BattleResult::WIN, stage, stage, {});
  Player::OnEventJackpotResult(2, 100);
  game->wait(1);
  Player::OnBattleResult(BattleResult::DRAW, stage, stage, {});
  Player::OnEventJackpotResult(5, 2500);
  game->wait(1.5);
  ASSERT_TRUE(game->find("battleResult/drawTitle"));
  EXPECT_EQ(game->find("battleResult")->opacity, 1);
  EXPECT_FALSE(game->find("battleResult/victoryTitle"));
  EXPECT_EQ(game->text("JackpotResultPopup/rewardText"), "2,500");
  game->wait(1);
  EXPECT_FALSE(game->find("battleResult"));
  EXPECT_FALSE(game->find("JackpotResultPopup"));
}
