#include "ui/guide/TutorialWays.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "battle/Battle.h"
#include "player/ContentsNotification.h"
#include "player/equipment/Pieces.h"
#include "player/equipment/SkillGrowth.h"
#include "player/equipment/SkillSlots.h"
#include "player/growth/Copies.h"
#include "player/growth/LevelStep.h"
#include "player/growth/Levels.h"
#include "player/growth/TrainingLine.h"
#include "player/shop/Summons.h"
#include "ui/guide/TutorialQuestPopup.h"
#include "ui/main/Navigation.h"
#include "ui/main/UIMainMenu.h"
#include "ui/skills/DeckView.h"
#include "widgets/PriceButton.h"
#include "widgets/RedDot.h"
#include "widgets/TabStrip.h"

using enum TutorialQuestType;

namespace {

// The quests with the first draw of each kind.
constexpr int32 firstDrawOfItsKind[] = {2012, 2018, 2024, 2027, 2037, 2466, 2472, 2478};

// Returns the window's node, or null if the window isn't open.
Node* window(std::string_view name) {
  const auto* popup = PopupManager::Instance->GetPopup<View>(name);
  return popup && popup->node().active() ? &popup->node() : nullptr;
}

// Returns the part with this name. It may be null, because screens are made when they are first opened, and
// lists when they are first drawn.
Node* partOf(const Node* screen, std::string_view name) { return screen ? screen->find(name) : nullptr; }

Node* rowOf(const Node* screen, int row) {
  const Node* list = partOf(screen, "itemList");
  return list && row < std::ssize(list->children()) ? list->children()[static_cast<std::size_t>(row)]
                                                    : nullptr;
}

// Returns the button of this tab, or null if the tab is already chosen.
Node* tabToChoose(const Node* screen, std::string_view strip, int tab) {
  const Node* node = partOf(screen, strip);
  auto* tabs = node ? node->get<TabStrip>() : nullptr;
  return tabs && tabs->current() != tab ? &tabs->tabs[static_cast<std::size_t>(tab)].node() : nullptr;
}

// Returns a button in the window of a single piece or skill, or the window's exit if that button is hidden or
// disabled.
Node* partOfDetail(const Node* detail, std::string_view name) {
  Node* widget = partOf(detail, name);
  auto* button = widget && widget->shown() ? widget->get<Button>() : nullptr;
  return button && button->interactable() ? widget : partOf(detail, "btnExit");
}

bool isMenuOpen() { return window("UIMainMenu"); }

// Returns a button of the main screen, or null if the button is hidden. The hero's menu may cover the button.
Node* mainButton(std::string_view name) { return PopupManager::Instance->engine().findShown(name); }

// The id of a quest that isn't in the tables. nextStepToGrowth() makes it up to find the way to a growth page
// or a draw.
constexpr int32 growthWithoutQuest = 0;

bool fights(BattleContentsType mode) { return Battle::Instance->BattleContentsType() == mode; }

bool is(const AchievementData& quest, AchievementDataId id) { return quest.Id == static_cast<int32>(id); }

// Finds the widget to tap for one type of quest, in a panel of the hero's menu or of the summon shop.
struct Place {
  TutorialQuestType type;
  Node* (*widget)(const AchievementData& quest, const Node* panel, const Place& place);
  int row = 0, tab = 0;
};

// If the player has chosen to buy several levels at once and can't pay that, returns the tab for one level.
Node* upgrade(const AchievementData&, const Node* panel, const Place& place) {
  Node* button = partOf(rowOf(panel, place.row), "upgradeBtn");
  Node* oneLevel = tabToChoose(panel, "scaleFactorList", 0);
  return button && oneLevel && !button->get<Button>()->interactable() ? oneLevel : button;
}

// Returns the button for the cheapest of the steps, and among about equally cheap ones for the one with the
// lowest level, or null if the player can't take any. The first step belongs to the row `firstRow`. So that a
// few taps are enough, the player first has to choose a hundred levels at once, or ten if that is too much.
Node* raiseOne(std::vector<LevelStep> (*stepsOf)(int32 levels), const Node* panel, int firstRow) {
  auto order = [](const LevelStep& step) {
    return std::tuple(!step.canTake(), std::ilogb(step.price.amount), step.level);
  };
  constexpr int ten = 1, hundred = 2;  // indexes of levelsAtOnce
  for (int tab : {hundred, ten}) {
    const std::vector<LevelStep> steps = stepsOf(levelsAtOnce[tab]);
    const auto best = std::ranges::min_element(steps, {}, order);
    if (!best->canTake() || (tab == hundred && best->count < levelsAtOnce[hundred])) continue;
    if (Node* button = tabToChoose(panel, "scaleFactorList", tab)) return button;
    return partOf(rowOf(panel, firstRow + static_cast<int>(best - steps.begin())), "upgradeBtn");
  }
  return nullptr;
}

std::vector<LevelStep> levelsForPoints(int32 levels) {
  const int first = currentStatTier() * statsPerTier;
  std::vector<LevelStep> steps;
  for (int stat = first; stat < first + statsPerTier; ++stat)
    steps.push_back(statStep(static_cast<StatType>(stat), levels));
  return steps;
}

Node* raiseStat(const AchievementData&, const Node* panel, const Place&) {
  return raiseOne(levelsForPoints, panel, (statTiers - 1 - currentStatTier()) * statsPerTier);
}

// After a defeat, the guide asks the player to spend gold on damage and hit points, because critical hits are
// cheap at first, but help little. It does so only for ten levels or more: gold for single levels comes in
// all the time while the hero hunts, so the hand would never lead back to the fight.
std::vector<LevelStep> levelsForGold(int32 levels) {
  return {reinforcementStep(AbilityType::DAMAGE, levels), reinforcementStep(AbilityType::HP, levels)};
}

Node* reinforce(const AchievementData&, const Node* panel, const Place& place) {
  return raiseOne(levelsForGold, panel, place.row);
}

Node* medal(const AchievementData&, const Node* panel, const Place& place) {
  return partOf(rowOf(panel, place.row), "actionBtn");
}

// Returns the button that starts a training. While one is running, returns the button that finishes it if the
// quest asks for that, or null: then the player only has to wait. After a defeat, returns the next button
// that starts one.
Node* training(const AchievementData& quest, const Node* panel, const Place&) {
  Node* start = nullptr;
  for (int row = 0; rowOf(panel, row); ++row) {
    Node* finish = partOf(rowOf(panel, row), "btnInstantComplete");
    if (finish->shown() && quest.Id != growthWithoutQuest)
      return is(quest, AchievementDataId::TUTORIAL_TRAINING_INSTANT_COMPLETE) ? finish : nullptr;
    Node* train = partOf(rowOf(panel, row), "btnTraining");
    if (!start && train->shown() && train->get<Button>()->interactable()) start = train;
  }
  return start;
}

// Returns the first mastery that has levels left, or, if it is chosen already, the button that spends as many
// points on it as possible.
Node* raiseMastery(const Node* panel) {
  for (int32 group = 1; group <= tables().GetMasteryCount(); ++group) {
    const TableRows<MasteryData> masteries = tables().GetMasteryDatas(group);
    const MasteryData* next =
        masteries.first([](const MasteryData& mastery) { return masteryStep(mastery).canTake(); });
    const Node* row = next ? rowOf(panel, group - 1) : nullptr;
    if (!row) continue;
    Node* mastery = row->children()[static_cast<std::size_t>(next - masteries.begin())];
    return mastery->find("chosen")->shown() ? partOf(panel, "maxLevelUpBtn") : mastery;
  }
  return nullptr;
}

// Each page of masteries has its own points. Leads to a page with points, and then to a mastery.
Node* mastery(const AchievementData&, const Node* panel, const Place&) {
  for (int page : std::array<int, 4>{account().MasteryDeckIndex, 0, 1, 2}) {
    if (masteryPointsOf(page) < 1) continue;
    Node* tab = tabToChoose(panel, "pageBtns", page);
    return tab ? tab : raiseMastery(panel);
  }
  return nullptr;
}

// Whether the player can give this pet ten levels or more: see levelsForGold().
bool canGrow(const PetData& pet) {
  const LevelStep step = petStep(pet);
  Price tenLevels = step.price;
  tenLevels.amount *= 10;
  return store().GetPet(pet.Id) && step.canTake() && tenLevels.canPay();
}

bool hasCopies(const ArtifactInfoData& artifact) {
  const CopyStep step = artifactStep(artifact);
  return step.copies > 0 && !step.isAtMaximum();
}

// After a defeat, returns the button in the row of the first thing that passes the test. Quests only ask for
// new pets and artefacts, and the player gets them without help.
Node* raiseFirst(const AchievementData& quest, const auto& things, auto test, const Node* panel,
                 std::string_view button) {
  const auto* next = quest.Id == growthWithoutQuest ? things.first(test) : nullptr;
  return next ? partOf(rowOf(panel, static_cast<int>(next - things.begin())), button) : nullptr;
}
Node* raisePet(const AchievementData& quest, const Node* panel, const Place&) {
  return raiseFirst(quest, tables().GetPetDatas(), canGrow, panel, "levelUpBtn");
}
Node* raiseArtifact(const AchievementData& quest, const Node* panel, const Place&) {
  return raiseFirst(quest, tables().GetArtifactInfoDatas(), hasCopies, panel, "actionBtn");
}

// Returns the button for the details of the first skill that passes the test, or null if there is none.
Node* detailOfSkill(const Node* panel, bool (*test)(const SkillData*)) {
  const std::vector<const SkillData*> skills = heroSkills(SkillType::ACTIVE);
  const auto skill = std::ranges::find_if(skills, test);
  return skill == skills.end() ? nullptr
                               : partOf(rowOf(panel, static_cast<int>(skill - skills.begin())), "detailBtn");
}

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

Node* enhance(const AchievementData& quest, const Node* panel, const Place& place) {
  if (Node* tab = tabToChoose(panel, "menuList", place.tab)) return tab;
  if (quest.Id == growthWithoutQuest) return partOf(panel, "btnEnhancementAll");
  const bool wears = PlayerTutorial::AsksToWear(quest.Id);
  if (const Node* detail = window("EquipmentDetailPopup"))
    return partOfDetail(detail, wears ? "equipBtn" : "enhanceBtn");
  if (wears) return partOf(panel, "btnEquipBest");
  const EquipmentType first = quest.QuestType > ARMOR ? EquipmentType::RING : EquipmentType::MAIN_WEAPON;
  const auto type = static_cast<EquipmentType>(static_cast<int>(first) + place.tab);
  const std::optional<int> row = easiestToEnhance(type);
  return row ? partOf(rowOf(panel, *row), "detailBtn") : nullptr;
}

Node* transcendAll(const AchievementData&, const Node* panel, const Place&) {
  return partOf(panel, "transcendAll");
}

bool canTranscendSkill(const SkillData* skill) { return canTranscend(*skill); }

Node* transcend(const AchievementData&, const Node* panel, const Place&) {
  if (const Node* detail = window("SkillDetailPopup")) return partOfDetail(detail, "transcendenceBtn");
  return detailOfSkill(panel, canTranscendSkill);
}

bool isEquipped(const SkillData* skill) {
  return player().IsEquippedSkill(SkillType::ACTIVE, skill->GroupId);
}
bool canEquip(const SkillData* skill) {
  return isWithinReach(*skill) && needsDeckSlot(*skill) && !isEquipped(skill);
}

// Returns the first slot of the deck that is open and empty, or the first one if there is none.
int freeSkillSlot() {
  const int32 deck = chosenDeck(store(), SkillType::ACTIVE);
  for (int slot = 0; slot < DeckView::slotCount && isSkillSlotOpen(slot); ++slot)
    if (skillInSlot(store(), SkillType::ACTIVE, deck, slot) < 1) return slot;
  return 0;
}

// Leads to equipping a skill. If the player has already equipped all skills, leads to taking one off first,
// so that it can be equipped again for the quest.
Node* equipSkill(const AchievementData&, const Node* panel, const Place&) {
  const bool isAnyLeft = std::ranges::any_of(heroSkills(SkillType::ACTIVE), canEquip);
  if (const Node* slots = window("EquipSkillPopup")) return rowOf(slots, freeSkillSlot());
  if (const Node* detail = window("SkillDetailPopup"))
    return partOfDetail(detail, isAnyLeft ? "equipBtn" : "unequipBtn");
  return detailOfSkill(panel, isAnyLeft ? canEquip : isEquipped);
}

// Returns the button for the larger draw if the player can pay it, and otherwise for the smaller one. In the
// first quest of each kind, the smaller draw is enough.
Node* draw(const AchievementData& quest, const Node* panel, const Place& place) {
  if (Node* tab = tabToChoose(panel, "menuList", place.tab)) return tab;
  const Node* row = rowOf(panel, place.row);
  const bool isFirst = std::ranges::count(firstDrawOfItsKind, quest.Id) > 0;
  Node* larger = isFirst ? nullptr : partOf(row, "drawBtn2");
  return larger && larger->get<PriceButton>()->price().canPay() ? larger : partOf(row, "drawBtn1");
}

constexpr int firstStat = 12;  // the row of STR: the stats of the three higher tiers are above it
constexpr Place places[] = {
    {LEVEL, raiseStat},
    {REINFORCEMENT, reinforce},
    {LEVEL_STR, upgrade, firstStat},
    {LEVEL_HP, upgrade, firstStat + 1},
    {LEVEL_DEX, upgrade, firstStat + 2},
    {LEVEL_INT, upgrade, firstStat + 3},
    {REINFORCEMENT_DAMAGE, upgrade, 0},
    {REINFORCEMENT_HP, upgrade, 1},
    {REINFORCEMENT_CRITICAL, upgrade, 2},
    {TRAINING, training},
    {MASTERY, mastery},
    {PET, raisePet},
    {ARTIFACT, raiseArtifact},
    {MEDAL_HP, medal, 0},
    {MEDAL_DAMAGE, medal, 1},
    {MEDAL_CRITICAL_DAMAGE, medal, 2},
    {MEDAL_CRITICAL_RESIST, medal, 3},
    {MEDAL_DEFENSE, medal, 4},
    {MEDAL_ATTACK_SPEED, medal, 5},
    {MEDAL_SKILL_DAMAGE, medal, 6},
    {WEAPON, enhance, 0, 0},
    {SHIELD, enhance, 0, 1},
    {HELMET, enhance, 0, 2},
    {ARMOR, enhance, 0, 3},
    {ENHANCE_ACCESSORY_RING, enhance, 0, 0},
    {ENHANCE_ACCESSORY_NECKLACE, enhance, 0, 1},
    {ENHANCE_ACCESSORY_EARRING, enhance, 0, 2},
    {SKILL, transcendAll},
    {SKILL_EQUIP, equipSkill},
    {SKILL_TRANSCEND, transcend},
    {DRAW_SKILL, draw, 0, 0},
    {DRAW_WEAPON, draw, 0, 1},
    {DRAW_SHIELD, draw, 1, 1},
    {DRAW_HELMET, draw, 2, 1},
    {DRAW_ARMOR, draw, 3, 1},
    {DRAW_ACCESSORY_RING, draw, 0, 2},
    {DRAW_ACCESSORY_NECKLACE, draw, 1, 2},
    {DRAW_ACCESSORY_EARRING, draw, 2, 2},
};

// Returns the widget to tap in this panel, or null if the player needs no help there.
Node* inPanel(const AchievementData& quest, const Node* panel) {
  const Place* place = std::ranges::find(places, quest.QuestType, &Place::type);
  return place == std::end(places) ? nullptr : place->widget(quest, panel, *place);
}

// Returns the exit of a window that covers the hero's menu, or null if there is none.
Node* exitOfDetail() {
  for (const char* detail :
       {"EquipSkillPopup", "EquipmentDetailPopup", "SkillDetailPopup", "SkillTranscendResultsPopup"})
    if (const Node* open = window(detail)) return partOf(open, "btnExit");
  return nullptr;
}

// Whether the quest asks for a training, and one is running. Then the player only has to wait.
bool waitsForTraining(const AchievementData& quest) {
  if (quest.QuestType != TRAINING || quest.Id == growthWithoutQuest ||
      is(quest, AchievementDataId::TUTORIAL_TRAINING_INSTANT_COMPLETE))
    return false;
  for (int32 id = 1; id <= tables().GetTrainingInfoDataCount(); ++id)
    if (TrainingLine(tables().GetTrainingInfoData(id)).isRunning()) return true;
  return false;
}

Node* throughCharacterMenu(const AchievementData& quest) {
  if (!isMenuOpen()) return waitsForTraining(quest) ? nullptr : mainButton("btnMainMenu");
  UIMainMenu& menu = *PopupManager::Instance->GetPopup<UIMainMenu>("UIMainMenu");
  const auto subTab = valueOf<MainSubMenuType>(destinationOf(quest.QuestType).tab);
  if (!subTab) return nullptr;
  const MainMenuType tab = UIMainMenu::menuOf(*subTab);
  const bool isTabOpen = menu.currentType() == tab;
  if (isTabOpen && menu.GetCurrnetSubMenu(tab) == *subTab) return inPanel(quest, menu.GetPanel(*subTab));
  if (Node* exit = exitOfDetail()) return exit;
  return isTabOpen ? &menu.subMenuButton(*subTab) : &menu.menuButton(tab);
}

Node* throughShop(const AchievementData& quest) {
  const Node* shop = window("ShopPopup");
  if (!shop || isMenuOpen()) return mainButton("btnShop");
  if (const Node* greeting = window("SummonerDialoguePopup")) return partOf(greeting, "next");
  if (Node* summons = tabToChoose(shop, "subMenuObjList", 0)) return summons;
  return inPanel(quest, partOf(shop, "UIShopDraw"));
}

// Quests that need a skill or copies of a piece, and the draw in which the player gets them.
struct Copies {
  TutorialQuestType raise, draw;
  EquipmentType piece{};
};
constexpr Copies copies[] = {
    {WEAPON, DRAW_WEAPON, EquipmentType::MAIN_WEAPON},
    {SHIELD, DRAW_SHIELD, EquipmentType::SHIELD},
    {HELMET, DRAW_HELMET, EquipmentType::HELMET},
    {ARMOR, DRAW_ARMOR, EquipmentType::ARMOR},
    {ENHANCE_ACCESSORY_RING, DRAW_ACCESSORY_RING, EquipmentType::RING},
    {ENHANCE_ACCESSORY_NECKLACE, DRAW_ACCESSORY_NECKLACE, EquipmentType::NECKLACE},
    {ENHANCE_ACCESSORY_EARRING, DRAW_ACCESSORY_EARRING, EquipmentType::EARRING},
    {SKILL_EQUIP, DRAW_SKILL},
    {SKILL_TRANSCEND, DRAW_SKILL},
};

bool hasAny(const Copies& needed) {
  const std::vector<const SkillData*> skills = heroSkills(SkillType::ACTIVE);
  if (needed.raise == SKILL_EQUIP)
    return std::ranges::any_of(skills, canEquip) || std::ranges::any_of(skills, isEquipped);
  if (needed.raise == SKILL_TRANSCEND) return std::ranges::any_of(skills, canTranscendSkill);
  return easiestToEnhance(needed.piece).has_value();
}

bool hasFreeSlotForSkill() {
  // Up to this quest, the player must keep a skill that isn't equipped, because the quest asks to equip one.
  constexpr int32 lastToEquipSkill = 2079;
  return static_cast<int32>(player().GetCurrentTutorialQuestId()) > lastToEquipSkill &&
         std::ranges::any_of(heroSkills(SkillType::ACTIVE), canEquip) &&
         skillInSlot(store(), SkillType::ACTIVE, chosenDeck(store(), SkillType::ACTIVE), freeSkillSlot()) < 1;
}

// Returns the quest for wearing a weapon, shield, helmet or armour if the player owns a better one than the
// hero wears. Returns null if he wears the best of each.
const AchievementData* questForBetterPiece() {
  using enum AchievementDataId;
  for (auto id :
       {TUTORIAL_EQUIP_WEAPON, TUTORIAL_EQUIP_SHIELD, TUTORIAL_EQUIP_HELMET, TUTORIAL_EQUIP_ARMOR}) {
    const AchievementData& quest = *tables().GetAchievementData(static_cast<int32>(id), 0);
    const Ref<EquipmentProperty> best =
        bestPiece(std::ranges::find(copies, quest.QuestType, &Copies::raise)->piece);
    if (best && !best->EquipState) return &quest;
  }
  return nullptr;
}

// Returns the draw that the player needs before the quest, or null if they need none.
const Copies* missingFor(const AchievementData& quest) {
  const Copies* needed = std::ranges::find(copies, quest.QuestType, &Copies::raise);
  const bool canDoWithout = needed == std::end(copies) || PlayerTutorial::AsksToWear(quest.Id);
  return canDoWithout || hasAny(*needed) ? nullptr : needed;
}

Node* toDraw(const AchievementData& quest, TutorialQuestType kind) {
  if (Node* exit = exitOfDetail()) return exit;
  if (const Node* menu = window("UIMainMenu")) return partOf(menu, "btnExit");
  AchievementData draw = quest;
  draw.QuestType = kind;
  return throughShop(draw);
}

Node* throughCharacterInfo(const AchievementData& quest) {
  const Node* info = window("CharacterInfo");
  if (!info) return mainButton("btnPartyInfo");
  return partOf(info, is(quest, AchievementDataId::TUTORIAL_CHANGE_USER_NAME) ? "btnUserNameModification"
                                                                              : "btnLeagueInfo");
}

Node* toFarm() {
  constexpr int farm = 1;  // index in the list of buildings, after the castle
  const Node* territory = window("TerritoryPopup");
  if (!territory || isMenuOpen()) return mainButton("btnTerritory");
  if (!DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::PrologueTalkOver]) return nullptr;
  const Node* list = window("TerritoryConstructionPopup");
  if (!list) return partOf(territory, "constructionBtn");
  const Node* building = window("TerritoryBuildingPopup");
  return building ? partOf(building, "purchaseBtn") : rowOf(list, farm);
}

