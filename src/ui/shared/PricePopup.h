// Asks before something is done for a price. Each question has a template of its own, which says what is
// asked:
//
//   <template name="ResetMastery" is="PricePopup" title="TEXT_RESET" text="TEXT_MASTERY_POINT_RESET"
//             action="TEXT_RESET" icon="UI_Common/book"/>
//
//   PricePopup::ask("ResetMastery", {.price = player().GetMasteryResetPrice(),
//                                    .confirmed = [] { player().ResetMasteryPoint(); }});
//
// The popup takes nothing: the rule does, which `confirmed` calls. A player who can't pay is told what is
// missing, and the popup stays.
#pragma once

#include <functional>
#include <string>

#include "app/PopupManager.h"
#include "player/Price.h"
#include "widgets/MaterialCounter.h"
#include "widgets/PriceButton.h"

class PricePopup : public StackPopup {
 public:
  struct Question {
    Price price = {};       // none where nothing is paid
    std::string text = {};  // in place of the template's
    std::function<void()> confirmed = {};
  };
  static void ask(const std::string& name, Question question);

  void created() override;

 protected:
  void redraw() override;

 private:
  PARTS((Label, info), (PriceButton, btnConfrim), (MaterialCounter, purse))

  void confirm();

  Question question_;
};
