#include "widgets/TabStrip.h"

#include "engine/Attributes.h"
#include "engine/Templates.h"

void TabStrip::bind() {
  View::bind();
  setCount(static_cast<int>(tabs.size()));
}

void TabStrip::setCount(int count) {
  tabs.fill(count, [this](Tab& tab, int i) { tab.button->clicked = [this, i] { tapped(i); }; });
  show();
}

void TabStrip::tapped(int tab) {
  if (tab == current_ && !again) return;
  if (mayChoose && !mayChoose(tab)) return;
  choose(tab);
  if (auto call = chosen) call(tab);
}

void TabStrip::choose(int tab) {
  current_ = tab;
  show();
}

void TabStrip::show() {
  int place = 0;
  for (Tab& tab : tabs) {
    bool on = place++ == current_;
    tab.on->setActive(on);
    tab.text->color = on ? on_ : off_;
  }
  Node* frames = frames_.empty() ? nullptr : node().parent()->find(frames_);
  if (!frames) return;
  for (int i = 0; i < static_cast<int>(frames->children().size()); ++i)
    frames->children()[static_cast<std::size_t>(i)]->setActive(i == current_);
}

bool TabStrip::set(std::string_view attribute, std::string_view value) {
  if (attribute == "frames")
    frames_ = value;
  else if (attribute == "again")
    again = isOn(value);
  else if (attribute == "colors")  // "#BFBFBF #FFED00": for the other tabs, and for the chosen one
    off_ = colorOf(value.substr(0, value.find(' '))), on_ = colorOf(value.substr(value.find(' ') + 1));
  else
    return false;
  return true;
}

COMPONENT(TabStrip)
