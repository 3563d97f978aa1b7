// Puts a skill into a slot of the chosen deck. A tap on a full slot only empties it.
#pragma once

#include "app/PopupManager.h"
#include "ui/skills/DeckView.h"
#include "widgets/ItemFrame.h"

class EquipSkillPopup : public StackPopup {
 public:
  static void Show(SkillType type, int32 skillId);

  void created() override;

 private:
  PARTS((DeckView, itemList), (ItemFrame, chosen))

  void redraw() override;
  void changeSkill(int slot);

  SkillType skillType_ = SkillType::ACTIVE;
  int32 selectedSkillId_ = 1;
};
