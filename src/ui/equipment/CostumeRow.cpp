#include "ui/equipment/CostumeRow.h"

#include <cmath>

#include "app/GameRules.h"
#include "engine/Templates.h"
#include "engine/widgets/ScrollView.h"
#include "player/PlayerAccess.h"

void CostumePreview::show(int32 costumeId, bool mounted) {
  dressed_ = dressed_ && costumeId == costumeId_ && mounted == mounted_;
  costumeId_ = costumeId;
  mounted_ = mounted;
}

bool CostumePreview::isInView() const {
  const ScrollView* list = node().above<ScrollView>();
  if (!list) return true;
  const float apart = std::abs(node().canvasPosition().y - list->node().canvasPosition().y);
  return apart < (list->node().size().y + node().size().y) / 2;
}

void CostumePreview::lateFrame() {
  const bool seen = isInView();
  uiChar->node().setActive(seen);
  if (seen && !std::exchange(dressed_, true))
    uiChar->ChangeSkin(costumeId_, UICharacterWidget::Facing::Right, mounted_);
}

void CostumeRow::showCostume(const CostumeData* costume) {
  const int32 id = costume ? costume->Id : 0;
  const bool mayDismount =
      costume && costume->MountType != MountType::NONE && !CheckMountOnly(costume->MountType);
  const bool mounted = mayDismount && !DataGame::Instance->clientStoredData.IsCostumeMountInfo(id);
  UICharacterFrame->node().setActive(costume);
  UICharacterFrame->show(id, mounted);
  Mount->node().setActive(mayDismount);
  Mount->setOnSilently(mounted);
  Mount->changed = [id](bool on) { player().UpdateMounted(id, on); };

  const Ref<CostumeProperty> owned = store().GetCostume(CostumeType::COSTUME, id);
  Button_Equip->node().setActive(owned && !owned->EquipState);
  Button_UnEquip->node().setActive(owned && owned->EquipState);
  Button_Equip->clicked = [id] { player().ChangeCostume(CostumeType::COSTUME, id); };
  Button_UnEquip->clicked = [] { player().ChangeCostume(CostumeType::COSTUME, 0); };
}

COMPONENT(CostumePreview)
