// The character's menu: growth by stat points and by gold.
#pragma once

#include "app/PopupManager.h"
#include "widgets/TabStrip.h"

class UIMainMenu : public StackPopup {
 public:
  void created() override;

 private:
  void openContents(TutorialQuestType type);
  PARTS((TabStrip, menuList))
};
