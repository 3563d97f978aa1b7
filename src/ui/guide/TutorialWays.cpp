#include "ui/guide/TutorialWays.h"

#include <algorithm>
#include <array>

#include "battle/Battle.h"
#include "player/account/PostOffice.h"
#include "player/equipment/Pieces.h"
#include "player/equipment/SkillGrowth.h"
#include "player/growth/LevelStep.h"
#include "player/growth/Levels.h"
#include "player/growth/TrainingLine.h"
#include "player/territory/Buildings.h"
#include "ui/guide/MenuWays.h"
#include "ui/guide/TutorialQuestPopup.h"
#include "ui/main/Navigation.h"
#include "ui/territory/TerritoryBuildingPopup.h"
#include "widgets/RedDot.h"

using enum TutorialQuestType;

namespace {

TableRows<AchievementData> guideQuests() {
  return tables().GetAchievementDatasByType(AchievementType::ACHIEVEMENT_TUTORIAL_QUEST);
}

bool fights(BattleContentsType mode) { return Battle::Instance->BattleContentsType() == mode; }

bool is(const AchievementData& quest, AchievementDataId id) { return quest.Id == static_cast<int32>(id); }

// Finds the widget to tap for one type of quest, on a page of the hero's menu.
struct Place {
  TutorialQuestType type;
  Node* (*widget)(const AchievementData& quest, const Node* page, const Place& place);
  int row = 0;
  EquipmentType piece = {};
  const char* button = "";
};

// If the player has chosen to buy several levels at once and can't pay that, returns the tab for one level.
Node* upgrade(const AchievementData&, const Node* page, const Place& place) {
  Node* button = partOf(rowOf(page, place.row), "upgradeBtn");
  Node* oneLevel = tabToChoose(page, "scaleFactorList", 0);
  return button && oneLevel && !button->get<Button>()->interactable() ? oneLevel : button;
}

Node* medal(const AchievementData&, const Node* page, const Place& place) {
  return partOf(rowOf(page, place.row), "actionBtn");
}

Node* press(const AchievementData&, const Node* page, const Place& place) {
  return cheapestButton(page, place.button);
}

Node* orbs(const AchievementData&, const Node* page, const Place&) { return raiseOrbs(page); }

// Returns the button that starts a training. While one is running, returns the button that finishes it if the
// quest asks for that, or null: then the player only has to wait.
Node* training(const AchievementData& quest, const Node* page, const Place&) {
  for (int row = 0; rowOf(page, row); ++row)
    if (Node* finish = partOf(rowOf(page, row), "btnInstantComplete"); finish->shown())
      return is(quest, AchievementDataId::TUTORIAL_TRAINING_INSTANT_COMPLETE) ? finish : nullptr;
  return startTraining(page);
}

Node* mastery(const AchievementData&, const Node* page, const Place&) { return raiseMastery(page); }

// Returns the row of the piece with the lowest step among those that can be enhanced now, because its odds
// are the best. If steps are equal, prefers the piece that the hero wears, because it helps him most. Returns
// nothing if no piece can be enhanced.
std::optional<int> easiestToEnhance(EquipmentType type) {
  std::optional<int> easiest;
  std::pair lowest{highestStep, false};  // the step, and whether the piece isn't worn
  int row = 0;
  for (const EquipmentData& data : tables().GetEquipmentData(type, CreatureType::KNIGHT)) {
    const Ref<EquipmentProperty> piece = ownedPiece(data);
    if (piece && canEnhance(*piece) && std::pair{piece->EnhancementStep, !piece->EquipState} < lowest) {
      easiest = row;
      lowest = {piece->EnhancementStep, !piece->EquipState};
    }
    ++row;
  }
  return easiest;
}

Node* enhance(const AchievementData& quest, const Node* page, const Place& place) {
  if (PlayerTutorial::AsksToWear(quest.Id)) return wearBest(page, place.piece);
  if (Node* tab = tabToChoose(page, "menuList", tabOf(place.piece))) return tab;
  if (const Node* detail = shownWindow("EquipmentDetailPopup")) return partOfDetail(detail, "enhanceBtn");
  Node* all = quest.Id > TutorialQuestPopup::lastLesson ? partOf(page, "btnEnhancementAll") : nullptr;
  if (all && all->get<Button>()->interactable()) return all;
  const std::optional<int> row = easiestToEnhance(place.piece);
  return row ? partOf(rowOf(page, *row), "detailBtn") : nullptr;
}

Node* equip(const AchievementData&, const Node* page, const Place&) { return equipSkill(page); }

bool canTranscendSkill(const SkillData* skill) { return canTranscend(*skill); }

Node* transcend(const AchievementData&, const Node* page, const Place&) {
  if (const Node* detail = shownWindow("SkillDetailPopup")) return partOfDetail(detail, "transcendenceBtn");
  return detailOfSkill(page, canTranscendSkill);
}

constexpr int firstStat = 12;  // the row of STR: the stats of the three higher tiers are above it
constexpr Place places[] = {
    {LEVEL_STR, upgrade, firstStat},
    {LEVEL_HP, upgrade, firstStat + 1},
    {LEVEL_DEX, upgrade, firstStat + 2},
    {LEVEL_INT, upgrade, firstStat + 3},
    {REINFORCEMENT_DAMAGE, upgrade, 0},
    {REINFORCEMENT_HP, upgrade, 1},
    {REINFORCEMENT_CRITICAL, upgrade, 2},
    {TRAINING, training},
    {MASTERY, mastery},
    {MEDAL_HP, medal, 0},
    {MEDAL_DAMAGE, medal, 1},
    {MEDAL_CRITICAL_DAMAGE, medal, 2},
    {MEDAL_CRITICAL_RESIST, medal, 3},
    {MEDAL_DEFENSE, medal, 4},
    {MEDAL_ATTACK_SPEED, medal, 5},
    {MEDAL_SKILL_DAMAGE, medal, 6},
    {WEAPON, enhance, 0, EquipmentType::MAIN_WEAPON},
    {SHIELD, enhance, 0, EquipmentType::SHIELD},
    {HELMET, enhance, 0, EquipmentType::HELMET},
    {ARMOR, enhance, 0, EquipmentType::ARMOR},
    {ENHANCE_ACCESSORY_RING, enhance, 0, EquipmentType::RING},
    {ENHANCE_ACCESSORY_NECKLACE, enhance, 0, EquipmentType::NECKLACE},
    {ENHANCE_ACCESSORY_EARRING, enhance, 0, EquipmentType::EARRING},
    {SKILL_EQUIP, equip},
    {SKILL_TRANSCEND, transcend},
    {.type = PET, .widget = press, .button = "purchaseBtn"},
    {.type = FATE_MODIFICATION, .widget = press, .button = "summonBtn"},
    {.type = ARTIFACT, .widget = press, .button = "summonBtn1"},
    {.type = TATTOO, .widget = press, .button = "summonBtn1"},
    {.type = ELIXIR, .widget = press, .button = "actionBtn"},
    {.type = BAGUA, .widget = press, .button = "Button_Summon"},
    {.type = ORB_DRAW, .widget = press, .button = "summonBtn"},
    {ORB_LEVELUP, orbs},
    {.type = DIMENSION_SWORD, .widget = press, .button = "levelUpBtn"},
    {.type = AWAKENING_MEDAL_2, .widget = press, .button = "actionBtn"},
};

// Whether the quest asks for a training, and one is running. Then the player only has to wait.
bool waitsForTraining(const AchievementData& quest) {
  if (quest.QuestType != TRAINING || is(quest, AchievementDataId::TUTORIAL_TRAINING_INSTANT_COMPLETE))
    return false;
  for (int32 id = 1; id <= tables().GetTrainingInfoDataCount(); ++id)
    if (TrainingLine(tables().GetTrainingInfoData(id)).isRunning()) return true;
  return false;
}

// On pages without a Place, the player needs no help.
Node* throughCharacterMenu(const AchievementData& quest) {
  if (!isMenuOpen() && waitsForTraining(quest)) return nullptr;
  const auto page = valueOf<MainSubMenuType>(destinationOf(quest.QuestType).tab);
  return !page ? nullptr : throughHeroMenu(*page, [&](const Node* open) -> Node* {
    const Place* place = std::ranges::find(places, quest.QuestType, &Place::type);
    return place == std::end(places) ? nullptr : place->widget(quest, open, *place);
  });
}

template <EquipmentType type>
bool hasPieceToEnhance() {
  return easiestToEnhance(type).has_value();
}
bool hasSkillToTranscend() { return std::ranges::any_of(heroSkills(SkillType::ACTIVE), canTranscendSkill); }

// Quests that need a skill or copies of a piece, and the summon in which the player gets them.
constexpr struct Need {
  TutorialQuestType quest;
  bool (*isMet)();
  TutorialQuestType summon;
} needs[] = {
    {WEAPON, hasPieceToEnhance<EquipmentType::MAIN_WEAPON>, DRAW_WEAPON},
    {SHIELD, hasPieceToEnhance<EquipmentType::SHIELD>, DRAW_SHIELD},
    {HELMET, hasPieceToEnhance<EquipmentType::HELMET>, DRAW_HELMET},
    {ARMOR, hasPieceToEnhance<EquipmentType::ARMOR>, DRAW_ARMOR},
    {ENHANCE_ACCESSORY_RING, hasPieceToEnhance<EquipmentType::RING>, DRAW_ACCESSORY_RING},
    {ENHANCE_ACCESSORY_NECKLACE, hasPieceToEnhance<EquipmentType::NECKLACE>, DRAW_ACCESSORY_NECKLACE},
    {ENHANCE_ACCESSORY_EARRING, hasPieceToEnhance<EquipmentType::EARRING>, DRAW_ACCESSORY_EARRING},
    {SKILL_EQUIP, hasSkillToEquip, DRAW_SKILL},
    {SKILL_TRANSCEND, hasSkillToTranscend, DRAW_SKILL},
};

// Returns what the player needs before the quest, or null if they need nothing.
const Need* missingFor(const AchievementData& quest) {
  if (PlayerTutorial::AsksToWear(quest.Id)) return nullptr;
  const Need* need = std::ranges::find(needs, quest.QuestType, &Need::quest);
  return need == std::end(needs) || need->isMet() ? nullptr : need;
}

Node* throughCharacterInfo(const AchievementData& quest) {
  const Node* info = shownWindow("CharacterInfo");
  if (!info) return mainButton("btnPartyInfo");
  return partOf(info, is(quest, AchievementDataId::TUTORIAL_CHANGE_USER_NAME) ? "btnUserNameModification"
                                                                              : "btnLeagueInfo");
}

// Returns the level that the quest asks for: the farm's, that of the cheapest new building, or that of one
// that stands. Returns null if the player can't build any yet.
const TerritoryData* buildingFor(const AchievementData& quest) {
  return is(quest, AchievementDataId::TUTORIAL_CONSTRUCT_FARM)
             ? nextLevelOf(farmBuilding)
             : cheapestBuilding(quest.QuestType == TERRITORY_BUILD);
}

Node* throughTerritory(const AchievementData& quest) {
  const Node* territory = shownWindow("TerritoryPopup");
  if (!territory || isMenuOpen()) return mainButton("btnTerritory");
  if (!DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::PrologueTalkOver]) return nullptr;
  if (quest.QuestType == VORN_SHOP) return partOf(territory, "shopBtn");
  const Node* list = shownWindow("TerritoryConstructionPopup");
  if (!list) return partOf(territory, "constructionBtn");
  const TerritoryData* next = buildingFor(quest);
  if (!next) return nullptr;
  const auto* open = PopupManager::Instance->GetPopup<TerritoryBuildingPopup>("TerritoryBuildingPopup");
  if (!open || !open->isShown()) return rowOf(list, next->BuildingId - 1);
  if (open->building() != next->BuildingId) return partOf(&open->node(), "btnExit");
  return partOfDetail(&open->node(), next->Level > 1 ? "levelUpBtn" : "purchaseBtn");
}

}  // namespace

