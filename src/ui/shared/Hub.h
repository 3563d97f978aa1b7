// A menu of tabs, each with a panel of its own. Most need no code at all:
//
//   <template name="ShopPopup" is="HubFrame" class="Hub">
//     <HubMoney name="money"> <CurrencyPill name="CashInfo" ... /> </HubMoney>
//     <HubTabs name="subMenuObjList">
//       <HubTab name="SHOP_GOODS" panel="UIShopGoods" icon="UI_Common/gem" dot="SHOP_ADS_READY"/>
//     </HubTabs>
//   </template>
//
// A panel is made when its tab is first chosen. Quests and red dots lead to the tab that Navigation names for
// them. A challenge closes the menu; it opens again on the tab where it was left.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "app/PopupManager.h"
#include "ui/shared/StageLock.h"
#include "widgets/LockCover.h"
#include "widgets/TabStrip.h"

// What the template says of a tab: see shared/Hub.xml.
class HubTab : public StageLock {
 public:
  std::string panelName, titleAlias;
  std::string money;      // the one box of the top bar that it shows; empty: all
  Node* panel = nullptr;  // until it is first chosen

  bool set(std::string_view attribute, std::string_view value) override;
};

class Hub : public StackPopup {
 public:
  const std::string& GetCurrnetSubMenu() const { return current().node().name; }
  // A tab that the menu hasn't got, or doesn't offer now, changes nothing.
  void selectSubMenu(std::string_view tab);
  Node* GetPanel(std::string_view tab) const;  // null until it has been shown

  void created() override;
  void OnActivated() override { updateMenu(); }

 protected:
  // Whether the tab is there at all. Asked when the menu opens and when the player changes tabs.
  virtual bool offers(std::string_view /*tab*/) const { return true; }
  void updateMenu();

 private:
  PARTS((TabStrip, subMenuObjList), (Node, frameParent), (LockCover, locked), (Label, title), (Node, money))

  HubTab& current() const { return *tabs_[static_cast<std::size_t>(subMenuObjList->current())]; }
  HubTab* find(std::string_view tab) const;
  void showPanel(HubTab& tab);

  std::vector<HubTab*> tabs_;
};
