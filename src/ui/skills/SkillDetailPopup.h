// One of the hero's skills: its effect, its next transcendence, and the buttons that equip or buy it.
#pragma once

#include "app/PopupManager.h"
#include "ui/skills/StarRow.h"
#include "widgets/ItemFrame.h"
#include "widgets/PriceButton.h"

struct SkillData;

// Returns the description of the skill at this level, in the player's language.
std::string skillDescription(const SkillData& skill, int32 level);

class SkillDetailPopup : public StackPopup {
 public:
  static void Show(SkillType type, int32 id);

  void created() override;

 private:
  PARTS((ItemFrame, skillIcon), (Image, rays), (StarRow, stars), (Label, gradeText), (Label, titleText),
        (Label, descText), (Label, cooltimeText), (Node, damageSkillDesc), (Node, material), (Node, maxText),
        (Image, materialSkillIcon), (Label, materialSkillCurrentCountText),
        (Label, materialSkillRequiredCountText), (Label, materialSkillTranscendenceLevelText),
        (Button, transcendenceBtn), (Button, equipBtn), (Button, unequipBtn), (PriceButton, purchaseBtn),
        (Button, leftArrowBtn), (Button, rightArrowBtn))

  const SkillData& data() const;
  const SkillData* neighbour(int32 direction) const;

  void redraw() override;
  void drawMaterial(int32 transcendence);
  void updateEquipState(bool owned);

  void transcend();
  void moveSkill(int32 direction);

  SkillType skillType_ = SkillType::ACTIVE;
  int32 skillId_ = 1;
  Lease transcendenceEffect_;
};
