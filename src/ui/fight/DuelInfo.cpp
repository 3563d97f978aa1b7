// The damage dealt by each side of a duel.
#include "app/Amounts.h"
#include "app/DataGame.h"
#include "engine/Templates.h"
#include "engine/widgets/Label.h"
#include "ui/fight/BattleWidget.h"

namespace {

class DuelInfo : public BattleWidget {
  PARTS((Label, myTotalDamage), (Label, opponentTotalDamage))

  void redraw() override {
    show(*myTotalDamage, BattleTag::Character);
    show(*opponentTotalDamage, BattleTag::Monster);
  }
  // Keeps showing the last damage of a fighter who has already left the field.
  static void show(Label& line, BattleTag side) {
    if (battle().GetBattleUnitCount(side) == 0) return;
    line.setText(
        GetText("TEXT_NAMED_VALUE", GetText("TEXT_RAID_DAMAGE_SUM"), ToDamageString(damageOf(side))));
  }
};

COMPONENT(DuelInfo)

}  // namespace