int32 firstQuestFor(TutorialQuestType task) {
  const AchievementData* quest =
      guideQuests().first([task](const AchievementData& each) { return each.QuestType == task; });
  return quest ? quest->Id : 0;
}

int32 lastQuestFor(TutorialQuestType task) {
  int32 last = 0;
  for (const AchievementData& quest : guideQuests())
    if (quest.QuestType == task) last = quest.Id;
  return last;
}

// The simplest quests are frequent in the first leagues. The guide only shows them the first few times.
bool needsNoGuide(const AchievementData& quest) {
  if (quest.Id >= static_cast<int32>(AchievementDataId::TUTORIAL_EXT_START)) return false;
  return quest.QuestType >= LEVEL_STR && quest.QuestType <= REINFORCEMENT_CRITICAL &&
         quest.Id > TutorialQuestPopup::lastLesson;
}

bool needsStages(const AchievementData& quest) {
  auto hasPoints = [](int32 deck) { return masteryPointsOf(deck) > 0; };
  return quest.TargetCount > 0 ||
         (quest.QuestType == MASTERY && std::ranges::none_of(std::array{0, 1, 2}, hasPoints));
}

Node* nextStepOf(const AchievementData& quest) {
  if (const Need* missing = missingFor(quest)) return leaveMenuForShop(missing->summon);
  const Menu menu = needsStages(quest) ? Menu::None : destinationOf(quest.QuestType).menu;
  switch (menu) {
    case Menu::Character:
      return throughCharacterMenu(quest);
    case Menu::Shop:
      // In the first quest of each kind, the smaller summon is enough.
      return throughShop(quest.QuestType, quest.Id == firstQuestFor(quest.QuestType));
    case Menu::MyInfo:
      return throughCharacterInfo(quest);
    case Menu::Buffs:
      return mainButton("btnBuffItem");
    case Menu::Challenge:
      return mainButton("btnChallenge");
    case Menu::Contents:
      return mainButton("btnContents");
    case Menu::Guild:
      return mainButton("btnGuild");
    case Menu::Territory:
      return throughTerritory(quest);
    case Menu::None:
      break;
  }
  if (quest.QuestType == KILL_MONSTER) return nextStepToHunt();
  // If there is no button to tap, a lesson only shows how to close the menu.
  Node* fight = nextStepToFight();
  const bool isLesson = quest.Id <= TutorialQuestPopup::lastLesson;
  return fight || !isLesson ? fight : partOf(shownWindow("UIMainMenu"), "btnExit");
}

