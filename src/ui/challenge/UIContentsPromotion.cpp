// The ranks of warriors, rogues and lancers. The player wins the ranks of each group one after the other by
// beating their champions, and may try as often as they like.
#include "app/Amounts.h"
#include "app/Items.h"
#include "engine/Templates.h"
#include "engine/widgets/ScrollView.h"
#include "player/quests/QuestState.h"
#include "ui/challenge/ChallengeParts.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/RewardFlight.h"
#include "widgets/TabStrip.h"
#include "widgets/UICharacterWidget.h"

namespace {

const CreatureData* championOf(const MilitaryRankData& rank) {
  return rank.BossList.empty() ? nullptr : tables().GetCreature(rank.BossList[0]);
}

std::string bonusOf(const MilitaryRankData& rank) {
  if (rank.FormulaType > AbilityFormulaType::AMPLIFIER) return {};
  const bool added = rank.FormulaType == AbilityFormulaType::SUM;
  return abilityText({rank.AbilityType, rank.FormulaType, rank.AbilityValue},
                     {.sign = added ? "+" : "",
                      .number = "N0",
                      .percent = added ? AbilityFormat::Percent::Never : AbilityFormat::Percent::Always});
}

class UIContentsPromotion : public View {
 public:
  void created() override {
    menuList->chosen = [this](int) { dirty(); };
  }
  void shown() override { soughtRank_ = 0; }

 private:
  ROW(ItemWiget, (Image, iconImg), (Label, title, "Title"), (Label, ability), (Node, completed, "Completed"),
      (Button, rewardBtn, "Button_Reward"), (Image, rewardIcon, "Button_Reward/Icon"),
      (Label, reward, "Button_Reward/Text_Value"), (Node, mask, "Button_Dim"),
      (Button, challengeBtn, "Button_Challenge"))
  ROWS((ItemWiget, itemList))
  PARTS((TabStrip, menuList), (ScrollView, scroll), (UICharacterWidget, champion), (Label, championName),
        (Label, championBonus), (Label, ranksWon))

  int32 soughtRank_ = 0;  // the achievement of the rank that the list has scrolled to

  void redraw() override {
    markWaitingRewards();
    const int32 group = menuList->current() + 1;
    const TableRows<MilitaryRankData> ranks = tables().GetMilitaryRanks(group);
    if (ranks.empty()) return;
    const MilitaryRankData* next = tables().GetMilitaryRank(group, player().GetNextPromotionId(group));
    const Node* toDo = nullptr;
    int32 toDoId = 0;
    itemList.fill(ranks, [&](ItemWiget& row, const MilitaryRankData& rank) {
      drawRank(row, rank, &rank == next);
      if (toDo || (&rank != next && !isReached(rank.AchievementId))) return;
      toDo = &row.node();
      toDoId = rank.AchievementId;
    });
    // Scrolls to the first rank with a reward to claim or a champion to beat, but only if it is another rank
    // than before, or if the page has just opened.
    if (std::exchange(soughtRank_, toDoId) != toDoId && toDo) scroll->show(*toDo);

    const MilitaryRankData& shown = next ? *next : ranks[ranks.size() - 1];
    ranksWon->setText(formatText("{0}/{1}", (next ? next : ranks.end()) - ranks.begin(), ranks.size()));
    championBonus->setText(bonusOf(shown));
    if (const CreatureData* creature = championOf(shown)) {
      championName->setAlias(creature->NameAlias);
      champion->ChangeSkinForCreature(creature->Id, UICharacterWidget::Facing::Right);
    }
  }

  void markWaitingRewards() {
    for (int32 group = 1; group <= std::ssize(menuList->tabs); ++group)
      menuList->tabs[static_cast<std::size_t>(group - 1)].node().find("Notify")->setActive(
          std::ranges::any_of(tables().GetMilitaryRanks(group),
                              [](const auto& rank) { return isReached(rank.AchievementId); }));
  }

  static void drawRank(ItemWiget& row, const MilitaryRankData& rank, bool isNext) {
    if (const CreatureData* creature = championOf(rank)) {
      row.iconImg->setSprite("UI_PromotionClass", creature->LeftHand);
      row.title->setAlias(creature->NameAlias);
    }
    row.ability->setText(bonusOf(rank));

    const bool won = store().GetAchievement(rank.AchievementId) != nullptr;
    const bool waiting = isReached(rank.AchievementId);
    row.mask->setActive(!waiting && !isNext);
    row.mask->opacity = won ? 0.65f : 1;
    row.completed->setActive(won && !waiting);
    row.rewardBtn->node().setActive(waiting);
    row.challengeBtn->node().setActive(!won);
    row.challengeBtn->setInteractable(isNext);
    row.challengeBtn->clicked = [battle = rank.BattleId] {
      enterChallenge(BattleContentsType::PROMOTION, battle);
    };

    const AchievementData* prize = tables().GetAchievementData(rank.AchievementId, 0);
    if (!prize) return;
    row.rewardIcon->setSprite(GetItemIconSprite(prize->Reward.ItemType, prize->Reward.DataId));
    row.reward->setText(ToMoneyString(prize->Reward.Value));
    row.rewardBtn->clicked = [&row, id = prize->Id, reward = prize->Reward] {
      if (!isReached(id)) return;
      player().GiveAchievementReward(id, 1);
      showRewardFlight(reward, row.rewardBtn->node().canvasPosition());
    };
  }
};

COMPONENT(UIContentsPromotion)

}  // namespace
