// A row for a thing that the player enhances with copies of it, such as an emblem. Its button uses a copy,
// sells spare copies, or shows "MAX".
#pragma once

#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "player/growth/Copies.h"
#include "widgets/UIButton.h"

struct CopyRow : Row {
  PARTS((Image, icon), (Label, name), (Label, desc), (Label, ability), (Label, level), (UIButton, actionBtn))

  void show(const CopyStep& step);
  void showTry(bool succeeded);

 private:
  PARTS((Node, iconFrame, "IconFrame"), (Label, count), (Label, actionText, "actionBtn/Text_Name"),
        (Label, actionProb, "actionBtn/Text_Value"), (Node, actionMax, "actionBtn/Text_Max"))
};

// Returns the bonus now and after the next step. If `word` is "Boost": "(Boost) 1.50% -> (Boost) 2.25%". If
// `word` is empty, returns only the numbers.
std::string boostText(const CopyStep& step, std::string_view word);
