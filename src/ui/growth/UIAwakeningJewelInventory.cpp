// The page with the player's jewels: the deck of one type, the list of all jewels or of one type, and the
// selected jewel.
#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/growth/JewelCase.h"
#include "ui/growth/EquipJewelPopup.h"
#include "ui/growth/JewelSlot.h"
#include "ui/main/Navigation.h"
#include "ui/shared/GrowthPanel.h"
#include "ui/shared/PricePopup.h"
#include "widgets/TabStrip.h"

namespace {

constexpr int32 none = -1;

class UIAwakeningJewelInventory : public GrowthPanel {
  ROW(DeckSlot, (JewelSlot, slot, ""), (Button, button, ""))
  ROW(ItemWidget, (JewelSlot, slot, ""), (Button, choiceBtn, ""), (Node, newCraftMark, "New"),
      (Node, locked, "Lock"), (Node, choiced, "Focus"), (Node, equipped, "Equipped"))
  ROWS((DeckSlot, equipBtns), (ItemWidget, itemList))
  PARTS((TabStrip, jewelBtns), (TabStrip, presetBtns), (TabStrip, inventoryTypeList), (JewelSlot, selected),
        (Label, jewelName), (Label, jewelAbility), (Label, jewelCountText), (Button, equipJewelBtn),
        (Button, unEquipJewelBtn), (Button, dismantleJewelBtn), (Button, dismantleJewelBatchBtn))

  int32 selectedInstanceId_ = none;

  JewelType page() const { return static_cast<JewelType>(jewelBtns->current()); }
  // Returns the type of jewels that the list shows, or nothing if it shows all types.
  std::optional<JewelType> filter() const {
    if (inventoryTypeList->current() == 0) return {};
    return static_cast<JewelType>(inventoryTypeList->current() - 1);
  }

  void created() override {
    describe({.help = "jewel_inventory"});
    listen(Player::OnJewelDeckChanged, [this] { select(none); });
    jewelBtns->chosen = [this](int) { updatePage(); };
    presetBtns->chosen = [this](int preset) { player().ChangeJewelPreset(page(), preset); };
    inventoryTypeList->chosen = [this](int) { dirty(); };
    equipJewelBtn->clicked = [this] { withSelected(&UIAwakeningJewelInventory::EquipJewel); };
    unEquipJewelBtn->clicked = [this] { withSelected(&UIAwakeningJewelInventory::UnEquipJewel); };
    dismantleJewelBtn->clicked = [this] { withSelected(&UIAwakeningJewelInventory::DismantleJewel); };
    dismantleJewelBatchBtn->clicked = [] { openPopup("DismantleJewelBatchCheck"); };
  }
  void shown() override { updatePage(); }

  void updatePage() {
    inventoryTypeList->choose(jewelBtns->current() + 1);
    select(none);
  }

  void select(int32 instanceId) {
    selectedInstanceId_ = instanceId;
    dirty();
  }

  void withSelected(void (UIAwakeningJewelInventory::*action)(const JewelProperty&)) {
    if (const auto jewel = store().GetJewel(selectedInstanceId_))
      (this->*action)(*jewel);
    else
      toast("TEXT_NOT_EQUIPED_JEWEL");
  }

  void EquipJewel(const JewelProperty& jewel) {
    if (jewel.Type != page()) return toast("TEXT_NOT_MATCH_JEWEL_TPYE");
    showEquipJewelPopup(jewel.Type, jewel.InstanceId);
  }

  void UnEquipJewel(const JewelProperty& jewel) { player().UnequipJewel(page(), jewel.InstanceId); }

  void DismantleJewel(const JewelProperty& jewel) {
    if (store().IsJewelEquippedInAnyDeck(jewel.InstanceId)) return toast("TEXT_JEWEL_CANNOT_DISMANTLE");
    std::string text = formatText("{0}\n<color=#7dffa0>{1}</color>\n{2}", jewelNameText(jewel),
                                  jewelAbilityText(jewel), GetText("TEXT_JEWEL_DISMANTLE_CONFIRM"));
    for (const Price& back : jewelPayBack(jewel.Type))
      text += formatText("\n<color=#ffd84c>{0} x {1}</color>", GetItemName(back.currency, back.itemId),
                         back.amount);
    PricePopup::ask("DismantleJewelCheck",
                    {.text = text, .confirmed = [id = jewel.InstanceId] { player().DismantleJewel(id); }});
  }

  void updateItemList() override {
    if (!store().GetJewel(selectedInstanceId_))
      selectedInstanceId_ = none;  // another jewel may get this number
    presetBtns->choose(store().GetActivePreset(page()));
    equipBtns.fill(wornJewels(page()), [this](DeckSlot& row, const Ref<JewelProperty>& jewel) {
      row.slot->show(jewel.get());
      row.button->clicked = [this, id = jewel ? jewel->InstanceId : none] {
        if (id != none) select(id);
      };
    });

    auto jewels = sortedJewels(page(), filter());
    const auto chosen =
        std::ranges::find(jewels, selectedInstanceId_, [](const auto& jewel) { return jewel->InstanceId; });
    showSelected(chosen == jewels.end() ? nullptr : chosen->get());
    jewels.resize(Player::mostJewels);
    itemList.fill(jewels,
                  [this](ItemWidget& row, const Ref<JewelProperty>& jewel) { show(row, jewel.get()); });
    jewelCountText->setText(GetText("TEXT_JEWEL_LIST_COUNT", store().JewelList.size(), Player::mostJewels));
  }

  void showSelected(const JewelProperty* jewel) {
    selected->show(jewel);
    jewelName->setText(jewel ? jewelNameText(*jewel) : GetText("TEXT_NOT_EQUIPED_JEWEL"));
    jewelAbility->setText(jewel ? jewelAbilityText(*jewel) : "-");
    const bool worn = player().IsEquippedJewel(page(), selectedInstanceId_);
    equipJewelBtn->node().setActive(!worn);
    unEquipJewelBtn->node().setActive(worn);
  }

  void show(ItemWidget& row, const JewelProperty* jewel) {
    const int32 id = jewel ? jewel->InstanceId : none;
    row.slot->show(jewel);
    row.newCraftMark->setActive(player().NewCraftJewels().contains(id));
    row.locked->setActive(jewel && store().IsJewelEquippedInAnyDeck(id));
    row.choiced->setActive(jewel && id == selectedInstanceId_);
    row.equipped->setActive(player().IsEquippedJewel(page(), id));
    row.choiceBtn->setInteractable(jewel);
    row.choiceBtn->clicked = [this, id] {
      player().ClearNewCraftJewelMark(id);
      select(id);
    };
  }
};

}  // namespace

COMPONENT(UIAwakeningJewelInventory)