// Leads to a title that can be unlocked.
Node* toTitle() {
  const Node* titles = window("CharacterTitlePopup");
  if (!titles) return isMenuOpen() ? partOf(window("UIMainMenu"), "btnTitle") : mainButton("btnMainMenu");
  for (const Node* row : partOf(titles, "itemList")->children())
    if (Node* unlock = row->find("Button_Unlock"); unlock->shown()) return unlock;
  for (Node* tab : partOf(titles, "menuList")->children())
    if (tab->find("Notify")->shown()) return tab;
  return nullptr;
}

template <NotificationType dot>
bool isUp() {
  return ContentsNotification::Instance->IsContentsAvailable(dot);
}

// Ways to make the hero stronger after a defeat. The guide shows the first one that is possible now.
constexpr struct Growth {
  bool (*isPossible)();
  TutorialQuestType quest;
} growths[] = {
    {hasFreeSlotForSkill, SKILL_EQUIP},
    {isUp<NotificationType::EQUIPMENT_ENHANCEMENT_WEAPON_AVAILABLE>, WEAPON},
    {isUp<NotificationType::EQUIPMENT_ENHANCEMENT_SHIELD_AVAILABLE>, SHIELD},
    {isUp<NotificationType::EQUIPMENT_ENHANCEMENT_HELMET_AVAILABLE>, HELMET},
    {isUp<NotificationType::EQUIPMENT_ENHANCEMENT_ARMOR_AVAILABLE>, ARMOR},
    {isUp<NotificationType::SKILL_ACTIVE_TRANSCENDENCE_AVAILABLE>, SKILL},
    {isUp<NotificationType::HERO_TRAINING_AVAILABLE>, TRAINING},
    {isUp<NotificationType::MASTERY_AVAILABLE>, MASTERY},
    {[] { return tables().GetPetDatas().first(canGrow) != nullptr; }, PET},
    {isUp<NotificationType::ARTIFACT_ENHANCEMENT_AVAILABLE>, ARTIFACT},
    {isUp<NotificationType::HERO_SP_REMAINED>, LEVEL},
    {[] { return std::ranges::any_of(levelsForGold(10), &LevelStep::canTake); }, REINFORCEMENT},
};

