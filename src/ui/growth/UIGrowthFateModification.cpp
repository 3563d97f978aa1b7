// The fates on the active page, and their advanced kind, which shares this screen. A draw changes the open
// slots that aren't locked, one after the other. It stops when a slot gets an ability and a class that the
// player has chosen in the window LockOption.
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/growth/OptionSlots.h"
#include "ui/growth/DrawnOptions.h"
#include "ui/growth/LockOption.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/GrowthPanel.h"
#include "ui/shared/OpenCondition.h"
#include "widgets/PriceButton.h"
#include "widgets/StandOut.h"
#include "widgets/TabStrip.h"
#include "widgets/UIButton.h"

namespace {

std::string conditionText(int32 stage) {
  return openConditionText(stage, "TEXT_ASSIST_OPTION_UNLOCK_CONDITION");
}

std::string bonusText(const AssistOptionData& option, double value) {
  constexpr const char* lines = "{0}\n{1}";
  if (option.Type == AssistOptType::NORMAL)
    return abilityText({option.AbilityType, AbilityFormulaType::SUM, value}, {.line = lines, .sign = "+"});
  return abilityText({option.AbilityType, AbilityFormulaType::AMPLIFIER, value},
                     {.line = lines, .sign = "+", .number = "N1"});
}

class UIGrowthFateModification : public GrowthPanel {
  ROW(ItemWiget, (SlotLock, lockStateBtn, "face"), (Image, frame), (Image, icon),
      (Label, abilityName, "face/OptionName"), (Node, empty), (DrawnFlash, flash))
  ROWS((ItemWiget, itemList))
  PARTS((TabStrip, pageBtns), (PriceButton, summonBtn), (UIButton, summonHold, "summonBtn"),
        (Button, optionLockBtn))

  AssistOptType type() const { return twin(AssistOptType::NORMAL, AssistOptType::ADVANCED); }
  int32 page() const { return activeFatePage(type()); }

  void created() override {
    describe({.opensAt = twin("CONTENTS_LIMIT_FOR_FATE_MODIFICATION", "CONTENTS_LIMIT_FOR_DEVILS_WORLD"),
              .paysWith = fateDrawPrice(type()),
              .help = twin("assist_opt", "assist_opt_2")});
    listen(Player::OnHigherAssistOptionAcquired,
           &UIGrowthFateModification::checkHigherAssistOptionAcquisition);
    pageBtns->chosen = [this](int chosen) { player().UpdateAssistOptionPage(type(), chosen); };
    summonHold->SetAction(
        [this](int count) { player().DrawAssistOption(type(), fateShopId(type()), count); });
    optionLockBtn->clicked = [this] { showLockOption(type()); };
  }

  void checkHigherAssistOptionAcquisition(AssistOptType drawn, int32 id, int32 slot, ItemClass itemClass) {
    const AssistOptionData* option = tables().GetAssistOptionData(drawn, id);
    if (drawn != type() || !option) return;
    askToLock({.system = "ASSIST_OPTION",
               .itemClass = itemClass,
               .ability = option->AbilityType,
               .color = GetGradeColorCode(itemClass),
               .lock = [drawn, page = page(), slot] { lockFate(drawn, page, slot, true); }});
  }

  void updateItemList() override {
    pageBtns->choose(page());
    showDrawPrice(*summonBtn, ShopType::SHOP_ASSIST_OPTION_DRAW, fateShopId(type()), fateDrawPrice(type()));
    const int32 open = player().GetAvailableAssistOptionSlotCount(type());
    itemList.fill(fateSlots, [&](ItemWiget& row, int slot) {
      const auto own = slot < open ? store().GetAssistOptionByIndex(type(), page(), slot) : nullptr;
      const AssistOptionData* option = own ? tables().GetAssistOptionData(type(), own->DataId) : nullptr;
      row.empty->setActive(slot < open && !option);
      if (option)
        show(row, slot, *own, *option);
      else if (slot < open)
        showEmpty(row, "UI_Growth/Unknown", "");
      else
        showEmpty(row, "UI_Common/lock", conditionText(fateSlotStage(type(), slot)));
      row.flash->show(option ? DrawnFlash::Bonus{page(), own->DataId, classOf(own->Grade), own->AbilityValue}
                             : DrawnFlash::Bonus{page()});
    });
  }

  void showFrame(ItemWiget& row, ItemGrade grade) {
    row.frame->setSprite("UI_Frame",
                         formatText(twin("frame_itemframe_00_n_{0}", "frame_itemframe_00_n_{0}_1"),
                                    GetItemGradeColorName(grade)));
  }

  void show(ItemWiget& row, int slot, const AssistOptionProperty& own, const AssistOptionData& option) {
    const auto grade = static_cast<ItemGrade>(own.Grade);
    showFrame(row, grade);
    row.icon->setSprite("UI_Growth", "for_" + nameOf(option.AbilityType));
    row.abilityName->setText(optionText(GetItemClass(grade), bonusText(option, own.AbilityValue)));
    row.abilityName->style().wrap = false;
    standOut(*row.abilityName, GetGradeColor(grade));
    row.lockStateBtn->show(own.Locked, [this, slot](bool lock) { lockFate(type(), page(), slot, lock); });
  }

  void showEmpty(ItemWiget& row, std::string_view icon, std::string_view text) {
    showFrame(row, ItemGrade::GRADE_1);
    row.icon->setSprite(icon);
    row.abilityName->setText(text);
    row.abilityName->style().wrap = true;
    standOut(*row.abilityName, Color());
    row.lockStateBtn->showNothing();
  }
};

}  // namespace

COMPONENT(UIGrowthFateModification)
