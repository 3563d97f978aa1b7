// A row in a list of stats: icon, name and value.
#pragma once

#include <string>

#include "app/Items.h"
#include "engine/View.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"

struct Stat {
  AbilityType ability;
  std::string value;
};

inline void showAbilityIcon(Image& icon, AbilityType ability) { icon.setSprite("UI_Hero", nameOf(ability)); }

struct StatRow : Row {
  PARTS((Image, icon, "Icon"), (Label, name, "Name"), (Label, value, "Ability"))

  void show(const Stat& stat) {
    showAbilityIcon(*icon, stat.ability);
    name->setText(GetAbilityText(stat.ability, AbilityFormulaType::NONE));
    value->setText(stat.value);
  }
};
