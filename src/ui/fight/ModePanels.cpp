// What single battle modes count, and the seconds that are left.
#include <cmath>

#include "app/Amounts.h"
#include "engine/Templates.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "player/Rules.h"
#include "ui/fight/BattleWidget.h"

namespace {

class DuelInfo : public BattleWidget {
  PARTS((Label, myTotalDamage), (Label, opponentTotalDamage))

  void redraw() override {
    show(*myTotalDamage, BattleTag::Character);
    show(*opponentTotalDamage, BattleTag::Monster);
  }
  // Who has left the field keeps his number.
  static void show(Label& line, BattleTag side) {
    if (battle().GetBattleUnitCount(side) == 0) return;
    line.setText(formatText("{0}: {1}", GetText("TEXT_RAID_DAMAGE_SUM"), ToDamageString(damageOf(side))));
  }
};

class RaidInfo : public BattleWidget {
  PARTS((Label, damage))
  void redraw() override { damage->setText(ToDamageString(damageOf(BattleTag::Character))); }
};

// Of the tower and of defensive battles, which have no floor to name.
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

// The wide bar of a raid's boss.
class BossHpSlider : public BattleWidget {
  PARTS((Slider, slider), (Label, nameText))

  void shown() override { totalHp_ = 0; }
  void redraw() override {
    const BattleUnit* boss = battle().GetEnemyBattleUnit();
    if (!boss) return;
    nameText->setText(bossLine(battle()));
    totalHp_ = std::max(totalHp_, boss->BattleParam().Hp);
    slider->setValue(totalHp_ > 0 ? static_cast<float>(boss->PlayBattleParam().Hp / totalHp_) : 0);
  }

  double totalHp_ = 0;  // the most that he has had
};

class TimeLeft : public BattleWidget {
  PARTS((Label, seconds, "Text"))

  void redraw() override {
    constexpr int urgent = 5;
    const int left = static_cast<int>(std::ceil(battle().PassedTime));
    seconds->setText(formatText("{0}:{1:D2}", left / 60, left % 60));
    seconds->color = left <= urgent ? Color::rgb(0xff7a80) : Color();
  }
};

COMPONENT(DuelInfo)
COMPONENT(RaidInfo)
COMPONENT(TowerInfo)
COMPONENT(BossHpSlider)
COMPONENT(TimeLeft)

}  // namespace
