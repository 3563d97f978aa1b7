// A menu with tabs and a panel for each tab. Most need no code:
//
//   <template name="ShopPopup" is="HubFrame" class="Hub">
//     <HubMoney name="money"> <CurrencyPill name="CashInfo" ... /> </HubMoney>
//     <HubTabs name="subMenuObjList">
//       <HubTab name="SHOP_GOODS" panel="UIShopGoods" icon="UI_Common/gem" dot="SHOP_ADS_READY"/>
//     </HubTabs>
//   </template>
//
// A panel is created when its tab is first chosen. If the player taps a quest of the guide or an announcement
// of new content, the menu opens the tab that belongs to it: see destinationOf(). The menu closes when a
// challenge begins. When it opens again, it shows its last tab.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "app/PopupManager.h"
#include "ui/shared/StageLock.h"
#include "widgets/LockCover.h"
#include "widgets/TabStrip.h"

// A tab's attributes in the template: see shared/Hub.xml.
class HubTab : public StageLock {
 public:
  std::string panelName, titleAlias;
  std::string money;      // the only box of the top bar that is shown; empty: all
  Node* panel = nullptr;  // null until the tab is first chosen

  bool set(std::string_view attribute, std::string_view value) override;
};

class Hub : public StackPopup {
 public:
  const std::string& GetCurrnetSubMenu() const { return current().node().name; }
  // Does nothing if the menu doesn't have the tab or doesn't offer it now.
  void selectSubMenu(std::string_view tab);
  Node* GetPanel(std::string_view tab) const;  // null until it has been shown

  void created() override;
  void OnActivated() override { updateMenu(); }

 protected:
  // Returns whether the menu offers this tab now. If not, the tab is hidden.
  virtual bool offers(std::string_view /*tab*/) const { return true; }
  void updateMenu();
  // Opens the tab of the guide's current quest, once for each quest. Menus in which the guide's hand is
  // hidden call this when they open.
  void openTabOfGuide();

 private:
  PARTS((TabStrip, subMenuObjList), (Node, frameParent), (LockCover, locked), (Label, title), (Node, money))

  HubTab& current() const { return *tabs_[static_cast<std::size_t>(subMenuObjList->current())]; }
  HubTab* find(std::string_view tab) const;
  void showPanel(HubTab& tab);

  std::vector<HubTab*> tabs_;
  int32 guidedQuest_ = 0;
};
