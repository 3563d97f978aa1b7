// The wide bar with a boss's hit points, below its name.
#include "engine/Templates.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "player/PlayerAccess.h"
#include "ui/fight/BattleWidget.h"

namespace {

// Recomputes the bar from the battle's monster units at each redraw. In PROMOTION, all bosses
// share one bar; in other modes, the last unit in the list decides both the value and the name.
class BossHpSlider : public BattleWidget {
  PARTS((Slider, slider), (Label, nameText))

  // Hides the bar until there is a boss.
  void shown() override {
    totalHp_ = 0;
    nameText->setText("");
    // Scaling to zero leaves the node active, so redraw can make the bar visible later.
    node().scale = {0, 0};
  }

  void redraw() override {
    const std::vector<BattleUnit*>& bosses = battle().units(BattleTag::Monster);
    // With no units, the bar stays as it was last drawn.
    if (bosses.empty()) return;
    const bool together = battle().BattleContentsType() == BattleContentsType::PROMOTION;
    double now = 0, full = 0;
    for (const BattleUnit* boss : bosses) {
      // Outside PROMOTION the sum restarts at 0 for each boss. Two bosses with 300 and 500 give
      // 800 together, but otherwise 500.
      now = (together ? now : 0) + boss->PlayBattleParam().Hp;
      full = (together ? full : 0) + boss->BattleParam().Hp;
    }
    nameText->setText(together ? GetText("TEXT_SUM_OF_BOSS_HP") : lineOf(*bosses.back()));
    // The total never shrinks while the bar is shown. If one of two bosses with 500 each leaves
    // the list, the other fills half of the bar, not all of it.
    totalHp_ = std::max(totalHp_, full);
    slider->setValue(totalHp_ > 0 ? static_cast<float>(now / totalHp_) : 0);
    node().scale = {1, 1};
  }

  // A field boss is described by the player's highest stage, not by the stage of the battle. Types
  // other than the two here get no name.
  static std::string lineOf(const BattleUnit& boss) {
    if (boss.Type() == CreatureType::RAID_BOSS) return bossLine(battle());
    if (boss.Type() != CreatureType::FIELD_BOSS) return "";
    const BattleContentsData& stage = tables().GetBattleContentsData(account().MaxStageNo);
    return formatText("{0} {1}{2} {3}", GetText("TEXT_VILLAIN"), GetText("TEXT_RANK_ORDER"), stage.BossNo,
                      GetText(stage.BossNameAlias));
  }

  double totalHp_ = 0;  // the hit points of a full bar
};

COMPONENT(BossHpSlider)

}  // namespace
