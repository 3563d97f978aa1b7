// Other dimensions. The player first has to beat the guardian of a dimension, and can then plunder and
// develop it.
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/challenge/Challenges.h"
#include "ui/challenge/ChallengeParts.h"
#include "ui/shared/LevelRow.h"
#include "ui/shared/OpenCondition.h"
#include "ui/shared/RewardFlight.h"

namespace {

constexpr auto mode = BattleContentsType::DIMENSION_PLUNDER;

Quota plundersOf(int32 dimension) { return {ContentQuotaType::DIMENSION_PLUNDER, dimension}; }
Price stones() { return groceries("ITEM_DIMENSION_STONE", 0); }

// Calls `rule`, which plunders one or all dimensions. If the player gets stones, they fly out of the button.
void plunder(const Button& button, const std::function<void()>& rule) {
  const double before = stones().owned();
  rule();
  const double found = stones().owned() - before;
  if (found > 0)
    showRewardFlight({ItemType::GROCERY, stones().itemId, found}, button.node().canvasPosition());
}

class UIContentsDimensionPlunder : public View {
 public:
  void created() override {
    plunderAllBtn->clicked = [this] {
      plunder(*plunderAllBtn, [] { player().PlunderDimensionResourcesAll(); });
    };
  }

 private:
  ROW(ItemWiget, (Image, mapIcon, "MapBG"), (Node, challengeFrame, "ChallengeFrame"),
      (Image, bossImg, "ChallengeFrame/BossImg"), (Label, dimensionName, "ChallengeFrame/Name"),
      (Label, bossName, "ChallengeFrame/BossName"), (Button, challengeBtn, "ChallengeFrame/Button_Challenge"),
      (Node, plunderFrame, "PlunderFrame"), (Label, dimensionName2, "PlunderFrame/Name"), (RewardLine, yield),
      (Label, rewardValue, "PlunderFrame/yield/Count"), (Button, plunderBtn, "PlunderFrame/Button_Plunder"),
      (Label, quota, "PlunderFrame/Button_Plunder/Text_Value"),
      (Node, notification, "PlunderFrame/Button_Plunder/Notify"),
      (LevelButton, developBtn, "PlunderFrame/Button_Develop"), (LockCover, mask))
  ROWS((ItemWiget, itemList))
  PARTS((Label, leftQuota), (Button, plunderAllBtn))

  void redraw() override {
    leftQuota->setText(quotaLine(entriesOf(mode)));
    int32 plunders = 0;
    itemList.fill(tables().GetDimensionPlunderDatas(),
                  [&](ItemWiget& row, const DimensionPlunderData& dimension) {
                    auto own = store().GetDimensionPlunder(dimension.Id);
                    row.mapIcon->setSprite("UI_DimensionPlunder", dimension.IconImg);
                    row.mapIcon->node().opacity = own ? 1 : 0.45f;
                    row.challengeFrame->setActive(!own);
                    row.plunderFrame->setActive(own != nullptr);
                    if (own)
                      drawPlunder(row, dimension, own->Level);
                    else
                      drawChallenge(row, dimension);
                    showOpenCondition(*row.mask, dimension.OpenStageNo);
                    if (own) plunders += plundersOf(dimension.Id).left();
                  });
    plunderAllBtn->setInteractable(plunders > 0);
  }

  static void drawChallenge(ItemWiget& row, const DimensionPlunderData& dimension) {
    row.bossImg->setSprite("UI_MonsterImg", dimension.BossImg);
    row.dimensionName->setText(
        formatText("[{0}] {1}", GetText("TEXT_DIFFICULTY", dimension.Id), GetText(dimension.NameAlias)));
    if (const CreatureData* boss = tables().GetCreature(dimension.BossId))
      row.bossName->setAlias(boss->NameAlias);
    showUsable(*row.challengeBtn, entriesOf(mode).left() > 0);
    row.challengeBtn->clicked = [battle = dimension.BattleId] { enterChallenge(mode, battle); };
  }

  static void drawPlunder(ItemWiget& row, const DimensionPlunderData& dimension, int32 level) {
    const int32 id = dimension.Id;
    const Quota plunders = plundersOf(id);
    const auto [least, most] = plunderRange(dimension, level);
    row.dimensionName2->setText(formatText("[Lv.{0}] {1}", level, GetText(dimension.NameAlias)));
    row.yield->showKind({ItemType::GROCERY, stones().itemId});
    row.rewardValue->setText(formatText("{0} ~ {1}", least, most));
    row.quota->setText(formatText("{0}/{1}", plunders.left(), plunders.full()));
    row.notification->setActive(plunders.left() > 0);
    showUsable(*row.plunderBtn, plunders.left() > 0);
    row.plunderBtn->clicked = [&row, id] {
      plunder(*row.plunderBtn, [id] { player().PlunderDimensionResources(id); });
    };
    row.developBtn->show(developStep(dimension, level), LevelButton::WhenPoor::Tell);
    row.developBtn->onHold([id](int count) { player().DevelopDimension(id, count); }, row.mapIcon->node(),
                           "UIEffect/MagicEnchantYellow");
  }
};

COMPONENT(UIContentsDimensionPlunder)

}  // namespace
