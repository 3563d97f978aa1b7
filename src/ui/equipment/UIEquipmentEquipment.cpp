#include <algorithm>

#include "app/Popup.h"
#include "engine/Templates.h"
#include "player/ContentsNotification.h"
#include "player/equipment/Pieces.h"
#include "ui/equipment/EquipmentDetailPopup.h"
#include "ui/shared/GrowthPanel.h"
#include "widgets/ItemFrame.h"
#include "widgets/TabStrip.h"

namespace {

bool isUp(NotificationType dot) { return ContentsNotification::Instance->IsContentsAvailable(dot); }

// Shows the equipment of one type, with a tab for each type.
class EquipmentPanel : public GrowthPanel {
 protected:
  void setUp(EquipmentType first, std::string_view opensAt) {
    first_ = first;
    describe({.opensAt = opensAt});
    menuList->chosen = [this](int) { dirty(); };

    btnSynthesizeAll->clicked = [this] { OnClickSynthesizeAll(); };
    btnEnhancementAll->clicked = [this] {
      if (player().ProcessAutoEquipmentEnhancement(equipmentType())) toast("TEXT_ENHANCEMENT_COMPLETED");
    };
    btnEquipBest->clicked = [this] { player().ProcessAutoEquipmentEquipped(equipmentType()); };
    autoEquipped->changed = ChangeAutoEquipped;
    autoSynthesis->changed = [this](bool on) { ChangeAutoSynthesis(on); };
    autoEnhancement->changed = [](bool on) {
      player().SetAutoEnhancement(on);
      if (on) player().ProcessAutoEnhancement();
    };
  }

 private:
  PARTS((TabStrip, menuList), (Button, btnSynthesizeAll), (Button, btnEnhancementAll), (Button, btnEquipBest),
        (Toggle, autoEquipped), (Toggle, autoSynthesis), (Toggle, autoEnhancement))
  ROW(ItemWiget, (Button, detailBtn), (ItemFrame, piece), (Label, level, "detailBtn/Level"),
      (Node, notification, "detailBtn/Notify"), (Node, equipped, "detailBtn/Equipped"))
  ROWS((ItemWiget, itemList))

  EquipmentType equipmentType() const {
    return static_cast<EquipmentType>(static_cast<int>(first_) + menuList->current());
  }

  void updateItemList() override {
    const TableRows<EquipmentData> pieces = tables().GetEquipmentData(equipmentType(), CreatureType::KNIGHT);
    itemList.fill(pieces, draw);
    btnEquipBest->setInteractable(pieces.first(ownedPiece));
    btnEnhancementAll->setInteractable(isUp(enhancementDot(equipmentType())));
    btnSynthesizeAll->setInteractable(isUp(synthesisDot(equipmentType())));
  }

  static void draw(ItemWiget& row, const EquipmentData& data) {
    const Ref<EquipmentProperty> piece = ownedPiece(data);
    ItemSlot slot = slotOf(data);
    slot.count = formatText("x{0}", piece ? piece->Count : 0);
    row.piece->show(slot, !piece);
    row.level->setText(formatText("+{0}", piece ? piece->EnhancementStep : 0));
    row.level->node().opacity = piece ? 1 : 0.3f;
    row.equipped->setActive(piece && piece->EquipState);
    row.notification->setActive(piece && hasCopiesToSpend(data, *piece));
    row.detailBtn->clicked = [id = data.Id] { EquipmentDetailPopup::Show(id); };
  }

  // Merges by calling `doIt`. If `couldEnhance` is true, asks the player first, because merging uses up
  // copies that could still enhance a piece.
  static void merge(bool couldEnhance, const std::function<void()>& doIt) {
    if (!couldEnhance) return doIt();
    Popup::ShowOKCancel({.title = GetText("TEXT_ALL_EQUIPMENT_SYNTHESIS"),
                         .content = GetText("TEXT_ALL_EQUIPMENT_SYNTHESIS_DESC"),
                         .onOK = doIt,
                         .cancel = true});
  }

  void OnClickSynthesizeAll() {
    merge(isUp(enhancementDot(equipmentType())), [type = equipmentType()] {
      if (player().ProcessAutoEquipmentSynthesis(type)) toast("TEXT_SYNTHESIS_COMPLETED");
    });
  }

  void ChangeAutoSynthesis(bool on) {
    if (!on) return player().SetAutoSynthesis(false);
    autoSynthesis->setOnSilently(false);  // stays off until the player has confirmed it
    merge(std::ranges::any_of(equipmentTypes, isUp, enhancementDot), [box = Weak<Toggle>(&*autoSynthesis)] {
      if (box) box->setOnSilently(true);
      player().SetAutoSynthesis(true);
      player().ProcessAutoEquipmentSynthesis();
    });
  }

  static void ChangeAutoEquipped(bool on) {
    player().SetAutoEquipped(on);
    if (!on) return;
    for (EquipmentType type : equipmentTypes) player().ProcessAutoEquipmentEquipped(type);
  }

  EquipmentType first_ = EquipmentType::MAIN_WEAPON;
};

class UIEquipmentEquipment : public EquipmentPanel {
  void created() override { setUp(EquipmentType::MAIN_WEAPON, {}); }
};
class UIEquipmentAccessory : public EquipmentPanel {
  void created() override { setUp(EquipmentType::RING, "CONTENTS_LIMIT_FOR_ACCESSORY"); }
};

}  // namespace

COMPONENT(UIEquipmentEquipment)
COMPONENT(UIEquipmentAccessory)
