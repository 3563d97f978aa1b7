// Something that may be done a limited number of times. A Quota knows how many uses are left, shows them and
// takes them.
//
//   const Quota entries{ContentQuotaType::RAID_FREE_ENTRANCE, raidId};
//   leftQuota->setText(entries.text());
//
//   Change change;
//   if (!entries.spend(change, "UQ, RDE, cur:{0}")) return;    // the player has seen a toast
//   send(request, change.receipt());                           // a refusal gives the use back
#pragma once

#include <string>
#include <string_view>

#include "records/GameEnums.h"

class Change;

struct Quota {
  ContentQuotaType type;
  int32 subType = 1;

  int32 left() const;  // 0 if the player has no such quota
  float full() const;  // the number of uses after a refill

  // Returns the text with this alias. Its placeholders get the number of uses that are left, and that of all
  // uses.
  std::string text(std::string_view alias = "TEXT_DUEL_LEFT_QUOTA") const;
  std::string refillText() const;  // says at which hour it is refilled

  // Whether this many uses are left. If not, shows a toast.
  bool admitsOrToast(int32 uses = 1) const;
  // Takes the uses. If there are too few, shows a toast, takes none and returns false. In `auditFormat`, {0}
  // is the number of uses that are left, and {1} is the sub type.
  bool spend(Change& change, std::string_view auditFormat = {}, int32 uses = 1) const;
};