// Whether the player has more diamonds than the next quests need. After the quest `lastCheap` they need more,
// because draws get larger, and some quests ask for buildings.
bool hasDiamondsToSpare() {
  constexpr int32 lastCheap = 2205;
  const bool isCheap = static_cast<int32>(player().GetCurrentTutorialQuestId()) <= lastCheap;
  return account().Diamond > (isCheap ? 4'000 : 10'000);
}

// The draws after a defeat, and how often the player makes each. Skills decide most fights of the first
// leagues, but with a larger share, players would progress faster than planned.
constexpr struct {
  DrawType kind;
  TutorialQuestType quest;
  int64 share;
} draws[] = {
    {DrawType::DRAW_SKILL, DRAW_SKILL, 2},   {DrawType::DRAW_WEAPON, DRAW_WEAPON, 1},
    {DrawType::DRAW_ARMOR, DRAW_ARMOR, 1},   {DrawType::DRAW_SECONDARY, DRAW_SHIELD, 1},
    {DrawType::DRAW_HELMET, DRAW_HELMET, 1},
};

// Returns the draw that the player has made least often for its share.
TutorialQuestType rarestDraw() {
  auto madeForShare = [](const auto& draw) { return drawsMade(draw.kind) / draw.share; };
  return std::ranges::min_element(draws, {}, madeForShare)->quest;
}

}  // namespace