Node* nextStepToFight() {
  // Easy fights win no ranks.
  Node* climb = Battle::Instance->RankerChallenge() ? nullptr : mainButton("tabRanker");
  if (climb) return climb;
  const bool isStarting = Battle::Instance->ReservedBattleContentsType() != BattleContentsType::NONE;
  return isStarting ? nullptr
                    : mainButton(fights(BattleContentsType::HUNTING) ? "btnLeagueBattle" : "battleStartBtn");
}

bool lacksGoldOrPoints(const AchievementData& quest) {
  const Place* place = std::ranges::find(places, quest.QuestType, &Place::type);
  if (place == std::end(places) || place->widget != upgrade) return false;
  if (place->row >= firstStat) return unspentStatPoints() < 1;
  const AbilityType ability = reinforcedAbilities()[static_cast<std::size_t>(place->row)];
  return !reinforcementStep(ability, 1).price.canPay();
}

Node* nextStepToHunt() {
  if (!fights(BattleContentsType::LEAGUE)) return nullptr;
  if (const Node* menu = shownWindow("UIMainMenu")) return partOf(menu, "btnExit");
  Node* ofModePanel = mainButton("huntingBtn");
  return ofModePanel ? ofModePanel : mainButton("btnGoHunting");
}

bool isInFirstLeagues() {
  return static_cast<int32>(player().GetCurrentTutorialQuestId()) <= lastQuestFor(REINFORCEMENT_CRITICAL);
}

