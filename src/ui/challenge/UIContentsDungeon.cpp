// The list of dungeons.
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "player/PlayerAccess.h"
#include "player/challenge/Challenges.h"
#include "ui/challenge/DungeonDetailPopup.h"
#include "ui/shared/OpenCondition.h"
#include "widgets/LockCover.h"

namespace {

class UIContentsDungeon : public View {
  ROW(ItemWiget, (Image, bossImg), (Label, bossName, "BossName"), (RewardLine, reward), (RewardLine, reward2),
      (Label, leftQuota), (Node, event), (Node, notify, "Button_Challenge/Notify"), (LockCover, locked),
      (Button, challengeBtn, "Button_Challenge"))
  ROWS((ItemWiget, itemList))

  void redraw() override {
    itemList.fill(tables().GetDungeonDatas(), [](ItemWiget& row, const DungeonData& dungeon) {
      const int32 id = dungeon.RegionId;
      const std::array<RewardData, 2> rewards = dungeonRewards(id);
      const Quota entries = entriesOf(BattleContentsType::DUNGEON, id);
      const Price ticket = ticketsFor(dungeon);
      row.bossImg->setSprite("UI_MonsterImg", dungeon.BossImg);
      row.bossName->setAlias(dungeon.NameAlias);
      row.reward->showKind(rewards[0]);
      row.reward2->showKind(rewards[1]);
      row.reward2->node().setActive(bestDungeonStage(id) > 0 && rewards[1].Value > 0);
      row.leftQuota->setText(entries.text("TEXT_DUNGEON_LEFT_QUOTA"));
      row.event->setActive(!ticket.isFree());
      row.notify->setActive(entries.left() > 0 && ticket.canPay());
      row.challengeBtn->clicked = [id] { showDungeon(id); };
      showOpenCondition(*row.locked, dungeon.OpenStageNo);
    });
  }
};

COMPONENT(UIContentsDungeon)

}  // namespace
