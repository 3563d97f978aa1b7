/*
 * Fills the banner for one piece of equipment, plays a sound, and destroys the view's node once
 * the motion has ended.
 */
#include "ui/fight/EquipmentDropInfo.h"

#include "app/SoundManager.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "widgets/ItemSlot.h"

void EquipmentDropInfo::Show(int32 id, int32 count, bool bgVisible) {
  const EquipmentData* piece = tables().GetEquipmentData(id);
  // An unknown id removes the view at once, before any motion or sound starts.
  if (!piece) return node().destroy();
  nameText->setText(GetText("TEXT_GETTING_ITEM", GetText(piece->NameAlias)));
  bg->setActive(bgVisible);
  motion_.restart(node(), 0).fade(1, 0.05).pop(1.3f, 0.12).hold(1).fade(0, 0.3).call([this] {
    node().destroy();  // also returns the item slot to its pool
  });
  CreateItemSlot(*iconPos, slotOf(*piece, count));
  SoundManager::Instance->PlaySFX("SOUND_EFFECT_GET_ITEM");
}

COMPONENT(EquipmentDropInfo)
