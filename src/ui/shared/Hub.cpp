#include "ui/shared/Hub.h"

#include <algorithm>
#include <utility>

#include "engine/Engine.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/fight/UIWorld.h"
#include "ui/main/CanvasMain.h"
#include "ui/main/Navigation.h"
#include "ui/shared/OpenCondition.h"

bool HubTab::set(std::string_view attribute, std::string_view value) {
  if (attribute == "panel")
    panelName = value;
  else if (attribute == "title")
    titleAlias = value;
  else if (attribute == "money")
    money = value;
  else
    return StageLock::set(attribute, value);
  return true;
}

void Hub::created() {
  for (TabStrip::Tab& tab : subMenuObjList->tabs) {
    HubTab& described = *tabs_.emplace_back(tab.node().get<HubTab>());
    const std::string name = "TEXT_SUB_MENU_" + tab.node().name;
    if (tab.text->text().empty()) tab.text->setAlias(name);
    if (described.titleAlias.empty()) described.titleAlias = name;
  }
  subMenuObjList->chosen = [this](int) { updateMenu(); };

  auto follow = [this](auto cause) { selectSubMenu(destinationOf(cause).tab); };
  listen(CanvasMain::TutorialShortcutEvent, follow);
  listen(UIWorld::TutorialShortcutEvent, follow);
  listen(CanvasMain::ContentsMoveEvent, follow);
  listen(Player::OnStageReached, &Hub::updateMenu);
  listen(Battle::OnBattleChanged, [this](BattleContentsType mode) {
    if (!allowsMenus(mode)) Hide();
  });
}

HubTab* Hub::find(std::string_view name) const {
  auto found = std::ranges::find(tabs_, name, [](const HubTab* tab) -> auto& { return tab->node().name; });
  return found == tabs_.end() ? nullptr : *found;
}

Node* Hub::GetPanel(std::string_view name) const {
  const HubTab* tab = find(name);
  return tab ? tab->panel : nullptr;
}

void Hub::selectSubMenu(std::string_view name) {
  const HubTab* tab = find(name);
  if (!tab || !offers(name)) return;
  subMenuObjList->choose(tab->node().sibling());
  updateMenu();
}

void Hub::openTabOfGuide() {
  const int32 ongoing = player().OngoingTutorialQuestId;
  const AchievementData* quest = tables().GetAchievementData(ongoing, 0);
  if (quest && std::exchange(guidedQuest_, ongoing) != ongoing)
    selectSubMenu(destinationOf(quest->QuestType).tab);
}

void Hub::updateMenu() {
  if (!node().active()) return;
  for (HubTab* tab : tabs_) tab->node().setActive(offers(tab->node().name));
  if (!current().node().active()) {
    auto first = std::ranges::find_if(tabs_, [](const HubTab* tab) { return tab->node().active(); });
    if (first != tabs_.end()) subMenuObjList->choose((*first)->node().sibling());
  }
  showPanel(current());
}

void Hub::showPanel(HubTab& tab) {
  title->setAlias(tab.titleAlias);
  for (Node* box : money->children()) box->setActive(tab.money.empty() || tab.money == box->name);
  showOpenCondition(*locked, tab.stage());

  if (!tab.panel) tab.panel = engine().templates->make(tab.panelName, *frameParent, true);
  for (Node* other : frameParent->children())
    if (other != tab.panel) other->setActive(false);
  if (tab.panel) tab.panel->setActive(true);
}

COMPONENT(HubTab)
COMPONENT(Hub)
