#include "ui/guide/GrowthWays.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "battle/Battle.h"
#include "player/ContentsNotification.h"
#include "player/challenge/Challenges.h"
#include "player/equipment/Pieces.h"
#include "player/growth/Copies.h"
#include "player/growth/LevelStep.h"
#include "player/growth/Levels.h"
#include "player/shop/Summons.h"
#include "player/territory/Buildings.h"
#include "ui/guide/MenuWays.h"
#include "ui/guide/TutorialWays.h"
#include "ui/main/Navigation.h"

namespace {

int32 currentQuest() { return static_cast<int32>(player().GetCurrentTutorialQuestId()); }

using Dot = NotificationType;

template <Dot dot>
bool isUp() {
  return ContentsNotification::Instance->IsContentsAvailable(dot);
}

// Levels for points and gold, but only ten or more: single ones come in all the time while the hero fights,
// so the hand would never lead on.

// Returns the button for the cheapest of the steps, and among about equally cheap ones for the one with the
// lowest level, or null if the player can't take any. The first step belongs to the row `firstRow`. So that a
// few taps are enough, the player first has to choose a hundred levels at once, or ten if that is too much.
Node* raiseCheapest(std::vector<LevelStep> (*stepsOf)(int32 levels), const Node* page, int firstRow) {
  auto order = [](const LevelStep& step) {
    return std::tuple(!step.canTake(), std::ilogb(step.price.amount), step.level);
  };
  constexpr int ten = 1, hundred = 2;  // indexes of levelsAtOnce
  for (int tab : {hundred, ten}) {
    const std::vector<LevelStep> steps = stepsOf(levelsAtOnce[tab]);
    const auto best = std::ranges::min_element(steps, {}, order);
    if (!best->canTake() || (tab == hundred && best->count <= levelsAtOnce[ten])) continue;
    if (Node* button = tabToChoose(page, "scaleFactorList", tab)) return button;
    return partOf(rowOf(page, firstRow + static_cast<int>(best - steps.begin())), "upgradeBtn");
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

bool hasPointsToSpend() {
  return unspentStatPoints() >= 10 && std::ranges::any_of(levelsForPoints(10), &LevelStep::canTake);
}
Node* raiseStat(const Node* page) {
  return raiseCheapest(levelsForPoints, page, (statTiers - 1 - currentStatTier()) * statsPerTier);
}

// The guide asks the player to spend gold on damage and hit points, and after the first leagues on critical
// hits, too: then opponents resist them, so that a hero with few levels never lands one.
std::vector<LevelStep> levelsForGold(int32 levels) {
  std::vector<AbilityType> abilities = reinforcedAbilities();  // damage and hit points come first
  if (isInFirstLeagues()) abilities.resize(2);
  std::vector<LevelStep> steps;
  for (AbilityType ability : abilities) steps.push_back(reinforcementStep(ability, levels));
  return steps;
}
bool hasGoldToSpend() { return std::ranges::any_of(levelsForGold(10), &LevelStep::canTake); }
Node* reinforce(const Node* page) { return raiseCheapest(levelsForGold, page, 0); }

// Pets and artefacts

// Whether the player can give this pet ten levels or more.
bool canGrow(const PetData& pet) {
  const LevelStep step = petStep(pet);
  return store().GetPet(pet.Id) && step.canTake() && (step.price * 10).canPay();
}
bool canAnyPetGrow() { return tables().GetPetDatas().first(canGrow); }

bool isOwned(const PetData& pet) { return store().GetPet(pet.Id) != nullptr; }
bool isAlone() { return store().GetEquippedPetId() < 1 && tables().GetPetDatas().first(isOwned); }

bool hasCopies(const ArtifactInfoData& artifact) {
  const CopyStep step = artifactStep(artifact);
  return step.copies > 0 && !step.isAtMaximum();
}

// Returns the button in the row of the first thing that passes the test.
Node* inRowOfFirst(const auto& things, auto test, const Node* page, std::string_view button) {
  const auto* next = things.first(test);
  return next ? partOf(rowOf(page, static_cast<int>(next - things.begin())), button) : nullptr;
}
Node* raisePet(const Node* page) { return inRowOfFirst(tables().GetPetDatas(), canGrow, page, "levelUpBtn"); }
Node* takePetAlong(const Node* page) {
  return inRowOfFirst(tables().GetPetDatas(), isOwned, page, "equipBtn");
}
bool canAnyBeastGrow() {
  return isOpen("CONTENTS_LIMIT_FOR_DUNGEON_3") &&
         tables().GetMedalInfoDatas(MedalType::ADVANCED).first([](const MedalInfoData& beast) {
           return medalStep(beast).canTake();
         });
}
Node* raiseBeast(const Node* page) { return cheapestButton(page, "actionBtn"); }
Node* raiseArtifact(const Node* page) {
  return inRowOfFirst(tables().GetArtifactInfoDatas(), hasCopies, page, "actionBtn");
}

// Equipment and skills

using enum EquipmentType;

// Whether the player owns a better piece than the hero wears.
template <EquipmentType type>
bool hasBetter() {
  const Ref<EquipmentProperty> best = bestPiece(type);
  return best && !best->EquipState;
}
template <EquipmentType type>
Node* wear(const Node* page) {
  return wearBest(page, type);
}
template <EquipmentType type>
Node* enhanceAll(const Node* page) {
  Node* button = tabToChoose(page, "menuList", tabOf(type));
  return button ? button : partOf(page, "btnEnhancementAll");
}

// Returns this button of a collection of equipment or attacks. The other tabs are for later leagues.
Node* inCollections(const Node* page, std::string_view button) {
  Node* tab = tabToChoose(page, "menuList", 0);
  return tab ? tab : cheapestButton(page, button);
}
Node* claimCollection(const Node* page) { return inCollections(page, "rewardBtn"); }
// The last one that the player can pay for helps most.
Node* raiseCollection(const Node* page) {
  if (Node* tab = tabToChoose(page, "menuList", 0)) return tab;
  Node* last = nullptr;
  for (int row = 0; const Node* collection = rowOf(page, row); ++row)
    if (Node* button = cheapestButton(collection, "levelUpBtn")) last = button;
  return last;
}
Node* ride(const Node* page) { return inCollections(page, "Button_Equip"); }

// Whether the hero walks, although a collection has given him a mount.
bool canRide() {
  return store().GetEquippedCostumeId(CostumeType::COSTUME) < 1 &&
         tables().GetEquipmentCollections(CollectionType::EQUIPMENT).first([](const auto& collection) {
           return store().GetCostume(CostumeType::COSTUME, collection.CostumeId) != nullptr;
         });
}
Node* transcendAll(const Node* page) { return partOf(page, "transcendAll"); }

// Until the last quest that asks the player to equip a skill, they keep one that isn't equipped.
bool canFillSkillSlot() {
  return hasFreeSkillSlot(currentQuest() > lastQuestFor(TutorialQuestType::SKILL_EQUIP) ? 0 : 1);
}

using enum MainSubMenuType;

// The guide shows the first one that is possible now. Points and gold come first, because they help at once.
constexpr struct Growth {
  bool (*isPossible)();
  MainSubMenuType page;
  Node* (*widget)(const Node* page);
} growths[] = {
    {hasPointsToSpend, GROWTH_LEVEL, raiseStat},
    {hasGoldToSpend, GROWTH_REINFORCEMENT, reinforce},
    {hasBetter<MAIN_WEAPON>, EQUIPMENT_EQUIPMENT, wear<MAIN_WEAPON>},
    {hasBetter<SHIELD>, EQUIPMENT_EQUIPMENT, wear<SHIELD>},
    {hasBetter<HELMET>, EQUIPMENT_EQUIPMENT, wear<HELMET>},
    {hasBetter<ARMOR>, EQUIPMENT_EQUIPMENT, wear<ARMOR>},
    {hasBetter<RING>, EQUIPMENT_ACCESSORY, wear<RING>},
    {hasBetter<NECKLACE>, EQUIPMENT_ACCESSORY, wear<NECKLACE>},
    {hasBetter<EARRING>, EQUIPMENT_ACCESSORY, wear<EARRING>},
    {canFillSkillSlot, SKILL_SKILL, equipSkill},
    {isUp<Dot::EQUIPMENT_ENHANCEMENT_WEAPON_AVAILABLE>, EQUIPMENT_EQUIPMENT, enhanceAll<MAIN_WEAPON>},
    {isUp<Dot::EQUIPMENT_ENHANCEMENT_SHIELD_AVAILABLE>, EQUIPMENT_EQUIPMENT, enhanceAll<SHIELD>},
    {isUp<Dot::EQUIPMENT_ENHANCEMENT_HELMET_AVAILABLE>, EQUIPMENT_EQUIPMENT, enhanceAll<HELMET>},
    {isUp<Dot::EQUIPMENT_ENHANCEMENT_ARMOR_AVAILABLE>, EQUIPMENT_EQUIPMENT, enhanceAll<ARMOR>},
    {isUp<Dot::ACCESSORY_ENHANCEMENT_RING_AVAILABLE>, EQUIPMENT_ACCESSORY, enhanceAll<RING>},
    {isUp<Dot::ACCESSORY_ENHANCEMENT_NECKLACE_AVAILABLE>, EQUIPMENT_ACCESSORY, enhanceAll<NECKLACE>},
    {isUp<Dot::ACCESSORY_ENHANCEMENT_EARRING_AVAILABLE>, EQUIPMENT_ACCESSORY, enhanceAll<EARRING>},
    {isUp<Dot::SKILL_ACTIVE_TRANSCENDENCE_AVAILABLE>, SKILL_SKILL, transcendAll},
    {isUp<Dot::EQUIPMENT_COLLECTION_REWARD>, EQUIPMENT_COLLECTION, claimCollection},
    {canRide, EQUIPMENT_COLLECTION, ride},
    {isUp<Dot::SKILL_COLLECTION_REWARD>, SKILL_COLLECTION, claimCollection},
    {isUp<Dot::HERO_TRAINING_AVAILABLE>, GROWTH_TRAINING, startTraining},
    {isUp<Dot::MASTERY_AVAILABLE>, GROWTH_MASTERY, raiseMastery},
    {isAlone, GROWTH_PET, takePetAlong},
    {canAnyPetGrow, GROWTH_PET, raisePet},
    {isUp<Dot::ARTIFACT_ENHANCEMENT_AVAILABLE>, GROWTH_ARTIFACT, raiseArtifact},
    {isUp<Dot::EQUIPMENT_COLLECTION_LEVEL_UP>, EQUIPMENT_COLLECTION, raiseCollection},
    {isUp<Dot::RING_COLLECTION_OPEN>, GROWTH_RING, raiseOrbs},
    {canAnyBeastGrow, AWAKENING_MEDAL_2, raiseBeast},
};

// Whether the page is for what the player draws: equipment, its collections, skills, or artefacts.
bool showsDrawn(MainSubMenuType page) {
  return page == GROWTH_ARTIFACT || (page >= EQUIPMENT_EQUIPMENT && page <= SKILL_SKILL);
}

// Summons

// After the first orbs, quests cost more diamonds than they bring, and artefacts help more than summons.
bool isAfterFirstOrbs() { return currentQuest() > firstQuestFor(TutorialQuestType::ORB_DRAW); }

// Whether the player has more diamonds than the next quests need: enough for a few summons and, from ten
// quests before the first building to the last quest for one, for the next level of a building.
bool hasDiamondsToSpare() {
  constexpr int32 questsToSave = 10;
  const bool isSaving = currentQuest() + questsToSave >= firstQuestFor(TutorialQuestType::TERRITORY_BUILD) &&
                        currentQuest() <= lastQuestFor(TutorialQuestType::TERRITORY_LEVELUP);
  const TerritoryData* next = isSaving ? cheapestBuilding(false) : nullptr;
  return account().Diamond >
         std::max(isAfterFirstOrbs() ? 10'000. : 4'000., next ? priceOf(*next).amount : 0);
}

// How often the player makes each summon. Skills decide most fights of the first leagues.
struct Summon {
  DrawType kind;
  TutorialQuestType quest;
  int64 share = 1;
};
constexpr Summon gear[] = {
    {DrawType::DRAW_SKILL, TutorialQuestType::DRAW_SKILL, 4},
    {DrawType::DRAW_WEAPON, TutorialQuestType::DRAW_WEAPON},
    {DrawType::DRAW_ARMOR, TutorialQuestType::DRAW_ARMOR},
    {DrawType::DRAW_SECONDARY, TutorialQuestType::DRAW_SHIELD},
    {DrawType::DRAW_HELMET, TutorialQuestType::DRAW_HELMET},
};
constexpr Summon jewellery[] = {
    {DrawType::DRAW_RING, TutorialQuestType::DRAW_ACCESSORY_RING},
    {DrawType::DRAW_NECKLACE, TutorialQuestType::DRAW_ACCESSORY_NECKLACE},
    {DrawType::DRAW_EARRING, TutorialQuestType::DRAW_ACCESSORY_EARRING},
};

// Leads to the summon that the player has made least often for its share, but only changes it after some
// summons, so that the player doesn't go from tab to tab.
Node* toRarest(std::span<const Summon> summons) {
  constexpr int64 inARow = 90;
  auto madeForShare = [](const Summon& summon) { return drawsMade(summon.kind) / (summon.share * inARow); };
  return leaveMenuForShop(std::ranges::min_element(summons, {}, madeForShare)->quest);
}

Node* spendDiamonds() {
  if (currentQuest() > firstQuestFor(TutorialQuestType::DRAW_ACCESSORY_RING)) return toRarest(jewellery);
  if (!isAfterFirstOrbs()) return toRarest(gear);
  return throughHeroMenu(GROWTH_ARTIFACT, [](const Node* page) { return partOf(page, "summonBtn2"); });
}

// Dungeons

// Returns the row of the first dungeon that pays gold or experience and can still be entered today.
std::optional<int> openDungeon() {
  const TableRows<DungeonData> dungeons = tables().GetDungeonDatas();
  const DungeonData* open = dungeons.first([](const DungeonData& dungeon) {
    return account().MaxStageNo >= dungeon.OpenStageNo && ticketsFor(dungeon).isFree() &&
           dungeonRewards(dungeon.RegionId)[0].ItemType != ItemType::GROCERY &&
           entriesOf(BattleContentsType::DUNGEON, dungeon.RegionId).left() > 0;
  });
  if (!isOpen("CONTENTS_LIMIT_FOR_DUNGEON") || !open) return {};
  return static_cast<int>(open - dungeons.begin());
}

// If the menu with the challenges is open, leads into a dungeon, or out if no entry is left.
Node* throughChallenges() {
  const Node* menu = shownWindow("ChallengePopup");
  const std::optional<int> dungeon = openDungeon();
  if (const Node* detail = shownWindow("DungeonDetailPopup"))
    return partOfDetail(detail, dungeon ? "enterBtn" : "btnExit");
  if (!menu || !dungeon) return partOf(menu, "btnExit");
  const Node* page = partOf(menu, "UIContentsDungeon");
  return page && page->shown() ? partOf(rowOf(page, *dungeon), "Button_Challenge")
                               : partOf(menu, "CHALLENGE_DUNGEON");
}

// Leads to a title that can be unlocked.
Node* toTitle() {
  const Node* titles = shownWindow("CharacterTitlePopup");
  if (!titles)
    return isMenuOpen() ? partOf(shownWindow("UIMainMenu"), "btnTitle") : mainButton("btnMainMenu");
  for (const Node* row : partOf(titles, "itemList")->children())
    if (Node* unlock = row->find("Button_Unlock"); unlock->shown()) return unlock;
  for (Node* tab : partOf(titles, "menuList")->children())
    if (tab->find("Notify")->shown()) return tab;
  return nullptr;
}

}  // namespace

void GrowthRound::noteOpenPage() {
  constexpr double longestStay = 15;  // seconds
  const MainSubMenuType page = openPage();
  if (page == MainSubMenuType::NONE) return;
  const bool isNew = seen_.insert(page).second;
  if (isNew || lastPage_ != page) leavesAt_ = PopupManager::Instance->engine().time.now + longestStay;
  lastPage_ = page;
}

// Returns whether the hand may lead to the page, or stay on it if it is open.
bool GrowthRound::isDue(MainSubMenuType page) const {
  if (page != openPage()) return !seen_.contains(page);
  // Hardly any new points come in while the player spends them. A player in a window over the page, such as
  // that for a skill's slot or for collections of orbs, may finish there first.
  return PopupManager::Instance->engine().time.now < leavesAt_ || page == GROWTH_LEVEL || exitOfDetail();
}

void GrowthRound::goOnAfterHunt() {
  part_ = Part::Everything;
  seen_.erase(GROWTH_LEVEL);
  seen_.erase(GROWTH_REINFORCEMENT);
}

std::optional<Node*> GrowthRound::nextStep(bool onlyDrawn) {
  if (part_ == Part::Summons && (onlyDrawn || !hasDiamondsToSpare())) {
    part_ = Part::Drawn;
    std::erase_if(seen_, showsDrawn);
  }
  onlyDrawn |= part_ == Part::Drawn;
  // The player finishes the open page before the next one.
  if (Node* challenge = throughChallenges()) return challenge;
  // In a dungeon, the hand waits for the end of the fight, which would cover a window with rewards.
  if (!allowsMenus(Battle::Instance->BattleContentsType())) return nullptr;
  if (!onlyDrawn) {
    if (part_ == Part::Summons) return spendDiamonds();
    if (shownWindow("CharacterTitlePopup") && isUp<Dot::CHARACTER_TITLE_UNLOCK>()) return toTitle();
  }
  noteOpenPage();
  const MainSubMenuType open = openPage();
  const Growth* next = nullptr;
  for (const Growth& growth : growths) {
    const bool isFirst = !next || (growth.page == open && next->page != open);
    const bool isWanted = !onlyDrawn || showsDrawn(growth.page);
    if (isDue(growth.page) && isFirst && isWanted && growth.isPossible()) next = &growth;
  }
  if (next) return throughHeroMenu(next->page, next->widget);
  if (onlyDrawn) return {};
  if (isUp<Dot::CHARACTER_TITLE_UNLOCK>()) return toTitle();
  if (openDungeon()) return mainButton("btnChallenge");
  if (Node* rewards = nextStepToRewards()) return rewards;
  // Summons come last, because they earn rewards, which would pay for the next summons, and so on.
  if (hasDiamondsToSpare()) {
    part_ = Part::Summons;
    return spendDiamonds();
  }
  if (Node* exit = exitOfDetail()) return exit;
  if (const Node* menu = shownWindow("UIMainMenu")) return partOf(menu, "btnExit");
  return {};
}

Node* nextStepOnOpenPage() {
  const auto* next = std::ranges::find_if(
      growths, [](const Growth& growth) { return growth.page == openPage() && growth.isPossible(); });
  return next == std::end(growths) ? nullptr : throughHeroMenu(next->page, next->widget);
}
