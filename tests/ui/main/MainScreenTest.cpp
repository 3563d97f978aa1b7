#include "app/Amounts.h"
#include "app/BlockDetector.h"
#include "app/LocalNotification.h"
#include "app/Popup.h"
#include "app/SoundManager.h"
#include "battle/Battle.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "player/PlayerAccess.h"
#include "support/OtherPlayer.h"
#include "support/RunningGame.h"
#include "ui/fight/BattleAdvice.h"
#include "ui/main/BattlePowerUpdateOverlay.h"

namespace {

bool toasts(RunningGame& game, const std::string& words) {
  return game->comes(
      [&] {
        bool said = false;
        PopupManager::Instance->canvas(PopupManager::CanvasType::Top).eachBelow<Label>([&](Label& label) {
          said |= label.isShown() && label.text().find(words) != std::string::npos;
        });
        return said;
      },
      3);
}

void hold(RunningGame& game, std::string_view widget, double seconds) {
  Node& node = game->await(widget);
  node.engine().input.press(node.canvasPosition());
  game->wait(seconds);
  node.engine().input.release(node.canvasPosition());
}

void expectIn(const std::string& text, const std::string& part) {
  EXPECT_NE(text.find(part), std::string::npos) << part << " is not in " << text;
}

}  // namespace

TEST(MainScreen, answersEveryButton) {
  RunningGame game("--account mid");
  game.arrive();
  const std::pair<std::string, std::string> buttons[] = {{"btnPartyInfo", "CharacterInfo"},
                                                         {"btnSetting", "SettingPopup"},
                                                         {"btnVip", "VipPopup"},
                                                         {"btnAchievement", "AchievementPopup"},
                                                         {"btnMailbox", "MailPopup"},
                                                         {"btnBuffItem", "BuffItemPopup"},
                                                         {"btnAdBuffs", "BuffItemPopup"},
                                                         {"btnRanking", "RankingPopup"},
                                                         {"btnEvent", "EventPopup"},
                                                         {"btnPassPackage", "PassPackagePopup"},
                                                         {"btnContents", "ContentsPopup"},
                                                         {"btnChatting", "popupChatting"},
                                                         {"btnMainMenu", "UIMainMenu"},
                                                         {"btnChallenge", "ChallengePopup"},
                                                         {"btnTerritory", "TerritoryPopup"},
                                                         {"btnGuild", "GuildPopup"},
                                                         {"btnShop", "ShopPopup"}};
  DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::SummonerGreeted] = true;
  for (const auto& [button, popup] : buttons) {
    game->tap(button);
    game->await(popup);  // rankings open when the server has answered
    game->tap(popup + "/btnExit");
    EXPECT_EQ(PopupManager::Instance->GetPopupCount(), 0) << button;
  }

  // The back key closes the front window. On the main screen, the game asks whether it should close.
  game->play("tap btnShop; back");
  EXPECT_FALSE(game->find("ShopPopup"));
  game->play("back");
  EXPECT_TRUE(game->find(GetText("TEXT_APP_CLOSE_TITLE")));
  game->play("tap Cancel");
  EXPECT_EQ(LocalNotification::scheduled().size(), 2u);

  const int32 league = account().CurrentLeagueNo;
  game->play("tap btnHuntingLeft");
  EXPECT_EQ(account().CurrentLeagueNo, league - 1);
  game->play("tap btnHuntingRight");
  EXPECT_EQ(account().CurrentLeagueNo, league);

  game->play("battle league; tap btnBattleAdvice");
  expectIn(game->text("BattleAdvicePopup/Formula#2"), GetText("TEXT_BATTLE_ADVICE_1_FINAL_DEFESNE"));
  game->play("back; tap btnGoHunting; await btnLeagueBattle");

  // During a challenge, the top frame and the menu button are hidden. The festival's button only shows a
  // message.
  game->play("battle raid");
  EXPECT_TRUE(game->comes([&] { return !game->find("uiTopFrame") && !game->find("btnMainMenu"); }));
  EXPECT_TRUE(SoundManager::Instance->IsPlayBGM("SOUND_BGM_RAID"));
  game->play("tap btnEvent");
  EXPECT_FALSE(game->find("EventPopup"));
  EXPECT_TRUE(toasts(game, GetText("TEXT_CANNOT_USE_CONTENTS_DURING_BATTLE_CHALLENGE")));
}

