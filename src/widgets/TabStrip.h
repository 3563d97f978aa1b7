// Several tabs, steps, pages or decks, of which one is chosen.
//
//   <TabStrip name="menuList" frames="frameList"> <Tab text="TEXT_DAILY"/> <Tab text="TEXT_WEEKLY"/>
//   </TabStrip>
//
//   menuList->chosen = [this](int tab) { dirty(); };
//   menuList->choose(0);
//
// The node `frames` is a sibling. It only shows the child with the position of the chosen tab.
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

  std::function<void(int tab)> chosen;     // called when the player chooses, but not by choose()
  std::function<bool(int tab)> mayChoose;  // returns false to refuse the choice, after showing the reason
  bool again = false;                      // also call `chosen` for a tap on the chosen tab

  int current() const { return current_; }
  void choose(int tab);
  void setCount(int count);  // number of tabs that are shown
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
