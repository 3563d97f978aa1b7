// Several tabs, steps, pages or decks, of which one is chosen.
//
//   <TabStrip name="menuList" frames="frameList"> <Tab text="TEXT_DAILY"/> <Tab text="TEXT_WEEKLY"/>
//   </TabStrip>
//
//   menuList->chosen = [this](int tab) { dirty(); };
//   menuList->choose(0);
//
// The node `frames`, a sibling, shows that one of its children which belongs to the chosen tab.
#pragma once

#include <functional>
#include <string>

#include "engine/View.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"

class TabStrip : public View {
 public:
  ROW(Tab, (Button, button, ""), (Label, text, "Text"), (Node, on, "On"), (Node, mask, "Mask"))
  ROWS((Tab, tabs, ""))

  std::function<void(int tab)> chosen;     // by the player, not by `choose`
  std::function<bool(int tab)> mayChoose;  // false: it stays where it is, after a word to the player
  bool again = false;                      // a tap on the chosen one counts, too

  int current() const { return current_; }
  void choose(int tab);
  void setCount(int count);  // of tabs that are shown
  void setLocked(int tab, bool locked) { tabs[static_cast<std::size_t>(tab)].mask->setActive(locked); }

  void bind() override;
  bool set(std::string_view attribute, std::string_view value) override;

 protected:
  void redraw() override { show(); }

 private:
  void tapped(int tab);
  void show();

  int current_ = 0;
  std::string frames_;
  Color off_ = Color::rgb(0xc9d1f5), on_ = Color::rgb(0xffe27a);
};