TEST(MainScreen, tellsABeginnerWhatIsLockedAndWhatHeGains) {
  RunningGame game("--account new");
  game.arrive();
  for (const char* lock : {"imgGuildLocked", "imgRankingLocked", "imgChallengeLocked"})
    EXPECT_TRUE(game->find(lock)) << lock;
  game->play("tap btnRanking");
  EXPECT_TRUE(toasts(game, GetText("TEXT_RANKING_AVAILABLE")));
  game->play("tap btnGuild");
  EXPECT_TRUE(toasts(game, "Unlocks at: "));
  EXPECT_EQ(PopupManager::Instance->GetPopupCount(), 0);

  // Gold is shown in full below a hundred million.
  player().UpdateMoney(99'000'000, 3'000'000'000);
  game->wait(0.1);
  EXPECT_TRUE(game->text("textGold").starts_with("99,000,"));
  EXPECT_TRUE(game->text("textDia").starts_with("3,000,000,"));
  player().UpdateMoney(1'000'000, 0);
  game->wait(0.1);
  EXPECT_TRUE(game->text("textGold").starts_with("100B"));

  EXPECT_FALSE(game->find("battlePowerUpdate"));
  player().UpgradeAbility(AbilityType::DAMAGE, 10);
  auto& gain = *game->await("battlePowerUpdate").get<BattlePowerUpdateOverlay>();
  gain.SetData(50'000, 51'000);
  EXPECT_EQ(game->text("curPower"), "50,900");
  EXPECT_EQ(game->text("powerDiff"), "(+1,000)");
  game->wait(0.5);
  EXPECT_EQ(game->text("curPower"), "51,000");
  EXPECT_TRUE(game->comes([&] { return !gain.isShown(); }, 2));
  player().UpgradeAbility(AbilityType::DAMAGE, 10);
  game->wait(0.5);
  EXPECT_TRUE(gain.isShown()) << "the next gain stays for a while, too";

  // The window with received items only shows the last list.
  const RewardData gold{ItemType::GOLD, 0, 1500}, gems{ItemType::DIAMOND, 0, 2.5};
  Player::OnItemAcquired({gold, gems, gold});
  EXPECT_EQ(game->text("listObj#2"), "Gold received (x1,500)");
  game->play("back");
  Player::OnItemAcquired({gems});
  EXPECT_TRUE(game->text("listObj").ends_with("(x2)"));
  EXPECT_FALSE(game->find("listObj#1"));
  game->play("tap ItemAcquisitionPopup/btnExit");

  // When the notice of a new piece disappears, it must return its item slot to the pool, because the pool has
  // only a few.
  const EquipmentData& piece = *tables().GetEquipmentData(1001);
  Node& top = PopupManager::Instance->canvas(PopupManager::CanvasType::Top);
  Player::OnItemPurchased(ItemType::EQUIPMENT, 1001, 1, true);
  EXPECT_FALSE(top.find("iconPos"));
  Player::OnItemPurchased(ItemType::EQUIPMENT, 1001, 1, false);
  ASSERT_TRUE(top.find("iconPos"));
  EXPECT_EQ(top.find("nameText")->get<Label>()->text(), GetText(piece.NameAlias) + " received");
  Weak<Node> slot = top.find("iconPos")->children().at(0);
  game->wait(2);
  EXPECT_FALSE(top.find("iconPos"));
  EXPECT_TRUE(slot);

  RankingProperty& record = *store().RankingProp;
  record.DailyWin = record.DailyMonsterWin = 3;
  record.Win = 1500, record.Lose = 4500, record.MonsterWin = 500, record.MonsterLose = 500;
  game->play("tap btnPartyInfo; tap RECORD");
  const char* today[] = {"100.0%", "100.0%", "0.0%", "3", "3", "0"};
  const char* total[] = {"25.0%", "50.0%", "20.0%", "1,500", "500", "1,000"};
  for (int i = 0; i < 6; ++i) {
    EXPECT_EQ(game->text(formatText("today/Ability#{0}", i)), today[i]);
    EXPECT_EQ(game->text(formatText("total/Ability#{0}", i)), total[i]);
  }

  // In the second league, the rankings open.
  store().UpdateMaxStage(player().GetMaxStageNo(1) + 1);
  game->play("back; tap btnRanking; await RankingPopup");
  EXPECT_FALSE(game->find("imgRankingLocked"));
}

TEST(OfflineReward, waitsForWhoComesBackAndIsDoubledOnce) {
  RunningGame game("--account new");
  game.arrive();
  store().UpdateMaxStage(3);  // before the first won stage, time away pays nothing
  game->wait(20);
  game.restartAfter(1.5);
  game.arrive();
  const OfflineRewardData reward = player().offlineReward;
  ASSERT_GT(reward.Gold, 0);
  game->play("tap offlineReward; wait 1.1");  // the numbers count up
  EXPECT_TRUE(game->text("offlineRewardTime").starts_with("(Time away) 01:30:"));
  EXPECT_EQ(game->text("goldText"), ToDamageString(reward.Gold));
  EXPECT_FALSE(game->find("offlienReawrdFull"));
  EXPECT_FALSE(game->find("offlineReward"));

  // An advert that is closed early pays nothing.
  const double gold = account().Gold;
  game->play("tap btnAdReward; tap RewardedAd/btnExit; tap btnAdReward; wait 1; back; wait 6");
  EXPECT_TRUE(game->find("OfflineRewardPopup")) << "the back key is the advert's";
  EXPECT_LT(account().Gold, gold + reward.Gold);
  const double exp = player().GetMainHero()->Exp;
  game->play("tap btnAdReward");
  EXPECT_TRUE(game->comes([&] { return account().Gold >= gold + reward.Gold; }));
  EXPECT_GE(player().GetMainHero()->Exp, exp + reward.Exp);
  EXPECT_FALSE(game->find("btnAdReward"));
  EXPECT_EQ(game->text("OfflineRewardPopup/doubled"), GetText("TEXT_OFFLINE_REWARD_DOUBLED"));
  EXPECT_EQ(player().offlineReward.Gold, 0);
  EXPECT_EQ(store().GetAchievement(static_cast<int32>(AchievementDataId::DAILY_SHOW_ADS))->RepeatCount, 1);

  game.restartAfter(100);
  game.arrive();
  game->play("tap offlineReward");
  EXPECT_TRUE(game->find("offlienReawrdFull"));
  game->play("away 3; wait 3; tap OfflineRewardPopup/btnOk");
  EXPECT_FALSE(game->find("OfflineRewardPopup"));
  game->play("tap offlineReward; wait 0.1");  // time away while the window was open has its own reward
  EXPECT_TRUE(game->text("offlineRewardTime").starts_with("(Time away) 03:00:"));

  // A pause doesn't replace a chest for a longer absence.
  game->play("back; away 2; wait 3; away 0.5; wait 3; tap offlineReward; wait 0.1");
  EXPECT_TRUE(game->text("offlineRewardTime").starts_with("(Time away) 02:00:"));
}

TEST(MainScreen, tellsOfOneUnlockAfterTheOther) {
  RunningGame game("--account new");
  game.arrive();
  game->play("tap btnSetting");
  Player::OnSpecialReleased("first", NotificationType::HERO_TRAINING_AVAILABLE);
  Player::OnSpecialReleased("second", NotificationType::PET_AVAILABLE);
  game->wait(0.5);
  EXPECT_FALSE(game->find("ConfirmPanel")) << "it waits until no window is open";
  Battle::Instance->Try(BattleContentsType::RAID);
  game->play("back; wait 3");
  EXPECT_FALSE(game->find("ConfirmPanel")) << "and until the challenge is over";
  Battle::Instance->GoHunting();
  ASSERT_TRUE(game->comes([&] { return game->find("ConfirmPanel") != nullptr; }));
  EXPECT_EQ(game->text("ConfirmPanel/descText"), "first");
  game->play("tap ConfirmPanel/btnConfrim; wait 0.5");
  EXPECT_FALSE(game->find("ConfirmPanel"));
  game->play("tap UIMainMenu/btnExit; wait 0.5");
  EXPECT_EQ(game->text("ConfirmPanel/descText"), "second");
  game->play("back; wait 0.5");
  EXPECT_FALSE(game->find("ConfirmPanel"));
  EXPECT_TRUE(game->find("UIMainMenu"));
}

TEST(Buffs, startByAdvertsAndShowTheirTime) {
  RunningGame game("--account new");
  game.arrive();
  game->play("tap btnBuffItem");
  EXPECT_EQ(game->text("row#2/Button_Show"), GetText("TEXT_FIRST_FREE"));
  EXPECT_EQ(game->text("row#2/Desc"), "Gold x1.5");
  game->play("tap row#2/Button_Show; wait 1");
  EXPECT_TRUE(player().AdBuffActivated(3));
  EXPECT_TRUE(game->text("row#2/LeftTime").starts_with("59 min"));
  EXPECT_EQ(game->text("btnAdBuffs/Text#2"), "60m");
  EXPECT_EQ(game->text("btnAdBuffs/Text#0"), "0m");

  EXPECT_FALSE(game.isOn("row#2/Button_LevelUp"));
  for (int64 kills = tables().GetAchievementData(11503, 1)->RepeatCount; kills > 0; --kills)
    player().KillMonster();
  game->wait(0.1);
  EXPECT_FALSE(game->find("row#0/Button_LevelUp")) << "this one doesn't run";
  game->tap("row#2/Button_LevelUp");
  EXPECT_EQ(game->text("row#2/Level"), "Lv.1");
  EXPECT_EQ(game->text("row#2/Desc"), "Gold x1.51");

  // The second time, the buff costs an advert and one of the day's uses.
  const ContentQuotaType quota = tables().GetAdBuffData(3).ContentQuotaType;
  const int32 uses = player().GetQuotaLeft(quota, 3);
  store().UpdateItemExpiredTime(ItemType::ADS_BUFF, 3, serverTime());
  game->wait(1);
  EXPECT_EQ(game->text("row#2/Button_Show"), "1 h");
  game->play("tap row#2/Button_Show");
  EXPECT_FALSE(player().AdBuffActivated(3));
  EXPECT_TRUE(game->comes([] { return player().AdBuffActivated(3); }));
  EXPECT_EQ(player().GetQuotaLeft(quota, 3), uses - 1);

  store().UpdateContentQuota(quota, 1, serverTime(), 0);
  game->play("tap row#0/Button_Show");
  EXPECT_TRUE(toasts(game, GetText("TEXT_NOTIFICATION_NOT_ENOUGH_CONTENTQUOTA")));
  EXPECT_FALSE(player().AdBuffActivated(1));

  DataGame::Instance->IsTestMode = true;  // as if the player had paid to remove adverts
  game->wait(0.1);
  EXPECT_EQ(game->text("row#0/LeftTime"), GetText("TEXT_AD_BUFF_UNLIMITED"));
  EXPECT_EQ(game->text("btnAdBuffs/Text#0"), "∞");

  game->play("back");
  EXPECT_FALSE(game->find("premiumBuffItem"));
  game->play("server premium 1; server premium 2");
  const auto minutesShown = [&] { return std::atoi(readable(game, "premiumBuffItem").c_str()); };
  EXPECT_TRUE(happens(game, [&] { return minutesShown() > 60; })) << "the second one lasts two hours";
  EXPECT_FALSE(game->find("PremiumBuffPopup#1")) << "one window at a time";
  EXPECT_TRUE(player().premiumBuffOn);
  EXPECT_EQ(game->text("PremiumBuffPopup/title"), "GM's gold rush");
  game->play("tap premiumBuffItem");
  EXPECT_TRUE(toasts(game, player().ServerProp->PremiumBuffExpiredTime.text()));
  game->play("wait 3; tap dailyBuffItem");
  EXPECT_FALSE(game->find("PremiumBuffPopup"));
  EXPECT_TRUE(toasts(game, "Damage and hit points +20% today"));
  game->play("server cut new; server premium 3");
  EXPECT_TRUE(happens(game, [&] { return minutesShown() > 120; })) << "also after a broken connection";
  EXPECT_FALSE(game->find("PremiumBuffPopup"));

  player().UpdateItem(ItemType::IAP, 703, 1, 300);
  player().UpdateItem(ItemType::IAP, 701, 1, 1500);
  game->wait(0.1);
  EXPECT_EQ(game->text("rapidGrowthBuffItem"), "5h");
  EXPECT_EQ(game->text("limited1BuffItem"), "1,500m");
  store().UpdateItemExpiredTime(ItemType::IAP, 701, serverTime());
  game->wait(0.1);
  EXPECT_FALSE(game->find("limited1BuffItem"));
}

TEST(Buffs, countForTheHeroFromTheirStartToTheirEnd) {
  RunningGame game("--account new");
  game->play("arrive; tap btnBuffItem");
  const BattleParameter& hero = Battle::Instance->GetBattleUnit(BattleTag::Character, 0)->BattleParam();
  const BattleParameter plain = hero;
  game->play("tap row#0/Button_Show; tap row#1/Button_Show");
  const double buffed = hero.Damage;
  EXPECT_GT(buffed, plain.Damage);
  EXPECT_GT(hero.Hp, plain.Hp);

  Change().quest(11501, tables().GetAchievementData(11501, 1)->RepeatCount);
  game->play("wait 0.1; tap row#0/Button_LevelUp");
  EXPECT_GT(hero.Damage, buffed);

  store().UpdateItemExpiredTime(ItemType::ADS_BUFF, 1, serverTime());
  EXPECT_TRUE(game->comes([&] { return hero.Damage == plain.Damage; }, 11));
}

TEST(PowerSaving, hidesTheFightUntilAFingerStays) {
  RunningGame game("--account mid");
  game.arrive();
  Node& shop = game->await("btnShop");
  auto reachesShop = [&] {
    return shop.engine().input.answering(shop.canvasPosition()) == shop.get<Button>();
  };
  game->play("wait 5; tap btnSetting; tap btnSaving");
  EXPECT_EQ(game->text("totalTime"), "Time : 00:00:00");
  EXPECT_EQ(game->await("BattleField").opacity, 0);
  EXPECT_FALSE(reachesShop());
  EXPECT_GT(DataGame::Instance->clientStoredData.SFXVolume, 0) << "a save must not keep the silence";
  EXPECT_TRUE(game->comes([] { return player().PlayInfoForLowMode.WinningCount > 0; }));

  player().PlayInfoForLowMode = {.TotalTime = 3725, .WinningCount = 7450};
  game->wait(3.1);
  EXPECT_TRUE(game->text("totalTime").starts_with("Time : 01:02:0"));
  EXPECT_TRUE(game->text("monsterKillPerMin").starts_with("Monsters per minute : 1"));

  hold(game, "Canvas LowMode", 0.8);
  EXPECT_TRUE(game->find("timerSlider"));
  game->wait(1);
  EXPECT_FALSE(game->find("timerSlider"));
  Popup::Notification("Old news");
  EXPECT_FALSE(toasts(game, "Old news"));
  hold(game, "Canvas LowMode", 1.2);
  EXPECT_FALSE(game->find("Canvas LowMode"));
  EXPECT_LT(player().PlayInfoForLowMode.TotalTime, 2);
  EXPECT_EQ(game->await("BattleField").opacity, 1);
  game->play("tap btnMailbox; tap MailPopup/btnExit");
  EXPECT_FALSE(toasts(game, "Old news"));

  // While frames run, the watchdog's time stays low. After a stall, the watchdog sets it back to 0.
  BlockDetector& watchdog = *BlockDetector::Instance;
  EXPECT_FALSE(game->comes([&] { return watchdog.elapsed() > 2.2; }, 7));
  dynamic_cast<SteppedClock&>(Application::clock()).step(6);
  watchdog.check();
  EXPECT_EQ(watchdog.elapsed(), 0);
}

TEST(BattleAdvice, weighsDefenceAgainstPenetration) {
  RunningGame game;
  game->play("scene Prologue");
  auto green = [](const char* text) { return formatText("<color=#6DFF07>{0}</color>", text); };
  auto red = [](const char* text) { return formatText("<color=#FF5306>{0}</color>", text); };
  const struct {
    double defence, penetration, apple, paralysis;
    std::string remains, blow, withMore;
  } cases[] = {
      {0.8, 0.3, 0, 0, green("50%"), green("300"), green("420")},
      {1.2, 0.1, 0, 0, red("110%"), red("0"), green("60")},
      {0.2, 0.5, 0, 0.3, green("-30%"), green("600"), green("600")},
      {1.25, 0, 0.25, 0.5, red("125%"), green("300"), green("420")},
      {0.0625, 0, 0, 0, green("6.2%"), green("562"), green("600")},
  };
  for (const auto& row : cases) {
    BattleAdvice advice;
    advice.hero.Damage = 200.01, advice.hero.CriticalDamage = 2, advice.contents.Damage = 0.5;
    advice.enemy.Defense = row.defence, advice.hero.Penetration = row.penetration;
    advice.witchApple = row.apple, advice.paralysis = row.paralysis;
    std::vector<std::string> sections = advice.sections();
    ASSERT_EQ(sections.size(), 5u);
    expectIn(sections[0], "Defence left (attacks / skills): " + row.remains);
    EXPECT_EQ(sections[1], GetText("TEXT_BATTLE_ADVICE_ACTUAL_DAMAGE", row.blow, green("1")));
    expectIn(sections[2], "+20%: critical hit " + row.withMore);
    EXPECT_EQ(sections[2].find("Paralysis") != std::string::npos, row.paralysis > 0);
  }

  // Skills have a defence and a penetration of their own.
  BattleAdvice advice;
  advice.skillSum = 1000.1, advice.enemy.SkillDefense = 0.9, advice.hero.SkillPenetration = 0.2;
  expectIn(advice.sections()[0], green("0%") + " / " + green("70%"));
  EXPECT_EQ(advice.sections()[1], GetText("TEXT_BATTLE_ADVICE_ACTUAL_DAMAGE", green("1"), green("300")));
}
