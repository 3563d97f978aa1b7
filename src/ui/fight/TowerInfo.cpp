// Shows how many monsters the hero has killed in a siege or on a floor of the tower.
#include "engine/Templates.h"
#include "engine/widgets/Label.h"
#include "player/PlayerAccess.h"
#include "ui/fight/BattleWidget.h"

namespace {

class TowerInfo : public BattleWidget {
  PARTS((Label, killCount))

  void redraw() override {
    const int32 kills = battle().NumberOfMonsterKills();
    const DimensionTowerData* floor = battle().BattleContentsType() == BattleContentsType::TOWER
                                          ? tables().GetDimensionTowerData(battle().StageNo % 100)
                                          : nullptr;
    killCount->setText(floor ? GetText("TEXT_KILL_TARGET", GetText(floor->NameAlias), kills)
                             : GetText("TEXT_MONSTER_KILL_COUNT", kills));
  }
};

COMPONENT(TowerInfo)

}  // namespace
