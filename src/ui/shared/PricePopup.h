// Asks the player to confirm a price. Each question has its own template:
//
//   <template name="ResetMastery" is="PricePopup" title="TEXT_RESET" text="TEXT_MASTERY_POINT_RESET"
//             action="TEXT_RESET" icon="UI_Common/book"/>
//
//   PricePopup::ask("ResetMastery", {.price = player().GetMasteryResetPrice(),
//                                    .confirmed = [] { player().ResetMastery(); }});
//
// The popup doesn't take the price. The function that `confirmed` calls does that. If the player can't pay, a
// toast shows what is missing, and the popup stays open.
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
    Price price = {};       // empty if there is nothing to pay
    std::string text = {};  // replaces the template's text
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
