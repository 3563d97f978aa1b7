#include "ui/shared/GrowthPanel.h"

#include "app/HelpPopup.h"
#include "base/Log.h"
#include "player/PlayerAccess.h"
#include "ui/shared/OpenCondition.h"
#include "widgets/ItemInfoWidget.h"
#include "widgets/LockCover.h"

void GrowthPanel::describe(const Descriptor& panel) {
  opensAt_ = panel.opensAt;
  help_ = panel.help;
  setPaysWith(panel.paysWith);
  if (help_.empty()) return;
  Node* button = node().find("btnHelp");
  if (!button) return logError("{} has no btnHelp", node().path());
  button->get<Button>()->clicked = [this] { showHelp(help_); };
}

void GrowthPanel::setPaysWith(const Price& currency) {
  Node* box = node().find("moneyInfo");
  if (!box) return;
  const bool grocery = currency.currency == ItemType::GROCERY;
  box->setActive(grocery);  // gold and diamonds are in the menu's top bar
  if (grocery) box->get<ItemInfoWidget>()->SetGrocery(currency.itemId);
}

void GrowthPanel::redraw() {
  updateItemList();
  if (opensAt_.empty()) return;
  Node* cover = node().child("locked");
  if (!cover) return logError("{} has no cover", node().path());
  showOpenCondition(*cover->get<LockCover>(), opensAt_);
}

bool GrowthPanel::set(std::string_view attribute, std::string_view value) {
  if (attribute != "type") return false;
  advanced_ = value == "ADVANCED";
  return true;
}
