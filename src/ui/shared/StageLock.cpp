#include "ui/shared/StageLock.h"

#include "engine/Templates.h"
#include "player/Rules.h"
#include "ui/shared/OpenCondition.h"

void StageLock::refresh() { mask->setActive(!rule_.empty() && !isOpen(rule_)); }

bool StageLock::admits() {
  refresh();
  if (mask->active()) toastOpenCondition(rule_);
  return !mask->active();
}

bool StageLock::set(std::string_view attribute, std::string_view value) {
  if (attribute != "rule") return false;
  rule_ = value;
  return true;
}

COMPONENT(StageLock)
