// Dismantles all jewels of the selected types up to a class, except jewels in a deck. The selection is kept
// for the next time.
#include "app/Items.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/growth/JewelSlot.h"
#include "widgets/StandOut.h"

namespace {

// The rows come from the layout and are not filled here. A row's position is its enum value, both
// for its text and in ticked(), so the order of the rows must match JewelType and ItemClass.
class DismantleJewelBatchCheck : public StackPopup {
  ROW(Choice, (Toggle, toggle, ""), (Label, text, "Text"))
  ROWS((Choice, jewelTypeList), (Choice, gradeList))
  PARTS((Button, btnConfrim))

  void created() override {
    btnConfrim->clicked = [this] { DismantleJewelConfirm(); };
  }

  void redraw() override {
    for (int place = 0; Choice & row : jewelTypeList)
      row.text->setText(jewelTypeText(static_cast<JewelType>(place++)));
    for (int place = 0; Choice & row : gradeList) {
      const auto itemClass = static_cast<ItemClass>(place++);
      row.text->setText(GetText("TEXT_LOWER_OPTION", GetItemClassText(itemClass)));
      standOut(*row.text, GetGradeColorByClass(itemClass));
    }
  }

  // Returns the ticked rows as enum members in row order: ticks on rows 0 and 2 give the members
  // with the values 0 and 2. The result is empty if nothing is ticked.
  template <class Enum>
  static std::vector<Enum> ticked(Rows<Choice>& choices) {
    std::vector<Enum> members;
    for (std::size_t place = 0; place < choices.size(); ++place)
      if (choices[place].toggle->isOn()) members.push_back(static_cast<Enum>(place));
    return members;
  }

  void DismantleJewelConfirm() {
    const auto types = ticked<JewelType>(jewelTypeList);
    const auto classes = ticked<ItemClass>(gradeList);
    // A missing choice only shows a toast and leaves the popup open, so the player can complete
    // the selection.
    if (types.empty()) return toast("TEXT_PLEASE_SELECT_JEWEL");
    if (classes.empty()) return toast("TEXT_PLEASE_SELECT_GRADE");
    // Only the first ticked class is passed on, as the upper limit. It exists because an empty
    // list has already returned above.
    player().DismantleJewelBatch(types, classes.front());
    Hide();
  }
};

}  // namespace

COMPONENT(DismantleJewelBatchCheck)
