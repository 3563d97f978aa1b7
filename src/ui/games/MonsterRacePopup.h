// Shows the monster race. The prize is paid when the window closes, even if the race isn't over.
//
//   Change change;
//   if (!MonsterRace::enter()) return;
//   PopupManager::Instance->ShowPopup<MonsterRacePopup>("MonsterRacePopup")->ReadyToRace(change.receipt());
#pragma once

#include <optional>

#include "app/PopupManager.h"
#include "engine/motion/Figure.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "player/account/Stake.h"
#include "player/territory/MonsterRace.h"

// Shows a runner's mount and rider, standing.
void dressRunner(Figure& figure, const MonsterRaceData& runner);

class MonsterRacePopup : public StackPopup {
 public:
  void ReadyToRace(const Receipt& entry);

  void created() override;

 protected:
  void OnDeactivated() override { prize_.settle(); }

 private:
  ROW(Lane, (Figure, horse), (Node, breakdown), (Node, backed))
  ROW(Place, (Figure, figure), (Label, rankText), (Node, backed))
  ROWS((Lane, horses), (Place, places))
  PARTS((Figure, backgroundGraphic), (Node, startLine), (Node, finishLine), (Node, startText),
        (Label, remainingDistanceText), (Node, resultFrame), (Label, rewardValue), (Button, confirmBtn))

  Routine run();
  float leadingDistance() const;
  void followLeader();
  void placeRunners();
  void UpdateRemainingDistanceText();
  void finishRace();
  void showResult();

  std::optional<MonsterRace> race_;
  Stake prize_;
  float _cameraX = 0;  // how far the camera has moved along the track
  bool _centerUnlocked = false;
};
