// Shows all shared widgets, template parts, text styles, number formats, animations, figures and effects:
// --gallery. Its pages are in templates/workshop/Gallery.xml.
#pragma once

#include "engine/View.h"
#include "engine/motion/EffectView.h"
#include "engine/motion/Figure.h"
#include "widgets/Countdown.h"
#include "widgets/Counter.h"
#include "widgets/MaterialCounter.h"
#include "widgets/OfferCard.h"
#include "widgets/RankingList.h"
#include "widgets/RewardTier.h"
#include "widgets/TabStrip.h"
#include "widgets/UIButton.h"

class Gallery : public View {
 public:
  void created() override;
  void started() override;

  PARTS((TabStrip, tabs), (TabStrip, languages))

 private:
  // Two arrows that choose the figure's rig, skin or clip.
  ROW(Chooser, (Button, left, "Left"), (Button, right, "Right"), (Label, text, "Text"))
  ROW(Format, (Label, number, "Number"), (Label, money, "Money"), (Label, units, "Units"),
      (Label, korean, "Korean"))
  ROW(Effect, (Button, button, ""), (EffectView, effect, "Effect"), (Label, name, "Text"))
  ROW(Growing, (UIButton, levelUp, "Button_LevelUp"), (Label, title, "Name"), (Label, value, "Ability"))
  PARTS((RankingList, ranking))
  ROW(Tier, (RewardTier, line, ""))
  ROW(Card, (OfferCard, card, ""))
  PARTS((Button, openPopup), (Node, slots), (Button, newSlots), (Counter, gold), (Countdown, refill),
        (MaterialCounter, enough), (MaterialCounter, missing), (Figure, figure), (Node, field),
        (Node, popping))
  ROWS((Growing, growing), (Tier, tiers), (Card, cards), (Format, formats), (Chooser, choosers),
       (Effect, effects))

  Routine playAgain();
  void fillLists();
  void fillSlots();
  void fillFigures();
  void fillEffects();
  void showFigure();

  std::vector<std::string> rigs_;
  int chosen_[3] = {};  // indices of rig, skin and clip
  double goldOwned_ = 84'213'900;
};
