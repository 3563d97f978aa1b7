// Something that may be done so many times a day: what is left, how it is written, and how it is spent.
//
//   const Quota entries{ContentQuotaType::RAID_FREE_ENTRANCE, raidId};
//   leftQuota->setText(entries.text());
//
//   Change change;
//   if (!entries.spend(change, "UQ, RDE, cur:{0}")) return;    // the player has been told
//   send(request, change.receipt());                           // a refusal gives the use back
#pragma once

#include <string>
#include <string_view>

#include "records/GameEnums.h"

class Change;

struct Quota {
  ContentQuotaType type;
  int32 subType = 1;

  int32 left() const;  // 0 without a record
  float full() const;  // after each refill

  // The text of that alias with what is left and the full count.
  std::string text(std::string_view alias = "TEXT_DUEL_LEFT_QUOTA") const;
  std::string refillText() const;  // at which hour

  // Whether so many uses are left. If not, the player is told.
  bool admits(int32 uses = 1) const;
  // All of the uses, or none and a toast. In the audit line {0} is what is left and {1} the sub type.
  bool spend(Change& change, std::string_view auditFormat = {}, int32 uses = 1) const;
};
