// The floors of the tower. They share one quota of entries, and enough kills on a floor unlock the next one.
#include "app/Amounts.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "player/challenge/Challenges.h"
#include "player/growth/Bonuses.h"
#include "records/messages/RaidAndTower.h"
#include "ui/challenge/ChallengeParts.h"
#include "ui/challenge/RankingWindow.h"
#include "ui/shared/RewardFlight.h"
#include "widgets/LockCover.h"

namespace {

constexpr auto mode = BattleContentsType::TOWER;

class UIContentsTower : public View {
 public:
  void created() override {
    redrawOn(Battle::OnTowerResult);
    listen(reply<TowerResultResPacket>(), [this](const TowerResultResPacket& result) {
      if (result.IsSweep && isShown() && result.Reward && result.Reward->Value > 0)
        showRewardFlight(killReward(mode, *result.Reward), sweptAt_);
    });
  }

 private:
  ROW(ItemWiget, (Image, bossImg), (Label, bossName), (Label, best), (Node, ranking, "GuildRanking"),
      (Label, rankReward1, "GuildRanking/RankingRewardValue1/Text"),
      (Label, rankReward2, "GuildRanking/RankingRewardValue2/Text"),
      (Label, rankReward3, "GuildRanking/RankingRewardValue3/Text"), (Label, challengeRewardText),
      (RewardLine, challengeReward), (Button, rankingBtn, "GuildRanking/Button_Ranking"),
      (Button, challengeBtn, "Button_Challenge"), (Button, sweepBtn, "Button_Sweep"), (LockCover, mask))
  ROWS((ItemWiget, itemList))
  PARTS((Label, leftQuota), (ScrollView, scroll))

  void redraw() override {
    leftQuota->setText(quotaLine(entriesOf(mode)));
    const Node* highest = nullptr;
    itemList.fill(tables().GetDimensionTowerDatas(), [&](ItemWiget& row, const DimensionTowerData& floor) {
      drawFloor(row, floor);
      if (isFloorOpen(floor)) highest = &row.node();
    });
    // Scrolls to the highest unlocked floor, but only when the list is new or a floor has just been unlocked.
    if (std::exchange(highest_, highest) != highest && highest) scroll->show(*highest);
  }

  void drawFloor(ItemWiget& row, const DimensionTowerData& floor) {
    const int32 number = floor.RegionId;
    row.bossImg->setSprite("UI_MonsterImg", floor.BossImg);
    row.bossName->setText(formatText("[ {0} ] {1}", GetText("TEXT_FLOOR", number), GetText(floor.NameAlias)));
    row.best->setText(GetText("TEXT_RAID_MAX_DAMAGE", bestKills(number)));
    row.challengeRewardText->setText(
        GetText("TEXT_TOWER_REWARD_BY_MONSTER_KILL", tables().ruleInt("TOWER_REWARD_UNIT")));
    row.challengeReward->show(killReward(mode, floor.ChallengeReward));
    Label* rankRewards[] = {row.rankReward1.get(), row.rankReward2.get(), row.rankReward3.get()};
    for (std::size_t place = 0; place < std::min(std::size(rankRewards), floor.RankRewardValueList.size());
         ++place)
      rankRewards[place]->setText(ToMoneyString(floor.RankRewardValueList[place]));

    const bool open = entriesOf(mode).left() > 0;
    showUsable(*row.challengeBtn, open);
    showUsable(*row.sweepBtn, open && canSweep(mode, number));
    row.rankingBtn->clicked = [number] { askForRanking("TowerRankingPopup", number); };
    row.sweepBtn->clicked = [this, &row, number] {
      sweptAt_ = row.sweepBtn->node().canvasPosition();
      sweepTower(number);
    };
    row.challengeBtn->clicked = [number] {
      enterChallenge(mode, tables().GetFirstIdForBattleContents(ContentsType::TOWER) + number - 1);
    };
    row.ranking->setActive(isFloorOpen(floor));  // otherwise hidden: the lock can't cover all of it
    if (isFloorOpen(floor))
      row.mask->open();
    else
      row.mask->lock(GetText("TEXT_DIMENSION_TOWER_UNLOCK_CONDITION", floor.UnlockConditionId,
                             floor.UnlockConditionValue));
  }

  Vec2 sweptAt_;
  const Node* highest_ = nullptr;  // the row of the highest unlocked floor
};

COMPONENT(UIContentsTower)

}  // namespace
