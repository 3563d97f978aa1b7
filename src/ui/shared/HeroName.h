// The hero's name for a label. Heroes without a name are called "Knight" in the player's language.
//
//   textName->setText(heroName(store()));
#pragma once

#include <string>

#include "app/Items.h"
#include "engine/text/Markup.h"
#include "player/PlayerAccess.h"

inline std::string heroName(const PropertyStorage& hero) {
  const std::string name = hero.UserName();
  return name == Player::defaultName ? GetHeroClassText(CreatureType::KNIGHT) : literal(name);
}
