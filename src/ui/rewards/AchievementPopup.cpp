#include "ui/rewards/AchievementPopup.h"

#include <algorithm>

#include "engine/Templates.h"
#include "engine/widgets/ScrollView.h"
#include "player/ContentsNotification.h"

void AchievementPopup::created() {
  menuList->chosen = [this](int tab) { ChangeMenu(static_cast<MenuType>(tab)); };
  btnGetAll->clicked = [this] { itemList->claimAll(btnGetAll->node()); };
}

// If the chosen tab has no reward to claim, opens the first tab that has one.
void AchievementPopup::OnActivated() {
  using enum NotificationType;
  constexpr NotificationType dots[] = {ACHIEVEMENT_DAILY_COMPLETED, ACHIEVEMENT_REPEAT_COMPLETED,
                                       ACHIEVEMENT_PERMANENT_COMPLETED};
  auto hasReward = [](NotificationType dot) {
    return ContentsNotification::Instance->IsContentsAvailable(dot);
  };
  if (hasReward(dots[menuList->current()])) return;
  const auto* first = std::ranges::find_if(dots, hasReward);
  if (first != std::end(dots)) ChangeMenu(static_cast<MenuType>(first - dots));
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
