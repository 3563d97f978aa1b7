// The pages of help that belong to a screen: showHelp("duel").
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollView.h"

class HelpPopup : public StackPopup {
  PARTS((ScrollView, pageView))
  ROW(ItemWiget, (Image, icon, "Icon"), (Label, name, "Texts/Name"), (Label, desc, "Texts/Desc"))
  ROWS((ItemWiget, itemList))

 public:
  // A key without pages leaves those that are there.
  void SetData(std::string_view contents);
};

void showHelp(std::string_view contents);
