// The list of devils.
#include "app/Amounts.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "player/PlayerAccess.h"
#include "player/challenge/Challenges.h"
#include "ui/challenge/ChallengeParts.h"
#include "ui/challenge/DevilsWorldDetailPopup.h"
#include "ui/shared/OpenCondition.h"
#include "widgets/LockCover.h"

namespace {

class UIContentsDevilsWorld : public View {
  ROW(ItemWiget, (Label, bossName), (BossFrame, bossFrame), (Label, maxDamage), (Label, leftQuota),
      (Node, notify, "Button_Challenge/Notify"), (LockCover, locked),
      (Button, challengeBtn, "Button_Challenge"))
  ROWS((ItemWiget, itemList))

  void redraw() override {
    itemList.fill(tables().GetDevilBossCount(), [](ItemWiget& row, int index) {
      const int32 devil = index + 1;
      const DevilAbilityData* first = tables().GetDevilAbilityData(devil).row(0);
      if (!first) return;
      const Quota entries = entriesOf(BattleContentsType::DEVILS_WORLD, devil);
      auto record = store().GetDevilChallenge(devil);
      row.bossName->setAlias(first->NameAlias);
      row.bossFrame->show(first->BossUITemplate);
      row.maxDamage->setText(GetText("TEXT_RAID_MAX_DAMAGE", ToDamageString(record ? record->MaxDamage : 0)));
      row.leftQuota->setText(entries.text("TEXT_DUNGEON_LEFT_QUOTA"));
      row.notify->setActive(entries.left() > 0);
      row.challengeBtn->clicked = [devil] { showDevil(devil); };
      showOpenCondition(*row.locked, first->OpenStageNo);
    });
  }
};

COMPONENT(UIContentsDevilsWorld)

}  // namespace
