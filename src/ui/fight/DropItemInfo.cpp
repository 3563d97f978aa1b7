// Shows each gain of gold and experience for a few seconds, with the newest on top. While the list is full,
// new gains are left out.
#include <deque>

#include "app/Amounts.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "engine/View.h"
#include "engine/widgets/Label.h"

namespace {

// AddDropInfo puts gains into drops_, frame ages them, and redraw rebuilds the rows from the list.
// Whatever changes the list must also call dirty, or the rows would stay outdated.
class DropItemInfo : public View {
 public:
  void created() override { listen(Battle::OnItemDropped, &DropItemInfo::AddDropInfo); }

  void frame() override {
    for (Drop& drop : drops_) drop.showingTime -= delta();
    // Ageing alone changes nothing visible, so a redraw is requested only when an entry has
    // expired.
    if (std::erase_if(drops_, [](const Drop& drop) { return drop.showingTime <= 0; }) > 0) dirty();
  }

 private:
  static constexpr float SHOWING_TIME = 3.6f;
  static constexpr std::size_t mostDrops = 5;
  ROW(ItemWidget, (Node, itemIconGold, "ItemIcon"), (Node, itemIconExp, "ItemIconExp"),
      (Label, valueText, "Value"))
  ROWS((ItemWidget, itemList))
  struct Drop {
    ItemType type;
    double value;
    float showingTime = SHOWING_TIME;
  };

  void AddDropInfo(ItemType type, int32, double value) {
    // Other item types are ignored. A sixth gain is dropped rather than pushing out an older one,
    // so each entry keeps its full time.
    if ((type != ItemType::GOLD && type != ItemType::EXP) || drops_.size() >= mostDrops) return;
    // Entries start with the same time, so the oldest, at the back, expire first.
    drops_.push_front({type, value});
    dirty();
  }

  void redraw() override {
    itemList.fill(drops_, [](ItemWidget& row, const Drop& drop) {
      row.itemIconGold->setActive(drop.type == ItemType::GOLD);
      row.itemIconExp->setActive(drop.type == ItemType::EXP);
      row.valueText->setText("+" + ToDamageString(drop.value));
    });
  }

  std::deque<Drop> drops_;
};

COMPONENT(DropItemInfo)

}  // namespace
