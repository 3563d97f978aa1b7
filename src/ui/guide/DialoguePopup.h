// Ella, who keeps the castle, speaks: a line for each tap. A talk that is requested while she speaks waits
// its turn. Windows that open later cover her box. Her praise for a league covers the skills, so it ends when
// the next fight starts.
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
  // Opens the speech box. `subIndex` is the league, for lines about one.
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