// The simplest quests are frequent in the first leagues. The guide only shows them the first few times.
bool needsNoGuide(const AchievementData& quest) {
  if (quest.Id >= static_cast<int32>(AchievementDataId::TUTORIAL_EXT_START)) return false;
  return quest.QuestType >= LEVEL_STR && quest.QuestType <= REINFORCEMENT_CRITICAL &&
         quest.Id > TutorialQuestPopup::lastLesson;
}

Node* nextStepOf(const AchievementData& quest) {
  if (const Copies* needed = missingFor(quest)) return toDraw(quest, needed->draw);
  const Menu menu = destinationOf(quest.QuestType).menu;
  switch (menu) {
    case Menu::Character:
      return throughCharacterMenu(quest);
    case Menu::Shop:
      return throughShop(quest);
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
      return is(quest, AchievementDataId::TUTORIAL_CONSTRUCT_FARM) ? toFarm() : mainButton("btnTerritory");
    case Menu::None:
      break;
  }
  if (quest.QuestType == KILL_MONSTER) return nextStepToHunt();
  // The quest asks for a stage to be won. If there is no button to tap, a lesson only shows how to close the
  // menu.
  Node* fight = nextStepToFight();
  const bool isLesson = quest.Id <= TutorialQuestPopup::lastLesson;
  return fight || !isLesson ? fight : partOf(window("UIMainMenu"), "btnExit");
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
  if (const Node* menu = window("UIMainMenu")) return partOf(menu, "btnExit");
  Node* ofModePanel = mainButton("huntingBtn");
  return ofModePanel ? ofModePanel : mainButton("btnGoHunting");
}

Node* questsToClaim() {
  Node* quests = mainButton("btnAchievement");
  return quests && quests->below<RedDot>()->isLit() ? quests : nullptr;
}

Node* nextStepToGrowth() {
  AchievementData quest;
  quest.Id = growthWithoutQuest;
  if (hasDiamondsToSpare()) return toDraw(quest, rarestDraw());
  if (const AchievementData* wear = questForBetterPiece()) return throughCharacterMenu(*wear);
  const auto* growth = std::ranges::find_if(growths, [](const Growth& each) { return each.isPossible(); });
  if (growth != std::end(growths)) {
    quest.QuestType = growth->quest;
    return throughCharacterMenu(quest);
  }
  // Titles and the rewards of quests come last, because all of the above earns some.
  if (isUp<NotificationType::CHARACTER_TITLE_UNLOCK>()) return toTitle();
  if (Node* quests = questsToClaim()) return quests;
  Node* exit = exitOfDetail();
  return exit ? exit : partOf(window("UIMainMenu"), "btnExit");
}
