// The hero's menu, with tabs for growth, equipment, skills and awakening, and their sub-tabs. The template
// lists the sub-tabs with their locks, red dots and panels, in the order of SubMenuType.
#pragma once

#include "app/PopupManager.h"
#include "base/Enum.h"
#include "records/GameEnums.h"
#include "ui/shared/StageLock.h"
#include "widgets/ItemInfoWidget.h"
#include "widgets/TabStrip.h"

ENUM(MainMenuType, int32, NONE = -1, GROWTH, EQUIPMENT, SKILL, AWAKENING)
ENUM(MainSubMenuType, int32, NONE = -1, GROWTH_LEVEL, GROWTH_REINFORCEMENT, GROWTH_TRAINING, GROWTH_MASTERY,
     GROWTH_MEDAL, GROWTH_PET, GROWTH_FATE_MODIFICATION, GROWTH_ARTIFACT, GROWTH_TATTOO, GROWTH_ELIXIR,
     GROWTH_BAUGA, GROWTH_RING, GROWTH_DIMENSION_SWORD, GROWTH_EMBLEM, GROWTH_HERO_PASSIVE,
     EQUIPMENT_EQUIPMENT, EQUIPMENT_ACCESSORY, EQUIPMENT_COLLECTION, EQUIPMENT_COSTUME, SKILL_SKILL,
     SKILL_PASSIVE_SKILL, SKILL_COLLECTION, AWAKENING_MEDAL_2, AWAKENING_FATE_MODIFICATION_2,
     AWAKENING_TATTOO_2, AWAKENING_EMBLEM_2, AWAKENING_JEWEL, AWAKENING_LIANDAN, AWAKENING_ELIXIR_2,
     AWAKENING_BAGUA)

class UIMainMenu : public StackPopup {
 public:
  using MenuType = MainMenuType;
  using SubMenuType = MainSubMenuType;

  // Returns the tab that contains this sub-tab.
  static MenuType menuOf(SubMenuType subMenu);
  // Returns the sub-tab's index in this tab, or 0 if the tab doesn't contain it.
  static int GetSubMenuIndex(MenuType menu, SubMenuType subMenu);

  MenuType currentType() const { return currentType_; }  // NONE during a challenge
  SubMenuType GetCurrnetSubMenu(MenuType menu);
  int GetCurrentSubMenuIndex(MenuType menu) { return pageOf(menu).subMenuObjList->current(); }
  void ChangeMenu(MenuType menu);
  void selectSubMenu(int index);

  // Return the buttons and panels that the guide points to.
  Node& menuButton(MenuType menu);
  Node& subMenuButton(SubMenuType subMenu);
  Node* GetPanel(SubMenuType subMenu);

  // The current page of the collection panel. The menu's top bar shows the material that this page needs.
  CollectionType collectionPage = CollectionType::EQUIPMENT;

  void created() override;
  void frame() override;

 private:
  ROW(Page, (TabStrip, subMenuObjList), (Node, frameParent))
  ROWS((Page, pages))
  PARTS((TabStrip, menuObjList), (Label, title), (Node, DiamondInfo), (Counter, GoldInfo),
        (ItemInfoWidget, GroceryInfo), (Node, CashInfo), (Button, btnTitle),
        (StageLock, titleLock, "Sheet/btnTitle"))

  Page& pageOf(MenuType menu) { return pages[static_cast<std::size_t>(menu)]; }
  void goTo(std::string_view tab);
  void updateMenu();
  void updateMoney();
  void BattleChanged(BattleContentsType type);

  MenuType currentType_ = MenuType::GROWTH;
};
