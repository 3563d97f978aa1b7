#include "ui/shared/StageLock.h"

#include "engine/Templates.h"
#include "player/Rules.h"
#include "ui/shared/OpenCondition.h"

void StageLock::setStage(int32 stage) {
  rule_.clear();
  stage_ = stage;
  refresh();
}

int32 StageLock::stage() const { return rule_.empty() ? stage_ : tables().ruleInt(rule_); }

void StageLock::refresh() { mask->setActive(!isStageReached(stage())); }

bool StageLock::admits() {
  refresh();
  return stageAdmits(stage());
}

bool StageLock::set(std::string_view attribute, std::string_view value) {
  if (attribute != "rule") return false;
  rule_ = value;
  return true;
}

COMPONENT(StageLock)
