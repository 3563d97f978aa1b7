// Small rules that many screens share.
#pragma once

#include <string>

#include "records/GameEnums.h"

std::string GetLeagueName(int32 leagueId);  // empty if there is no such league

constexpr bool IsHero(CreatureType type) { return type == CreatureType::KNIGHT; }
// Whether a costume always shows this mount. The player can hide all other mounts.
constexpr bool CheckMountOnly(MountType type) {
  return type >= MountType::REINDEER && type <= MountType::DATE_MASAMUNE_HORSE;
}

// Returns the letter of a page of the constellation or the galaxy, or an empty text if `page` isn't 0 to 3.
inline std::string GetBaugaPageName(BaguaType type, int page) {
  if (page < 0 || page > 3) return {};
  return {(type == BaguaType::ADVANCED ? "VORN" : "HERO")[page]};
}

struct TimeParts {
  int hours, minutes, seconds;
};
constexpr TimeParts GetTimeFormat(int seconds) { return {seconds / 3600, seconds % 3600 / 60, seconds % 60}; }
