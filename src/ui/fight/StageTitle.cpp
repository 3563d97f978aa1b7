#include "ui/fight/StageTitle.h"

#include "engine/Templates.h"

void StageTitle::SetRegionName(const std::string& regionName) { textRegionName->setText(regionName); }

COMPONENT(StageTitle)
