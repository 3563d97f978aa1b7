// The sieges. They are on the same page as the tower, and none of them is ever locked.
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "player/PlayerAccess.h"
#include "player/challenge/Challenges.h"
#include "player/growth/Bonuses.h"
#include "ui/challenge/ChallengeParts.h"

namespace {

constexpr auto mode = BattleContentsType::DEFENSIVE_BATTLE;

class UIContentsDefensiveBattle : public View {
  ROW(ItemWiget, (Image, bossImg), (Label, stageName), (Label, challengeRewardText),
      (RewardLine, challengeReward), (Button, challengeBtn, "Button_Challenge"))
  ROWS((ItemWiget, itemList))
  PARTS((Label, leftQuota))

  void redraw() override {
    leftQuota->setText(quotaLine(entriesOf(mode)));
    std::vector<const DefensiveBattleData*> walls;
    while (auto* wall = tables().GetDefensiveBattle(static_cast<int32>(walls.size()) + 1))
      walls.push_back(wall);
    itemList.fill(walls, [](ItemWiget& row, const DefensiveBattleData* wall) {
      if (!wall->MonsterIdList.empty())
        row.bossImg->setSprite("UI_MonsterImg", formatText("creature_{0}", wall->MonsterIdList[0]));
      row.stageName->setAlias(wall->NameAlias);
      row.challengeRewardText->setText(GetText("TEXT_TOWER_REWARD_BY_MONSTER_KILL", 1));
      row.challengeReward->show(killReward(mode, wall->ChallengeReward));
      showUsable(*row.challengeBtn, entriesOf(mode).left() > 0);
      row.challengeBtn->clicked = [battle = wall->BattleId] { enterChallenge(mode, battle); };
    });
  }
};

COMPONENT(UIContentsDefensiveBattle)

}  // namespace
