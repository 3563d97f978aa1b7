#include "ui/shared/StageLock.h"

#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/shared/OpenCondition.h"

int32 StageLock::stage() const { return rule_.empty() ? 0 : tables().ruleInt(rule_); }

bool StageLock::admitsOrToast() const { return stageAdmitsOrToast(stage()); }

void StageLock::redraw() { mask->setActive(!isStageReached(stage())); }

bool StageLock::set(std::string_view attribute, std::string_view value) {
  if (attribute != "rule") return false;
  rule_ = value;
  return true;
}

COMPONENT(StageLock)
