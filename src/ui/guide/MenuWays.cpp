#include "ui/guide/MenuWays.h"

#include <algorithm>
#include <array>

#include "player/equipment/SkillGrowth.h"
#include "player/equipment/SkillSlots.h"
#include "player/growth/Copies.h"
#include "player/growth/LevelStep.h"
#include "player/growth/Levels.h"
#include "ui/skills/DeckView.h"
#include "widgets/LockCover.h"
#include "widgets/PriceButton.h"

Node* shownWindow(std::string_view name) {
  const auto* popup = PopupManager::Instance->GetPopup<View>(name);
  return popup && popup->node().active() ? &popup->node() : nullptr;
}

Node* partOf(const Node* screen, std::string_view name) { return screen ? screen->find(name) : nullptr; }

Node* rowOf(const Node* screen, int row) {
  const Node* list = partOf(screen, "itemList");
  return list && row < std::ssize(list->children()) ? list->children()[static_cast<std::size_t>(row)]
                                                    : nullptr;
}

Node* tabToChoose(const Node* screen, std::string_view strip, int tab) {
  const Node* node = partOf(screen, strip);
  auto* tabs = node ? node->get<TabStrip>() : nullptr;
  return tabs && tabs->current() != tab ? &tabs->tabs[static_cast<std::size_t>(tab)].node() : nullptr;
}

Node* mainButton(std::string_view name) { return PopupManager::Instance->engine().findShown(name); }

namespace {

bool isLocked(const Node& widget) {
  return std::ranges::any_of(widget.parent()->children(), [](const Node* sibling) {
    const auto* cover = sibling->get<LockCover>();
    return cover && cover->isLocked();
  });
}

}  // namespace

Node* cheapestButton(const Node* screen, std::string_view name) {
  Node* cheapest = nullptr;
  std::pair lowest{true, 0.};  // whether it's too expensive, and the price
  screen->eachBelow<Button>([&](const Button& button) {
    Node& node = button.node();
    if (node.name != name || !node.shown() || !button.interactable() || isLocked(node)) return;
    const auto* priced = node.get<PriceButton>();
    const std::pair price =
        priced ? std::pair{!priced->price().canPay(), priced->price().amount} : std::pair{false, 0.};
    if (cheapest && price >= lowest) return;
    cheapest = &node;
    lowest = price;
  });
  return cheapest;
}

bool isMenuOpen() { return shownWindow("UIMainMenu"); }

Node* exitOfDetail() {
  for (const char* detail : {"EquipSkillPopup", "EquipmentDetailPopup", "RingCollectionPopup",
                             "SkillDetailPopup", "SkillTranscendResultsPopup"})
    if (const Node* open = shownWindow(detail)) return partOf(open, "btnExit");
  return nullptr;
}

Node* partOfDetail(const Node* detail, std::string_view name) {
  Node* widget = partOf(detail, name);
  auto* button = widget && widget->shown() ? widget->get<Button>() : nullptr;
  return button && button->interactable() ? widget : partOf(detail, "btnExit");
}

// The hero's menu

MainSubMenuType openPage() {
  if (!isMenuOpen()) return MainSubMenuType::NONE;
  UIMainMenu& menu = *PopupManager::Instance->GetPopup<UIMainMenu>("UIMainMenu");
  const MainMenuType tab = menu.currentType();
  return tab == MainMenuType::NONE ? MainSubMenuType::NONE : menu.GetCurrnetSubMenu(tab);
}

Node* throughHeroMenu(MainSubMenuType page, const std::function<Node*(const Node* page)>& onPage) {
  if (!isMenuOpen()) return mainButton("btnMainMenu");
  UIMainMenu& menu = *PopupManager::Instance->GetPopup<UIMainMenu>("UIMainMenu");
  if (openPage() == page) return onPage(menu.GetPanel(page));
  if (Node* exit = exitOfDetail()) return exit;
  const MainMenuType tab = UIMainMenu::menuOf(page);
  return menu.currentType() == tab ? &menu.subMenuButton(page) : &menu.menuButton(tab);
}

Node* wearBest(const Node* page, EquipmentType type) {
  if (Node* tab = tabToChoose(page, "menuList", tabOf(type))) return tab;
  const Node* detail = shownWindow("EquipmentDetailPopup");
  return detail ? partOfDetail(detail, "equipBtn") : partOf(page, "btnEquipBest");
}

namespace {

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

}  // namespace

bool hasSkillToEquip() {
  const std::vector<const SkillData*> skills = heroSkills(SkillType::ACTIVE);
  return std::ranges::any_of(skills, canEquip) || std::ranges::any_of(skills, isEquipped);
}

