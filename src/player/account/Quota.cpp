#include "player/account/Quota.h"

#include "player/PlayerAccess.h"

int32 Quota::left() const { return player().GetQuotaLeft(type, subType); }
float Quota::full() const { return tables().GetContentQuotaData(type, subType).ChargingValue; }

std::string Quota::text(std::string_view alias) const { return GetText(alias, left(), full()); }

std::string Quota::refillText() const {
  return GetText("TEXT_DUEL_QUOTA_RESET_DESC", tables().GetContentQuotaData(type, subType).ChargingHour);
}

bool Quota::admitsOrToast(int32 uses) const {
  if (left() < uses) toast("TEXT_NOTIFICATION_NOT_ENOUGH_CONTENTQUOTA");
  return left() >= uses;
}

bool Quota::spend(Change& change, std::string_view auditFormat, int32 uses) const {
  if (!admitsOrToast(uses)) return false;
  for (int32 use = 0; use < uses; ++use) change.use(type, subType);
  if (!auditFormat.empty()) auditUse(type, subType, formatText(auditFormat, left(), subType));
  return true;
}
