#include "workshop/Habits.h"

#include "app/Items.h"
#include "player/PlayerAccess.h"
#include "records/StateTable.h"
#include "workshop/Hand.h"
#include "workshop/Ledger.h"

namespace {

using enum TutorialQuestType;
using enum Habit::When;

constexpr double longHold = 3, shortHold = 1;  // seconds

// Returns the index of the last widget with this name, counted from 0. Also returns 0 if there is none.
int lastOf(const Hand& hand, std::string_view path) {
  int last = 0;
  while (hand.sees(fmt::format("{}#{}", path, last + 1))) ++last;
  return last;
}

// Growth

void spendInSteps(Hand& hand) {
  for (const char* step : {"x100", "x10", "x1"})
    if (hand.tap(fmt::format("scaleFactorList/{}", step)))
      hand.spend("upgradeBtn", 6, step[2] ? shortHold : 0);
}

// First buys one level of each ability, because a new kind of critical hit is worth more than its price, but
// is last in the list.
void enhance(Hand& hand) {
  if (hand.tap("scaleFactorList/x1")) hand.spend("upgradeBtn", 1);
  spendInSteps(hand);
}

// First taps each button a few times, and only then holds them. Otherwise the first buttons would use up the
// materials that the others need.
void holdEach(Hand& hand) {
  hand.spend("actionBtn", 4);
  hand.spend("actionBtn", 8, shortHold);
}

void spendMastery(Hand& hand) {
  if (player().GetCurrentMasteryPoint() < 1) return;
  hand.visitEach("node", [&] {
    while (player().GetCurrentMasteryPoint() > 0 && hand.press("levelUpBtn")) {
    }
    hand.tap("btnHideLevelUpFrame");
  });
}
// Spends the points of the first page of masteries, which the hero fights with. The points of the other pages
// are kept for the guide's quests.
void master(Hand& hand) {
  hand.tap("pageBtns/deck1");
  spendMastery(hand);
}

void keepPets(Hand& hand) {
  hand.spend("purchaseBtn", 1);
  if (!store().GetEquippedPetId()) hand.press("equipBtn");
  hand.spend("levelUpBtn", 4, shortHold);
}

void drawAndTry(Hand& hand) {
  hand.spend(hand.sees("summonBtn1") ? "summonBtn1" : "summonBtn", 10);
  hand.spend("actionBtn", 4, longHold);
}

// Draws emblems on the page of each element.
void drawEmblems(Hand& hand) {
  constexpr int elements = 4;
  while (hand.tap("leftBtn")) {
  }
  for (int page = 0; page < elements; ++page) {
    hand.spend("summonBtn", 8);
    hand.spend("actionBtn", 4, longHold);
    if (!hand.tap("rightBtn")) return;
  }
}

constexpr auto isKept = [](const auto& option) { return option && option->Locked; };
constexpr auto isBest = [](const auto& option) {
  return isKept(option) && GetItemClass(static_cast<ItemGrade>(option->Grade)) == ItemClass::CLASS_6;
};

// Draws until good results are locked in all slots. Then the results below the best class are drawn again one
// by one, because a page with only the best class unlocks the next page.
void drawPage(Hand& hand, std::string_view lock, std::string_view button, const auto& options) {
  constexpr int draws = 40;
  hand.spend(button, draws);
  if (!std::ranges::all_of(options(), isKept)) return;
  for (std::size_t slot = 0; slot < options().size(); ++slot) {
    if (isBest(options()[slot])) continue;
    hand.press(fmt::format("{}#{}", lock, slot));
    hand.spend(button, draws);
    if (!isKept(options()[slot])) return;  // no money left, or no good result
  }
}

// Draws on each unlocked page, because the bonuses of all pages count.
void drawPages(Hand& hand, std::string_view button, const auto& optionsOf) {
  constexpr int pages = 5;
  for (int page = 0; page < pages; ++page) {
    const std::string tab = fmt::format("pageBtns/page{}", page + 1);
    if (hand.sees(tab + "/Mask") || !hand.sees(tab)) return;
    hand.tap(tab);
    drawPage(hand, "actionLock", button, [&] { return optionsOf(page); });
  }
}

template <TattooType type>
void drawTattoos(Hand& hand) {
  drawPages(hand, "summonBtn1", [](int page) {
    std::vector<Ref<TattooProperty>> options;
    for (const TattooData& row : tables().GetTattooDatas(type))
      options.push_back(store().GetTattoo(type, page, row.Id));
    return options;
  });
}

template <BaguaType type>
void drawStars(Hand& hand) {
  drawPages(hand, "Button_Summon", [](int page) {
    std::vector<Ref<BaguaProperty>> options;
    for (const BaguaData& row : tables().GetBaguaDatas(type, page))
      options.push_back(store().GetBagua(type, page, row.Id));
    return options;
  });
}

// Draws fates. The player only begins a page when all fates of the page before it are of the best class. At
// the end, the first page is chosen again, because only the chosen page has an effect.
template <AssistOptType type>
void drawFates(Hand& hand) {
  constexpr int pages = 3;
  for (int page = 0; page < pages; ++page) {
    auto options = [page] {
      std::vector<Ref<AssistOptionProperty>> slots;
      for (int32 slot = 0; slot < player().GetAvailableAssistOptionSlotCount(type); ++slot)
        slots.push_back(store().GetAssistOptionByIndex(type, page, slot));
      return slots;
    };
    if (page > 0) hand.tap(fmt::format("pageBtns/page{}", page + 1));
    drawPage(hand, "slot", "summonBtn", options);
    if (!std::ranges::all_of(options(), isBest)) break;
  }
  hand.tap("pageBtns/page1");
}

// Unlocks one slot after the other and draws again, because a quest of the guide asks for more draws.
void drawAnew(Hand& hand, std::string_view lock, std::string_view button) {
  constexpr int draws = 10;
  for (int slot = 0; hand.press(fmt::format("{}#{}", lock, slot)); ++slot) hand.spend(button, draws);
}

void forgeSwords(Hand& hand) {
  for (const char* element : {"FIRE", "GLACIAL", "SHADOW", "HOLY"}) {
    hand.press(fmt::format("menuList/{}", element));
    hand.spend("levelUpBtn", 8, shortHold);
  }
}

void collectOrbs(Hand& hand) {
  hand.spend("summonBtn");
  if (hand.tap("collectionBtn")) hand.spend("levelUpBtn");
}

// Makes as many jewels as possible, and puts the best of each kind into the slots. The best ones are at the
// top of the list once all slots of their kind are empty.
void setJewels(Hand& hand) {
  constexpr int slots = 3;
  constexpr const char* kinds[] = {"RUBY", "EMERALD", "SAPPHIRE", "TOPAZ"};
  hand.tap("menuList/CRAFT");
  std::size_t before = 0;
  do {
    before = store().JewelList.size();
    std::array<int, std::size(kinds)> owned{};  // the kind with the fewest jewels is made next
    eachRecord(store().JewelList, [&](const auto& jewel) { ++owned[static_cast<std::size_t>(jewel->Type)]; });
    hand.tap(fmt::format("menuList/{}", kinds[std::ranges::min_element(owned) - owned.begin()]));
    hand.press("craftJewelBtn");
  } while (store().JewelList.size() > before);
  hand.tap("menuList/INVENTORY");
  for (const char* kind : kinds) {
    hand.tap(fmt::format("jewelBtns/{}", kind));
    while (hand.tap("itemList/jewel#0") && hand.tap("unEquipJewelBtn")) {
    }
    for (int slot = 0; slot < slots; ++slot) {
      if (!hand.tap(fmt::format("itemList/jewel#{}", slot)) || !hand.tap("equipJewelBtn")) continue;
      hand.tap(fmt::format("EquipJewelPopup/row#{}", slot));
      hand.tap("EquipJewelPopup/btnExit");
    }
  }
  // Dismantles the other jewels, except the two best classes, to make space for new ones.
  if (!hand.tap("dismantleJewelBatchBtn")) return;
  for (int kind = 0; kind < std::ssize(kinds); ++kind) {
    const std::string box = fmt::format("DismantleJewelBatchCheck/kind#{}", kind);
    if (!hand.sees(box + "/On")) hand.tap(box);  // the window keeps the ticks of the last time
  }
  hand.tap("DismantleJewelBatchCheck/grade#3");
  hand.press("DismantleJewelBatchCheck/btnConfrim");
}

// Equipment and skills

void wearTheBest(Hand& hand) {
  for (const char* kind : {"WEAPON", "SHIELD", "HELMET", "ARMOR", "RING", "NECKLACE", "EARRING"}) {
    if (!hand.sees(fmt::format("menuList/{}", kind))) continue;
    hand.tap(fmt::format("menuList/{}", kind));
    for (const char* button : {"btnEnhancementAll", "btnSynthesizeAll", "btnEnhancementAll", "btnEquipBest"})
      hand.press(button);
    // Turns spare copies of the best pieces into blood stones.
    hand.visitEach("detailBtn/Notify", [&] { hand.press("synthesisBtn"); });
  }
}

void dress(Hand& hand) {
  for (const char* tab : {"LEAGUE", "SPECIAL"})
    if (hand.tap(fmt::format("menuList/{}", tab))) hand.spend("Button_InGamePurchase", 1);
  hand.tap("menuList/LEAGUE");
  hand.press(fmt::format("Button_Equip#{}", lastOf(hand, "Button_Equip")));
}

void claimCollections(Hand& hand) {
  for (const char* tab : {"EQUIPMENT_PIECES", "ACCESSORY", "ACTIVE", "PASSIVE"}) {
    if (!hand.tap(fmt::format("menuList/{}", tab))) continue;
    hand.spend("rewardBtn", 1);
    hand.spend("levelUpBtn", 4);
  }
}

// Puts the rarest skills, which are at the end of the list, into the slots. Buys and improves passive skills
// one by one, beginning with the rarest.
void buildDeck(Hand& hand) {
  constexpr int slots = 5;
  const bool allRose = hand.press("transcendAll");
  for (int row = lastOf(hand, "detailBtn"), slot = 0; row >= 0 && (slot < slots || !allRose); --row) {
    if (!hand.tap(fmt::format("detailBtn#{}", row))) continue;
    hand.press("SkillDetailPopup/purchaseBtn");
    while (hand.press("SkillDetailPopup/transcendenceBtn")) {
    }
    if (hand.sees("SkillDetailPopup/unequipBtn")) hand.tap("SkillDetailPopup/unequipBtn");
    if (slot < slots && hand.tap("SkillDetailPopup/equipBtn")) {
      if (hand.tap(fmt::format("EquipSkillPopup/slot#{}", slot)) && hand.sees("EquipSkillPopup"))
        hand.tap(fmt::format("EquipSkillPopup/slot#{}", slot));  // the first tap has emptied the slot
      ++slot;
      hand.tap("EquipSkillPopup/btnExit");
    }
    hand.tap("SkillDetailPopup/btnExit");
  }
}

void summon(Hand& hand) {
  hand.spend("drawBtn2", 10);
  hand.spend("drawBtn1", 1);
}

// Summons things from one row of the shop, because a quest of the guide needs copies of them.
template <int row>
void summonFor(Hand& hand) {
  for (int draw = 0; draw < 3 && hand.press(fmt::format("drawBtn2#{}", row));) ++draw;
}

void takeDrawGifts(Hand& hand) {
  for (const char* tab : {"SKILL", "EQUIPMENT", "ACCESSORY"}) {
    hand.tap(fmt::format("menuList/{}", tab));
    hand.visitEach("rewardBtn", [&] { hand.spend("Button_Reward", 1); });
  }
}

// Challenges

constexpr int mostEntries = 10;

void enterByRow(Hand& hand) {
  for (int row = 0; hand.sees(fmt::format("Button_Challenge#{}", row)); ++row) {
    const std::string button = fmt::format("Button_Challenge#{}", row);
    for (int entry = 0; entry < mostEntries && hand.tap(button); ++entry)
      if (!(hand.tap("enterBtn") || hand.tap("enterEventBtn")) || !hand.fight()) break;
    hand.tap("DungeonDetailPopup/btnExit");
    hand.tap("DevilsWorldDetailPopup/btnExit");
  }
}

// Enters the last unlocked fight in the list. Returns false if no fight begins.
bool enterHighest(Hand& hand) {
  int row = lastOf(hand, "Button_Challenge");
  while (row >= 0 && !hand.tap(fmt::format("Button_Challenge#{}", row))) --row;
  return row >= 0 && hand.fight();
}

template <int entries>
void climbTower(Hand& hand) {
  for (int entry = 0; entry < entries && enterHighest(hand);) ++entry;
}

// No siege is ever locked. The player chooses the last one whose attackers die after one or two attacks,
// because each kill pays.
void defendWall(Hand& hand) {
  constexpr double blows = 2;
  const BattleParameter* hero = player().Fight.hero;
  auto isTooStrong = [&](const DefensiveBattleData& wall) {
    return tables().GetBattleContentsData(wall.BattleId).BattleParam.Hp > blows * blowOf(*hero);
  };
  int32 wall = 1;
  while (auto* next = tables().GetDefensiveBattle(wall + 1)) {
    if (!hero || isTooStrong(*next)) break;
    ++wall;
  }
  if (hand.tap(fmt::format("Button_Challenge#{}", wall - 1))) hand.fight();
}

void enterRaid(Hand& hand) {
  for (const char* raid : {"leftArrowBtn", "rightArrowBtn"}) {
    hand.tap(raid);
    for (int entry = 0; entry < mostEntries && hand.tap("frameParent/btnChallenge") && hand.fight();) ++entry;
    hand.visitEach("btnGetRankingReward", [&] { hand.press("btnGetReward"); });
  }
}

// Fights the world boss until no entry is left. After each fight the hero is hunting again, so the menu has
// to be opened again.
void enterWorldBoss(Hand& hand) {
  for (int entry = 0; entry < mostEntries; ++entry) {
    if (entry > 0 && !hand.go("btnChallenge CHALLENGE_WORLD_BOSS")) return;
    const bool enters =
        hand.tap("UIContentsWorldBoss/btnChallenge") || hand.tap("UIContentsWorldBoss/btnChallengeAd");
    if (!enters || !hand.fight()) return;
  }
}

void duel(Hand& hand) {
  if (hand.tap("btnGetRankingReward")) hand.press("DuelRankingReward/btnGetReward");
  hand.tap("DuelRankingReward/btnExit");
  climbTower<3>(hand);
}

// Fights for the next rank of each group. After a fight the hero is hunting again, so the player opens the
// page again to claim the reward.
void seekPromotion(Hand& hand) {
  for (const char* order : {"WARRIOR", "ROGUE", "LANCER"}) {
    auto look = [&] {
      return hand.go("btnChallenge CHALLENGE_PROMOTION") && hand.tap(fmt::format("menuList/{}", order));
    };
    if (!look()) return;
    for (int row = 0; hand.sees(fmt::format("Button_Challenge#{}", row)); ++row)
      if (hand.tap(fmt::format("Button_Challenge#{}", row)) && hand.fight()) break;
    if (look()) hand.spend("Button_Reward", 1);
  }
}

// Guild, territory and games

void beInGuild(Hand& hand) {
  if (account().GuildNo < 1 && hand.tap("btnJoin")) {
    hand.wait(1);
    for (int row = 0; account().GuildNo < 1 && hand.sees(fmt::format("Button_Apply#{}", row)); ++row)
      hand.press(fmt::format("Button_Apply#{}", row));
    hand.go("btnGuild");
    hand.wait(1);
  }
  hand.press("btnAttendance");
}

void buyGuildBuffs(Hand& hand) { hand.spend("Button_Purchase1", 1); }

void assaultGuild(Hand& hand) {
  for (int entry = 0; entry < mostEntries; ++entry) {
    if (entry > 0 && !hand.go("btnGuild btnAssault btnTargets RankingPopup/line#2")) return;
    const int weakest = lastOf(hand, "Button_Attack");
    if (!hand.tap(fmt::format("Button_Attack#{}", weakest)) || !hand.fight()) return;
  }
}

void takeRevenge(Hand& hand) {
  for (int entry = 0; entry < mostEntries && hand.go("btnGuild btnAssault"); ++entry)
    if (!hand.tap("GuildAssaultRevengePopup/Button_Attack") || !hand.fight()) return;
}

void attackRelic(Hand& hand) {
  for (int entry = 0; entry < mostEntries && hand.go("btnGuild btnRelicWar relic2"); ++entry) {
    hand.wait(1);
    if (!hand.tap("attackBtn") || !hand.fight()) return;
  }
}

void build(Hand& hand) {
  hand.visitEach("TerritoryConstructionPopup/row", [&] {
    hand.spend("TerritoryBuildingPopup/purchaseBtn", 1);
    hand.spend("TerritoryBuildingPopup/levelUpBtn", 1);
  });
}

void raiseSoldiers(Hand& hand) {
  for (const char* button : {"Button_Purchase", "Button_Equip"}) hand.spend(button, 1);
  hand.spend("Button_LevelUp", 4, shortHold);
}

void race(Hand& hand) {
  constexpr double longestRace = 30;
  for (int run = 0; run < mostEntries && hand.tap("Button_Select") && hand.tap("startBtn"); ++run) {
    if (!hand.sees("MonsterRacePopup")) return;
    for (double left = longestRace; left > 0 && !hand.tap("resultFrame/confirmBtn"); --left) hand.wait(1);
  }
}

void spin(Hand& hand) {
  constexpr double turning = 12;  // seconds, including the advert
  for (int turn = 0; turn < mostEntries && player().GetQuotaLeft(ContentQuotaType::DAILY_ROULETTE, 1) > 0;
       ++turn) {
    if (!hand.press("btnRolling")) hand.press("btnRollingAd");
    hand.wait(turning);
  }
}

void recruit(Hand& hand, std::string_view button) {
  for (int hired = 0; hired < mostEntries && hand.tap(button); ++hired) {
    hand.wait(2);
    if (!hand.tap("Button_Hire")) break;
  }
}

void sendFollowers(Hand& hand) {
  recruit(hand, "btnRecruitmentFree");
  hand.spend("Button_GetReward", 1);
  hand.spend("Button_Accept", 1);
}

// Shops and the festival

int64 owned(std::string_view item) { return player().GetItemCount(tables().GetGroceryData(item)->Id); }

void buyPackages(Hand& hand) {
  constexpr int64 keptForPasses = 300;
  hand.press("itemList/Button_Purchase");  // the gift of the day
  if (owned("ITEM_CASH") > keptForPasses) hand.spend("itemList/Button_Purchase", 1);
}

// Watches each advert twice at most, because adverts take a while and the player comes back several times a
// day.
void watchAdverts(Hand& hand) {
  for (int time = 0; time < 2; ++time) hand.spend("adsList/Button_Purchase", 1);
}

void buyForPoints(Hand& hand) {
  hand.wait(1);
  for (const char* tab : {"COSTUME", "PACKAGE"}) {
    if (!hand.tap(fmt::format("VORN_SHOP_{}", tab))) continue;
    hand.spend("Button_InAppPurchase", 1);
    hand.spend("itemList/Button_Purchase", 1);
  }
}

void visitFestival(Hand& hand) {
  for (const char* quests : {"QUEST", "PLAYTIME"})
    hand.visitEach(fmt::format("subMenuObjList/{}", quests), [&] { hand.spend("rewardBtn", 2); });
  if (hand.tap("subMenuObjList/PASS")) hand.visitEach("entry", [&] { hand.press("btnAllReceived"); });
  if (hand.tap("subMenuObjList/EXCHNAGE")) watchAdverts(hand);
  if (hand.tap("subMenuObjList/PACKAGE")) buyPackages(hand);
  if (hand.tap("subMenuObjList/MASTERY")) hand.press("btnReward");
  if (hand.tap("subMenuObjList/COSTUME")) hand.press("btnPurchase");
  for (const char* game : {"PRIZE", "JACKPOT", "DRAW"}) {
    if (!hand.tap(fmt::format("subMenuObjList/{}", game))) continue;
    // Waits after each tap, because the prize draw accepts no new entry until the server has answered.
    for (int entry = 0; entry < 5 && hand.press("btnDraw"); ++entry) hand.wait(1);
  }
  if (hand.tap("subMenuObjList/EXCHNAGE")) hand.spend("itemList/Button_Purchase", 2);
}

// Rewards, and the other buttons of the main screen

void takeMail(Hand& hand) {
  hand.press("MailPopup/btnGetAll");
  // The button for all mails leaves out buffs, so these are claimed one by one.
  for (int buffs = 0; buffs < mostEntries && hand.press("MailPopup/btnGet");) ++buffs;
}

void takeQuestRewards(Hand& hand) {
  hand.visitEach("AchievementPopup/menuList/Tab", [&] { hand.press("AchievementPopup/btnGetAll"); });
}

void takePassRewards(Hand& hand) {
  constexpr int64 keptForVip = 150;
  for (const char* pass : {"NORMAL", "LEVEL", "STAGE", "DRAW_SKILL", "DRAW_EQUIPMENT", "DRAW_ACCESSORY"}) {
    hand.tap(fmt::format("menuList/PASS_{}", pass));
    hand.visitEach("entry", [&] {
      if (owned("ITEM_CASH") > keptForVip) hand.press("btnIapPurchase");
      hand.press("btnAllReceived");
    });
  }
}

void takeTitles(Hand& hand) {
  for (const char* tab :
       {"LEAGUE", "GROWTH", "SUMMON", "SKILL", "BATTLE_PARAMETER", "CHALLENGE", "AWAKENING", "TERRITORY"})
    if (hand.tap(fmt::format("CharacterTitlePopup/menuList/{}", tab))) hand.spend("Button_Unlock", 1);
}

void readChat(Hand& hand) {
  for (const char* tab : {"tabServer", "tabSystem", "tabNpc", "tabGuild", "tabWhole"})
    hand.tap(fmt::format("menuList/{}", tab));
}

void hearSongs(Hand& hand) {
  for (const char* button : {"Button_Show", "Button_LevelUp"})
    hand.spend(fmt::format("BuffItemPopup/{}", button), 1);
}

void chooseName(Hand& hand) {
  if (player().UserName() == Player::defaultName && hand.tap("btnUserNameModification")) {
    hand.type("inputField", fmt::format("Ruler{}", player().UserNo()));
    hand.press("confirmBtn");
  }
  hand.press("btnLeagueInfo");
}

#define IN_GROWTH "btnMainMenu menuObjList/GROWTH GROWTH_"
#define IN_AWAKENING "btnMainMenu menuObjList/AWAKENING AWAKENING_"
#define IN_EQUIPMENT "btnMainMenu menuObjList/EQUIPMENT EQUIPMENT_"
#define IN_SKILLS "btnMainMenu menuObjList/SKILL SKILL_"
#define IN_CHALLENGE "btnChallenge CHALLENGE_"
#define IN_GAMES "btnContents CONTENTS_"

// clang-format off
const Habit all[] = {
    {Sitting, "", "offlineReward", [](Hand& hand) { hand.press("btnAdReward"); }},
    {Round, "", "btnMailbox", takeMail},
    {Round, "", "btnBuffItem", hearSongs, {AD_BUFF}},
    {Sitting, "", "btnShop SHOP_PASS", [](Hand& hand) { hand.spend("itemList/Button_Purchase", 1); }},
    {Sitting, "PACKAGE", "btnShop SHOP_PACKAGE", buyPackages},
    {Sitting, "", "btnShop SHOP_GOODS", watchAdverts},
    {Sitting, "VORN_SHOP", "btnTerritory shopBtn", buyForPoints, {VORN_SHOP}},
    {Sitting, "", "btnShop SHOP_MILEAGE", [](Hand& hand) { hand.spend("itemList/Button_Purchase", 1); }},
    {Sitting, "", "btnEvent", visitFestival},
    {Sitting, "", "btnShop SHOP_SUMMON", takeDrawGifts},
    {Asked, "", "btnPartyInfo", chooseName, {MY_INFO}},

    {Sitting, "DUNGEON", IN_CHALLENGE "DUNGEON", enterByRow, {DUNGEON}},
    {Sitting, "TOWER", IN_CHALLENGE "TOWER menuList/TOWER", climbTower<2>, {TOWER}},
    {Sitting, "TOWER", IN_CHALLENGE "TOWER menuList/SIEGE", defendWall},
    {Sitting, "RAID", IN_CHALLENGE "RAID", enterRaid, {RAID}},
    {Sitting, "DUEL", IN_CHALLENGE "DUEL", duel, {DUEL}},
    {Sitting, "PROMOTION", IN_CHALLENGE "PROMOTION", seekPromotion, {PROMOTION}},
    {Sitting, "DEVILS_WORLD", IN_CHALLENGE "DEVILS_WORLD", enterByRow},
    {Sitting, "WORLD_BOSS", IN_CHALLENGE "WORLD_BOSS", enterWorldBoss},
    {Sitting, "DIMENSION_PLUNDER", IN_CHALLENGE "DIMENSION_PLUNDER", [](Hand& hand) { hand.press("plunderAllBtn"), enterHighest(hand); }},
    {Sitting, "GUILD_ADMISSION", "btnGuild", beInGuild, {GUILD}},
    {Sitting, "GUILD_ADMISSION", "btnGuild btnBuff", buyGuildBuffs},
    {Sitting, "GUILD_ADMISSION", "btnGuild GuildPopup/btnShop", [](Hand& hand) { hand.spend("GuildShopPopup/Button_Purchase", 1); }},
    {Sitting, "GUILD_ADMISSION", "btnGuild btnAssault", takeRevenge},
    {Sitting, "GUILD_ADMISSION", "btnGuild btnAssault btnTargets RankingPopup/line#2", assaultGuild},
    {Sitting, "RELIC_WAR", "btnGuild btnRelicWar relic2", attackRelic, {RELIC_WAR}},

    {Sitting, "", IN_GAMES "ROULETTE", spin},
    {Sitting, "", IN_GAMES "LOTTERY_TICKET ball#6", [](Hand& hand) { hand.press("btnConfirm"); }},
    {Sitting, "MONSTER_RACE", IN_GAMES "MONSTER_RACE", race, {MONSTER_RACE}},
    {Sitting, "FOLLOWER", IN_GAMES "FOLLOWER", sendFollowers, {FOLLOWER}},
    {Asked, "FOLLOWER", IN_GAMES "FOLLOWER", [](Hand& hand) { recruit(hand, "btnRecruitmentPaid"); }, {FOLLOWER}},
    {Sitting, "RANDOMCARD", IN_GAMES "RADOMCARD", [](Hand& hand) { hand.wait(1), hand.press("Button_Select"); }, {RANDOM_CARD}},
    {Sitting, "", "btnTerritory taxBtn", [](Hand& hand) { hand.press("btnGetAll"); }},
    {Sitting, "", "btnTerritory soldierBtn", raiseSoldiers},

    {Diamonds, "", "btnShop SHOP_SUMMON menuList/EQUIPMENT", summon, {}, 8},
    {Diamonds, "", "btnShop SHOP_SUMMON menuList/SKILL", summon, {}, 3},
    {Diamonds, "ACCESSORY", "btnShop SHOP_SUMMON menuList/ACCESSORY", summon, {}, 4},
    {Asked, "", "btnShop SHOP_SUMMON menuList/EQUIPMENT", summonFor<0>, {WEAPON}},
    {Asked, "", "btnShop SHOP_SUMMON menuList/EQUIPMENT", summonFor<1>, {SHIELD}},
    {Asked, "", "btnShop SHOP_SUMMON menuList/EQUIPMENT", summonFor<2>, {HELMET}},
    {Asked, "", "btnShop SHOP_SUMMON menuList/EQUIPMENT", summonFor<3>, {ARMOR}},
    {Asked, "", "btnShop SHOP_SUMMON menuList/SKILL", summonFor<0>, {SKILL_TRANSCEND}},
    {Asked, "ACCESSORY", "btnShop SHOP_SUMMON menuList/ACCESSORY", summonFor<0>, {ENHANCE_ACCESSORY_RING}},
    {Asked, "ACCESSORY", "btnShop SHOP_SUMMON menuList/ACCESSORY", summonFor<1>, {ENHANCE_ACCESSORY_NECKLACE}},
    {Asked, "ACCESSORY", "btnShop SHOP_SUMMON menuList/ACCESSORY", summonFor<2>, {ENHANCE_ACCESSORY_EARRING}},
    {Diamonds, "", "btnTerritory constructionBtn", build, {TERRITORY, TERRITORY_BUILD, TERRITORY_LEVELUP}, 2},
    {Diamonds, "MEDAL", IN_GROWTH "MEDAL", holdEach, {}, 2},
    {Diamonds, "ELIXIR", IN_GROWTH "ELIXIR", holdEach, {ELIXIR}, 2},
    {Diamonds, "ARTIFACT", IN_GROWTH "ARTIFACT", drawAndTry, {ARTIFACT}, 2},
    {Diamonds, "EMBLEM", IN_GROWTH "EMBLEM", drawEmblems, {}, 1},
    {Diamonds, "RING", IN_GROWTH "RING", collectOrbs, {ORB_DRAW, ORB_LEVELUP}, 1},
    {Diamonds, "FATE_MODIFICATION", IN_GROWTH "FATE_MODIFICATION", drawFates<AssistOptType::NORMAL>, {FATE_MODIFICATION}, 1},
    {Diamonds, "TATTOO", IN_GROWTH "TATTOO", drawTattoos<TattooType::NORMAL>, {TATTOO}, 1},
    {Diamonds, "BAGUA", IN_GROWTH "BAUGA", drawStars<BaguaType::NORMAL>, {BAGUA}, 1},
    {Asked, "FATE_MODIFICATION", IN_GROWTH "FATE_MODIFICATION", [](Hand& hand) { drawAnew(hand, "slot", "summonBtn"); }, {FATE_MODIFICATION}},
    {Asked, "TATTOO", IN_GROWTH "TATTOO", [](Hand& hand) { drawAnew(hand, "actionLock", "summonBtn1"); }, {TATTOO}},
    {Asked, "BAGUA", IN_GROWTH "BAUGA", [](Hand& hand) { drawAnew(hand, "actionLock", "Button_Summon"); }, {BAGUA}},

    {Round, "", IN_GROWTH "LEVEL", spendInSteps, {LEVEL_STR, LEVEL_HP, LEVEL_DEX, LEVEL_INT}},
    {Round, "", IN_GROWTH "REINFORCEMENT", enhance, {REINFORCEMENT_DAMAGE, REINFORCEMENT_HP, REINFORCEMENT_CRITICAL}},
    {Round, "TRAINING", IN_GROWTH "TRAINING", [](Hand& hand) { hand.spend("btnTraining", 1); }, {TRAINING}},
    {Round, "", IN_EQUIPMENT "EQUIPMENT", wearTheBest, {WEAPON, SHIELD, HELMET, ARMOR}},
    {Sitting, "ACCESSORY", IN_EQUIPMENT "ACCESSORY", wearTheBest, {ENHANCE_ACCESSORY_RING, ENHANCE_ACCESSORY_NECKLACE, ENHANCE_ACCESSORY_EARRING}},
    {Sitting, "", IN_EQUIPMENT "COLLECTION", claimCollections},
    {Sitting, "", IN_EQUIPMENT "COSTUME", dress},
    {Sitting, "", IN_SKILLS "SKILL", buildDeck, {SKILL_EQUIP, SKILL_TRANSCEND}},
    {Sitting, "PASSIVE_SKILL", IN_SKILLS "PASSIVE_SKILL", buildDeck, {PASSIVE_SKILL}},
    {Sitting, "", IN_SKILLS "COLLECTION", claimCollections},
    {Round, "MASTERY", IN_GROWTH "MASTERY", master},
    {Asked, "MASTERY", IN_GROWTH "MASTERY", spendMastery, {MASTERY}},
    {Sitting, "PET", IN_GROWTH "PET", keepPets, {PET}},
    {Sitting, "ARTIFACT", IN_GROWTH "ARTIFACT", [](Hand& hand) { hand.spend("actionBtn", 4, longHold); }},
    {Sitting, "DIMENSION_SWORD", IN_GROWTH "DIMENSION_SWORD", forgeSwords, {DIMENSION_SWORD}},
    {Sitting, "HERO_PASSIVE", IN_GROWTH "HERO_PASSIVE", [](Hand& hand) { hand.spend("Button_LevelUp", 1); }},
    {Sitting, "DUNGEON_3", IN_AWAKENING "MEDAL_2", holdEach, {AWAKENING_MEDAL_2}},
    {Sitting, "DEVILS_WORLD", IN_AWAKENING "FATE_MODIFICATION_2", drawFates<AssistOptType::ADVANCED>},
    {Sitting, "JEWEL_OPEN", IN_AWAKENING "JEWEL", setJewels},
    {Sitting, "EMBLEM_2", IN_AWAKENING "EMBLEM_2", drawEmblems},
    {Sitting, "RAID_2", IN_AWAKENING "TATTOO_2", drawTattoos<TattooType::ADVANCED>},
    {Sitting, "DIMENSION_PLUNDER", IN_AWAKENING "LIANDAN", drawAndTry},
    {Sitting, "ELIXIR_2", IN_AWAKENING "ELIXIR_2", [](Hand& hand) { hand.visitEach("entry", [&] { hand.spend("actionBtn", 1, shortHold); }); }},
    {Sitting, "BAGUA_2", IN_AWAKENING "BAGUA", drawStars<BaguaType::ADVANCED>},

    {Reward, "", "btnPassPackage", takePassRewards},
    {Reward, "", "btnVip", [](Hand& hand) { hand.visitEach("level/Notify", [&] { hand.press("btnGetReward"); }); }},
    {Reward, "CHARACTER_TITLE", "btnMainMenu btnTitle", takeTitles},
    {Reward, "", "btnChatting", readChat},
    {Round, "", "btnAchievement", takeQuestRewards},
};
// clang-format on

}  // namespace

std::span<const Habit> habits() { return all; }

bool Habit::isOpen() const {
  return opensAt.empty() || ::isOpen(fmt::format("CONTENTS_LIMIT_FOR_{}", opensAt));
}

// Returns the last name in `way` without the prefix of its menu: "MEDAL" for "GROWTH_MEDAL". So summoning
// equipment and wearing it are both "EQUIPMENT" in the ledger. "EQUIPMENT_COLLECTION" keeps its prefix,
// because skills have a collection too.
std::string_view Habit::system() const {
  const std::string_view place = way.substr(way.find_last_of(" /") + 1);
  return place.ends_with("_COLLECTION") ? place : place.substr(place.find('_') + 1);
}

void Habit::follow(Hand& hand) const {
  if (!isOpen()) return;
  const std::string_view before = std::exchange(hand.system, system());
  if (hand.go(way))
    there(hand);
  else if (!hand.isOver())
    logInfo("autoplay: can't follow the route {}", way);
  hand.goHome();
  hand.system = before;
}
