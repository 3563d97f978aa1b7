#include "ui/main/EquipmentDropInfo.h"

#include "app/SoundManager.h"
#include "engine/Templates.h"
#include "player/Rules.h"
#include "widgets/ItemSlot.h"

void EquipmentDropInfo::Show(int32 id, int32 count, bool bgVisible) {
  const EquipmentData* piece = tables().GetEquipmentData(id);
  if (!piece) return node().destroy();
  nameText->setText(GetText("TEXT_GETTING_ITEM", GetText(piece->NameAlias)));
  bg->setActive(bgVisible);
  node().opacity = 0;
  node().setActive(true);
  CreateItemSlot(*iconPos, slotOf(*piece, count));
  SoundManager::Instance->PlaySFX("SOUND_EFFECT_GET_ITEM");
  engine()
      .tweens.play(fadeTo(node(), 1, 0.05))
      .append(scaleTo(node(), {1.3f, 1.3f}, 0.12, Ease::Linear))
      .append(scaleTo(node(), {1, 1}, 0.12, Ease::Linear))
      .interval(1)
      .append(fadeTo(node(), 0, 0.3))
      .then([this] { node().destroy(); });  // the slot goes back to its pool
}

COMPONENT(EquipmentDropInfo)
