// One piece of equipment: its current values, those after the next enhancement, and all actions for it.
#pragma once

#include "app/PopupManager.h"
#include "widgets/ItemFrame.h"
#include "widgets/UIButton.h"

struct EquipmentData;

class EquipmentDetailPopup : public StackPopup {
 public:
  static void Show(int32 id);

  void created() override;

 private:
  PARTS((ItemFrame, equipmentIcon), (ItemFrame, materialEquipmentIcon), (Image, rays), (Label, nameText),
        (Label, equipValue), (Label, holdingValue), (Label, enhancementProb),
        (Label, enhancementCost, "Window/Content/enhancement/enhanceBtn/Text_Value"), (Node, maxText),
        (UIButton, enhanceBtn), (Button, equipBtn), (Button, synthesisBtn),
        (Label, synthesisText, "Window/Content/actions/synthesisBtn/Text_Name"),
        (Label, synthesisCost, "Window/Content/actions/synthesisBtn/Text_Value"), (Button, leftArrowBtn),
        (Button, rightArrowBtn))

  const EquipmentData& data() const;
  const EquipmentData* ownedNeighbour(int32 direction) const;

  void redraw() override;
  void drawEffects(int32 step);
  void drawEnhancement(int32 step, int64 copies);

  void enhancement(int tries);
  void SyntheticAndExtract();
  void moveEquipment(int32 direction);

  int32 equipmentId_ = 1001;
};
