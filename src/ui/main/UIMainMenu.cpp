#include "ui/main/UIMainMenu.h"

#include "engine/Templates.h"
#include "ui/main/CanvasMain.h"

namespace {
enum Tab { Stats, Reinforcement };
}

void UIMainMenu::created() {
  listen(CanvasMain::TutorialShortcutEvent, &UIMainMenu::openContents);
  listen(CanvasMain::ContentsMoveEvent, [this](NotificationType type) {
    menuList->choose(type == NotificationType::HERO_SP_REMAINED ? Stats : Reinforcement);
  });
  // A challenge can't be left for the menu.
  listen(Battle::OnBattleChanged, [this](BattleContentsType type) {
    if (type != BattleContentsType::LEAGUE && type != BattleContentsType::HUNTING) Hide();
  });
}

void UIMainMenu::openContents(TutorialQuestType type) {
  bool stats = type == TutorialQuestType::LEVEL ||
               (type >= TutorialQuestType::LEVEL_STR && type <= TutorialQuestType::LEVEL_INT);
  menuList->choose(stats ? Stats : Reinforcement);
}

COMPONENT(UIMainMenu)