bool hasFreeSkillSlot(int kept) {
  return std::ranges::count_if(heroSkills(SkillType::ACTIVE), canEquip) > kept &&
         skillInSlot(store(), SkillType::ACTIVE, chosenDeck(store(), SkillType::ACTIVE), freeSkillSlot()) < 1;
}

Node* equipSkill(const Node* page) {
  const bool isAnyLeft = std::ranges::any_of(heroSkills(SkillType::ACTIVE), canEquip);
  if (const Node* slots = shownWindow("EquipSkillPopup")) return rowOf(slots, freeSkillSlot());
  if (const Node* detail = shownWindow("SkillDetailPopup"))
    return partOfDetail(detail, isAnyLeft ? "equipBtn" : "unequipBtn");
  return detailOfSkill(page, isAnyLeft ? canEquip : isEquipped);
}

Node* detailOfSkill(const Node* page, bool (*test)(const SkillData*)) {
  const std::vector<const SkillData*> skills = heroSkills(SkillType::ACTIVE);
  const auto skill = std::ranges::find_if(skills, test);
  return skill == skills.end() ? nullptr
                               : partOf(rowOf(page, static_cast<int>(skill - skills.begin())), "detailBtn");
}

Node* raiseOrbs(const Node* page) {
  const bool canRaise = tables().GetRingCollections().first(
      [](const RingCollectionData& collection) { return ringStep(collection).canTake(); });
  if (const Node* collections = shownWindow("RingCollectionPopup"))
    return canRaise ? cheapestButton(collections, "levelUpBtn") : partOf(collections, "btnExit");
  return partOf(page, canRaise ? "collectionBtn" : "summonBtn");
}

Node* startTraining(const Node* page) {
  for (int row = 0; const Node* training = rowOf(page, row); ++row) {
    Node* start = partOf(training, "btnTraining");
    if (start->shown() && start->get<Button>()->interactable()) return start;
  }
  return nullptr;
}

namespace {

// Returns the first mastery that has levels left, or, if it is chosen already, the button that spends points
// on it.
Node* nextMastery(const Node* page) {
  for (int32 group = 1; group <= tables().GetMasteryCount(); ++group) {
    const TableRows<MasteryData> masteries = tables().GetMasteryDatas(group);
    const MasteryData* next =
        masteries.first([](const MasteryData& mastery) { return masteryStep(mastery).canTake(); });
    const Node* row = next ? rowOf(page, group - 1) : nullptr;
    if (!row) continue;
    Node* mastery = row->children()[static_cast<std::size_t>(next - masteries.begin())];
    return mastery->find("chosen")->shown() ? partOf(page, "maxLevelUpBtn") : mastery;
  }
  return nullptr;
}

}  // namespace

Node* raiseMastery(const Node* page) {
  for (int masteries : std::array<int, 4>{account().MasteryDeckIndex, 0, 1, 2}) {
    if (masteryPointsOf(masteries) < 1) continue;
    Node* tab = tabToChoose(page, "pageBtns", masteries);
    return tab ? tab : nextMastery(page);
  }
  return nullptr;
}

// The summon shop

namespace {

using enum TutorialQuestType;

constexpr struct Summon {
  TutorialQuestType kind;
  int tab, row;
} summons[] = {
    {DRAW_SKILL, 0, 0},
    {DRAW_WEAPON, 1, 0},
    {DRAW_SHIELD, 1, 1},
    {DRAW_HELMET, 1, 2},
    {DRAW_ARMOR, 1, 3},
    {DRAW_ACCESSORY_RING, 2, 0},
    {DRAW_ACCESSORY_NECKLACE, 2, 1},
    {DRAW_ACCESSORY_EARRING, 2, 2},
};

}  // namespace

Node* throughShop(TutorialQuestType kind, bool isSmall) {
  const Node* shop = shownWindow("ShopPopup");
  if (!shop || isMenuOpen()) return mainButton("btnShop");
  if (const Node* greeting = shownWindow("SummonerDialoguePopup")) return partOf(greeting, "next");
  if (Node* tab = tabToChoose(shop, "subMenuObjList", 0)) return tab;
  const Summon* summon = std::ranges::find(summons, kind, &Summon::kind);
  if (summon == std::end(summons)) return nullptr;
  const Node* page = partOf(shop, "UIShopDraw");
  if (Node* tab = tabToChoose(page, "menuList", summon->tab)) return tab;
  const Node* row = rowOf(page, summon->row);
  Node* larger = isSmall ? nullptr : partOf(row, "drawBtn2");
  return larger && larger->get<PriceButton>()->price().canPay() ? larger : partOf(row, "drawBtn1");
}

Node* leaveMenuForShop(TutorialQuestType kind) {
  if (Node* exit = exitOfDetail()) return exit;
  const Node* menu = shownWindow("UIMainMenu");
  return menu ? partOf(menu, "btnExit") : throughShop(kind);
}
