#include "ui/shop/Goddess.h"

#include <algorithm>

#include "engine/Templates.h"
#include "player/PlayerAccess.h"

namespace {

// Returns the skin for a dress. The last dress looks different in some languages.
std::string skinOf(int32 gown) {
  const std::string number = std::to_string(gown);
  if (gown != Goddess::gowns) return number;
  switch (static_cast<Language>(account().LanguageCode)) {
    case Language::ENGLISH:
      return "10" + number;
    case Language::JAPANESE:
      return "20" + number;
    case Language::CHINESE_SIMPLIFIED:
    case Language::CHINESE_TRADITIONAL:
      return "40" + number;
    default:
      return number;
  }
}

}  // namespace

int32 Goddess::chosenGown() { return std::clamp<int32>(account().GoddessNo, 1, gowns); }

bool Goddess::wear(int32 gown) {
  const std::string skin = skinOf(gown);
  if (!figure->skeleton().hasSkin(skin)) return false;
  figure->skeleton().wear({skin});
  return true;
}

COMPONENT(Goddess)
