// The scene between the login and the game. It loads everything, and presents the best players.
#pragma once

#include "engine/View.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "widgets/RankerWidget.h"

class CanvasLoading : public View {
  ROW(Ranker, (RankerWidget, widget, ""))
  PARTS((Label, loadingText), (Slider, progBar), (Label, progText, "progBar/Text"), (Node, rankerTitle),
        (Node, road))
  ROWS((Ranker, rankerList))

 public:
  void created() override;
  void started() override;

 private:
  Routine ProcLoad();
  Routine FadeInRankerTitle(float duration);
  void updateRankerInfo();
  void showProgress(float part);
};
