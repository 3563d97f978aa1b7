#include "ui/growth/LockOption.h"

#include "app/Items.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/growth/OptionSlots.h"
#include "widgets/StandOut.h"

namespace {

class LockOption : public StackPopup {
 public:
  void SetData(AssistOptType type) {
    type_ = type;
    const WantedOptions wanted = WantedOptions::of(type);
    const auto options = tables().GetAssistOptionDatas(type);
    abilityList.fill(
        std::min(static_cast<int32>(options.size()), WantedOptions::digits), [&](Choice& row, int place) {
          row.text->setText(
              GetAbilityText(options[static_cast<std::size_t>(place)].AbilityType, AbilityFormulaType::NONE));
          row.toggle->setOn(wanted.hasAbility(place));
        });
    gradeList.fill(WantedOptions::digits, [&](Choice& row, int place) {
      const auto itemClass = static_cast<ItemClass>(place);
      row.text->setText(GetText("TEXT_UPPER_OPTION", GetItemClassText(itemClass)));
      standOut(*row.text, GetGradeColorByClass(itemClass));
      row.toggle->setOn(wanted.lowestClass() == place);
    });
  }

 private:
  ROW(Choice, (Toggle, toggle, ""), (Label, text, "Text"))
  ROWS((Choice, abilityList), (Choice, gradeList))
  PARTS((Button, confirmBtn))

  AssistOptType type_ = AssistOptType::NORMAL;

  void created() override {
    confirmBtn->clicked = [this] { confirmAction(); };
  }

  void confirmAction() {
    WantedOptions wanted;
    for (int place = 0; Choice & row : abilityList) {
      if (row.node().active() && row.toggle->isOn()) wanted.addAbility(place);
      ++place;
    }
    const auto lowest = std::ranges::find_if(gradeList, [](Choice& row) { return row.toggle->isOn(); });
    if (lowest != gradeList.end()) wanted.setLowestClass(static_cast<int32>(lowest - gradeList.begin()));
    if (wanted.abilities == WantedOptions::nothing) return toast("TEXT_PLEASE_SELECT_ABILITY");
    if (!wanted.lowestClass()) return toast("TEXT_PLEASE_SELECT_GRADE");

    wanted.keep(type_);
    Hide();
  }
};

}  // namespace

void showLockOption(AssistOptType type) {
  if (auto* popup = PopupManager::Instance->ShowPopup<LockOption>("LockOption")) popup->SetData(type);
}

COMPONENT(LockOption)
