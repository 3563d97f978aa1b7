#include "ui/rewards/AchievementPopup.h"

#include "engine/Templates.h"
#include "engine/widgets/ScrollView.h"

void AchievementPopup::created() {
  menuList->chosen = [this](int tab) { ChangeMenu(static_cast<MenuType>(tab)); };
  btnGetAll->clicked = [this] { itemList->claimAll(btnGetAll->node()); };
}

void AchievementPopup::ChangeMenu(MenuType type) {
  using enum AchievementType;
  constexpr AchievementType types[] = {ACHIEVEMENT_DAILY, ACHIEVEMENT_REPEAT, ACHIEVEMENT_PERMANENT};
  menuList->choose(static_cast<int>(type));
  itemList->show(types[static_cast<int>(type)]);
  itemList->node().above<ScrollView>()->setPosition(1);
}

void AchievementPopup::lateFrame() { btnGetAll->setInteractable(itemList->hasReward()); }

COMPONENT(AchievementPopup)
