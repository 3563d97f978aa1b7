#include "ui/equipment/EquipmentDetailPopup.h"

#include "app/Amounts.h"
#include "app/Items.h"
#include "app/Popup.h"
#include "engine/Templates.h"
#include "player/equipment/Pieces.h"
#include "ui/shared/AbilityText.h"

namespace {
constexpr int32 previous = -1, next = 1;
constexpr double pillarSeconds = 2.1, successSeconds = 0.5;
constexpr float pillarScale = 0.5f;  // the effect is part of the icon, which is drawn at twice its size
constexpr Color enough = Color::rgb(0xffffff), tooFew = Color::rgb(0xff7a80);

// Asks the player before extracting, because this uses up copies of the piece.
void askToExtract(const EquipmentData& row) {
  const RewardData yield = player().GetExtractionYield(row.EquipmentType, row.CreatureType, row.Grade);
  const Ref<EquipmentProperty> piece = ownedPiece(row);
  if (!piece || yield.Value < 1) return;
  const int32 taken = piece->Count - piece->Count % copiesOfExtraction();
  Popup::ShowOKCancel(
      {.title = GetText("TEXT_EXTRACTION"),
       .content = GetText("TEXT_EXTRACTION_DESC", taken, GetText(row.NameAlias), ToMoneyString(yield.Value),
                          GetItemName(yield.ItemType, yield.DataId)),
       .onOK = [type = row.EquipmentType, creature = row.CreatureType,
                grade = row.Grade] { player().ExtractEquipment(type, creature, grade); },
       .cancel = true});
}

}  // namespace

void EquipmentDetailPopup::Show(int32 id) {
  if (!tables().GetEquipmentData(id)) return;
  auto* popup = PopupManager::Instance->ShowPopup<EquipmentDetailPopup>("EquipmentDetailPopup");
  popup->equipmentId_ = id;
  popup->dirty();
}

void EquipmentDetailPopup::created() {
  leftArrowBtn->clicked = [this] { moveEquipment(previous); };
  rightArrowBtn->clicked = [this] { moveEquipment(next); };
  enhanceBtn->SetAction([this](int tries) { enhancement(tries); });
  equipBtn->clicked = [this] {
    player().ChangeEquipment(data().EquipmentType, data().CreatureType, data().Grade, true);
  };
  synthesisBtn->clicked = [this] { SyntheticAndExtract(); };
}

const EquipmentData& EquipmentDetailPopup::data() const { return *tables().GetEquipmentData(equipmentId_); }

const EquipmentData* EquipmentDetailPopup::ownedNeighbour(int32 direction) const {
  for (int32 id = equipmentId_ + direction;; id += direction) {
    const EquipmentData* other = tables().GetEquipmentData(id);
    if (!other || ownedPiece(*other)) return other;
  }
}

void EquipmentDetailPopup::redraw() {
  const Ref<EquipmentProperty> piece = ownedPiece(data());
  const int32 step = piece ? piece->EnhancementStep : 0;
  const int64 copies = piece ? piece->Count : 0;

  ItemSlot slot = slotOf(data());
  slot.count = formatText("x{0}", copies);
  equipmentIcon->show(slot);
  rays->tint = GetGradeColor(data().Grade);
  nameText->setText(formatText("(+{0}) {1}", step, GetText(data().NameAlias)));
  drawEffects(step);
  drawEnhancement(step, copies);

  equipBtn->setInteractable(piece && !piece->EquipState);
  synthesisBtn->node().setActive(piece != nullptr);
  const int32 needed = isBest(data()) ? copiesOfExtraction() : copiesOfSynthesis();
  synthesisBtn->setInteractable(copies >= needed);
  synthesisText->setAlias(isBest(data()) ? "TEXT_EXTRACTION" : "TEXT_MERGE");
  synthesisCost->setText(formatText("{0} / {1}", copies, needed));
  leftArrowBtn->node().setActive(ownedNeighbour(previous));
  rightArrowBtn->node().setActive(ownedNeighbour(next));
}

void EquipmentDetailPopup::drawEffects(int32 step) {
  const EquipmentData& row = data();
  const EquipmentValues now = tables().GetEquipmentValues(row, step);
  std::optional<EquipmentValues> then;
  if (step < highestStep) then = tables().GetEquipmentValues(row, step + 1);
  auto next = [&then](double EquipmentValues::*value) {
    return then ? std::optional((*then).*value) : std::nullopt;
  };
  const bool rounded =
      row.EquipmentType == EquipmentType::MAIN_WEAPON || row.EquipmentType == EquipmentType::ARMOR;
  const AbilityFormat format{.sign = "",
                             .number = rounded ? "N0" : "N3",
                             .percent = AbilityFormat::Percent::Never,
                             .step = "{0} -> <color=yellow>{1}</color>"};
  equipValue->setText(
      abilityText({row.AbilityType, row.FormulaType, now.Equip}, format, next(&EquipmentValues::Equip)));
  holdingValue->setText(abilityText({row.HoldingAbilityType, row.HoldingFormulaType, now.Holding}, format,
                                    next(&EquipmentValues::Holding)));
}

// Shows the chance and the price of the next enhancement. Each try costs one copy of the piece.
void EquipmentDetailPopup::drawEnhancement(int32 step, int64 copies) {
  const bool finished = step >= highestStep;
  const double percent = finished ? 0 : tables().GetEquipmentEnhancementProbData(step + 1).Prob / 10.;
  enhancementProb->setText(formatText("{0} {1:N1}%", GetText("TEXT_EQUIPMENT_ENHANCEMENT_PROB"), percent));
  enhancementProb->node().setActive(!finished);
  materialEquipmentIcon->show(slotOf(data(), 1));
  materialEquipmentIcon->node().setActive(!finished);
  enhancementCost->setText("x1");
  enhancementCost->color = copies >= 1 ? enough : tooFew;
  enhanceBtn->setInteractable(copies >= 1);
  enhanceBtn->node().setActive(!finished);
  maxText->setActive(finished);
}

void EquipmentDetailPopup::enhancement(int tries) {
  const EquipmentData& row = data();
  const Ref<EquipmentProperty> piece = ownedPiece(row);
  Change all;
  // The last try raises OnEquipmentChanged, so it mustn't fail for lack of copies: there are never more tries
  // than copies.
  for (int left = piece ? std::min(tries, piece->Count) : 0; left > 0; --left) {
    if (!player().UpdateEquipmentntStep(row.EquipmentType, row.CreatureType, row.Id, left == 1)) continue;
    CreateEffectFromObjectPool(equipmentIcon->node(), "UIEffect/MagicPillarBlastBlue", pillarSeconds,
                               pillarScale);
    Popup::Notification(GetText("TEXT_ENHANCEMENT_SUCCESS"), successSeconds);
  }
}

void EquipmentDetailPopup::SyntheticAndExtract() {
  const EquipmentData& row = data();
  if (isBest(row)) return askToExtract(row);
  const int32 made = player().SyntheticEquipment(row.EquipmentType, row.CreatureType, row.Grade, true);
  if (const EquipmentData* better = tables().GetEquipmentData(row.Id + 1); better && made >= 1)
    toast("TEXT_EQUIPMENT_SYNTHESIS_COMPLETE", GetText(better->NameAlias), made);
}

void EquipmentDetailPopup::moveEquipment(int32 direction) {
  if (const EquipmentData* other = ownedNeighbour(direction)) equipmentId_ = other->Id;
  dirty();
}

COMPONENT(EquipmentDetailPopup)
