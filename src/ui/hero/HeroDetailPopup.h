// A window about one hero: who he is, his level, and tabs for his stats, his skill and his talents.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Slider.h"
#include "records/GrowthProperties.h"
#include "ui/skills/StarRow.h"
#include "widgets/ItemFrame.h"
#include "widgets/TabStrip.h"

struct CreatureData;

class HeroDetailPopup : public StackPopup {
 public:
  static void Show(int32 creatureId);

  const CreatureData& creature() const;
  HeroProperty hero() const;  // all 0 if the player doesn't have this hero

  void created() override;

 protected:
  void redraw() override;

 private:
  enum MenuType { BATTLE_PARAMETER, ACTIVE_SKILL, PASSIVE_SKILL };

  PARTS((TabStrip, menuList), (ItemFrame, heroIcon), (StarRow, stars), (Label, gradeText),
        (Label, organizationText), (Label, nameText), (Label, heroDescText), (Label, levelText),
        (Slider, expSlider), (Label, expValueText), (Label, expPerText), (Button, btnExp))

  void showLevel(const HeroProperty& hero);

  int32 creatureId_ = 1;
};

// The base class of the panels in this window.
class HeroDetailPanel : public View {
 protected:
  const HeroDetailPopup& window() const {
    if (auto* window = node().above<HeroDetailPopup>()) return *window;
    throw std::logic_error("this page can only be shown in HeroDetailPopup");
  }
};
