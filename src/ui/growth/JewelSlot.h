// Shows a jewel in the frame of its class. The functions below return a jewel's texts.
#pragma once

#include <string>

#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "records/GrowthProperties.h"

class JewelSlot : public View {
 public:
  void show(const JewelProperty* jewel);  // null: empty slot

 private:
  PARTS((Image, gradeColor, "GradColor"), (Image, icon, "ItemIcon"))
};

std::string jewelTypeText(JewelType type);
std::string jewelNameText(const JewelProperty& jewel);
std::string jewelAbilityText(const JewelProperty& jewel);
