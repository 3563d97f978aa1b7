// A window with the help pages for a screen. Open it with showHelp("duel").
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/ScrollView.h"

class HelpPopup : public StackPopup {
  PARTS((Node, window, "Window"), (ScrollView, pageView))
  ROW(ItemWiget, (Image, icon, "Icon"), (Label, name, "Texts/Name"), (Label, desc, "Texts/Desc"))
  ROWS((ItemWiget, itemList))

 public:
  // Shows the pages with this key. If there are none, the current pages are kept.
  void SetData(std::string_view contents);
};

void showHelp(std::string_view contents);