namespace {

// Returns the first tab with a red dot, apart from chosen ones, or null. Tabs inside the page come first.
Node* tabWithReward(const Node* window) {
  for (const char* strip : {"subMenuList", "menuList"}) {
    const Node* tabs = partOf(window, strip);
    if (!tabs) continue;
    for (Node* tab : tabs->children())
      if (tab->shown() && !tab->find("On")->shown() && tab->find("Notify")->get<RedDot>()->isLit())
        return tab;
  }
  return nullptr;
}

}  // namespace

Node* nextStepToClaim() {
  for (const char* window : {"AchievementPopup", "PassPackagePopup", "MailPopup"}) {
    const Node* open = shownWindow(window);
    if (!open) continue;
    for (const char* button : {"btnGetAll", "btnAllReceived"})
      if (Node* claim = cheapestButton(open, button)) return claim;
    if (Node* tab = tabWithReward(open)) return tab;
    return partOf(open, "btnExit");
  }
  return nullptr;
}

Node* nextStepToRewards() {
  for (const char* name : {"btnAchievement", "btnPassPackage", "btnTerritory"}) {
    Node* button = mainButton(name);
    if (button && button->find("Notify")->get<RedDot>()->isLit()) return button;
    if (isInFirstLeagues()) return nullptr;
  }
  // The player may keep buffs in the mailbox for later.
  const bool hasMail = std::ranges::any_of(
      store().GetAllMailExcept(ItemType::PRIVATE_BUFF),
      [](const Ref<MailProperty>& mail) { return !PostOffice::Instance->isClaimed(*mail); });
  return hasMail ? mainButton("btnMailbox") : nullptr;
}

Node* nextStepToTaxes() {
  const bool areDue = taxDue().canCollect();
  if (const Node* taxes = shownWindow("TerritoryTaxPopup"))
    return partOf(taxes, areDue ? "btnGetAll" : "btnExit");
  return areDue ? partOf(shownWindow("TerritoryPopup"), "taxBtn") : nullptr;
}
