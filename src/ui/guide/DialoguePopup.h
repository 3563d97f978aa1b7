// Ella, the keeper of the castle, speaks to the player in a box. Each tap shows her next line. A dialogue
// that is requested while she speaks is shown afterwards. Windows that open later cover the box. The box
// covers the skills, so her praise for a league disappears when the next fight starts, unless the hero goes
// hunting.
//
//   DialoguePopup::Show(DialogueType::PROMOTED, static_cast<int>(league.League));
#pragma once

#include <deque>

#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"

enum class DialogueType {
  PROLOGUE = 1,
  TERRITORY_RECOVERY,
  FIRST_PLACE,
  PROMOTED,
  SUMMONER_GREETINGS,
  SUMMONER_COSTUME,
  HUNTING_GROUND
};

class DialoguePopup : public View {
 public:
  // Shows a dialogue, after those that were requested earlier. If it is about a league, `subIndex` is that
  // league. Nothing happens if there are no lines for it.
  static void Show(DialogueType type, int subIndex = 0, float delay = 0.15f);

  void created() override;
  void frame() override;
  void hidden() override { queue_.clear(); }

 private:
  PARTS((Button, btnAction), (Label, text), (Node, next))

  struct ShowRequest {
    DialogueType type;
    int subIndex;
    float delay;
  };
  void begin();
  void goOn();
  void dropPraise();
  void showLine();
  void touchAction();

  std::deque<ShowRequest> queue_;  // the first one is being shown
  int line_ = 0;
  float fadedIn_ = 0;  // seconds; below 0 during the delay
};
