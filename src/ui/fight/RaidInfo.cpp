// The hero's damage in a raid.
#include "app/Amounts.h"
#include "engine/Templates.h"
#include "engine/widgets/Label.h"
#include "ui/fight/BattleWidget.h"

namespace {

class RaidInfo : public BattleWidget {
  PARTS((Label, damage))
  void redraw() override { damage->setText(ToDamageString(damageOf(BattleTag::Character))); }
};

COMPONENT(RaidInfo)

}  // namespace
