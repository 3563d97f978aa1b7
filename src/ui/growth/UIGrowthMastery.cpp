// The masteries of the active deck, and below them the selected one.
#include "engine/Templates.h"
#include "engine/widgets/Slider.h"
#include "player/PlayerAccess.h"
#include "player/growth/LevelStep.h"
#include "player/growth/Levels.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/GrowthEffects.h"
#include "ui/shared/GrowthPanel.h"
#include "ui/shared/OpenCondition.h"
#include "ui/shared/PricePopup.h"
#include "widgets/LockCover.h"
#include "widgets/TabStrip.h"

namespace {

std::string bonusText(const MasteryData& node, const LevelStep& step) {
  using enum AbilityType;
  constexpr AbilityType inWholeNumbers[] = {DAMAGE, HP, CRITICAL_DAMAGE, SKILL_DAMAGE, GOLD, EXP};
  AbilityFormat format;
  if (std::ranges::count(inWholeNumbers, node.AbilityType) == 0) {
    format.number = "N1";
    if (step.level < 1) format.step = "0% -> <color=#7dffa0>{1}</color>";
  }
  return abilityText({node.AbilityType, AbilityFormulaType::SUM, step.value}, format, step.next);
}

// The picture, name and level of a mastery, in the tree and in the detail frame.
class MasteryNode : public View {
 public:
  void show(const MasteryData& node, const LevelStep& step) {
    icon->setSprite("UI_Mastery", node.IconImg);
    mask->setActive(step.level < 1);
    name->setAlias(node.NameAlias);
    slider->setValue(step.partDone());
    level->setText(formatText("{0}/{1}", step.level, step.highest));
  }

  PARTS((Image, icon))

 private:
  PARTS((Node, mask), (Label, name), (Slider, slider), (Label, level, "slider/Text"))
};

class UIGrowthMastery : public GrowthPanel {
  ROW(AbilityWidget, (MasteryNode, face, ""), (Button, actionBtn, ""), (Node, chosen), (Node, closed))
  struct ItemWiget : Row {
    ROWS((AbilityWidget, abilityList, ""))
  };
  ROWS((ItemWiget, itemList))
  PARTS((Label, masteryPoint), (TabStrip, pageBtns), (Button, resetBtn), (Node, hint), (Label, nextPoints),
        (MasteryNode, levelUpFrame), (Label, selectedAbility), (LockCover, selectedWholeMask),
        (Button, levelUpBtn), (Button, maxLevelUpBtn), (Button, btnHideLevelUpFrame))

  int32 selectedGroupId_ = 0, selectedDataId_ = 0;  // 0: none
  Lease levelUpEffect_;

  void created() override {
    describe({.opensAt = "CONTENTS_LIMIT_FOR_MASTERY"});
    listen(Player::OnMasteryPointReset, [this] { select(0, 0); });
    btnHideLevelUpFrame->clicked = [this] { select(0, 0); };
    levelUpBtn->clicked = [this] { levelUp(false); };
    maxLevelUpBtn->clicked = [this] { levelUp(true); };
    pageBtns->chosen = [this](int deck) {
      player().UpdateMasteryDeck(deck);
      select(0, 0);
    };
    resetBtn->clicked = [] {
      PricePopup::ask("ResetMastery", {.price = player().GetMasteryResetPrice(),
                                       .confirmed = [] { player().ResetMastery(); }});
    };
  }

  void select(int32 groupId, int32 dataId) {
    levelUpEffect_.end();
    selectedGroupId_ = groupId;
    selectedDataId_ = dataId;
    dirty();
  }

  void levelUp(bool maxTry) {
    if (player().LevelUpMastery(selectedGroupId_, selectedDataId_, maxTry))
      levelUpEffect_ = CreateEffectFromObjectPool(levelUpFrame->icon->node(), "UIEffect/MagicEnchantGreen",
                                                  enchantSeconds);
  }

  void updateItemList() override {
    masteryPoint->setText(
        GetText("TEXT_NAMED_NUMBER", GetText("TEXT_MASTERY_POINT"), player().GetCurrentMasteryPoint()));
    const std::string next =
        leagueRankText((account().MaxStageNo / stagesPerMasteryPoint + 1) * stagesPerMasteryPoint);
    nextPoints->setText(next.empty() ? "" : GetText("TEXT_NEXT_MASTERY_POINTS", next));
    pageBtns->choose(account().MasteryDeckIndex);
    itemList.fill(tables().GetMasteryCount(), [this](ItemWiget& row, int place) {
      row.abilityList.fill(tables().GetMasteryDatas(place + 1),
                           [this](AbilityWidget& widget, const MasteryData& node) { show(widget, node); });
    });
    const MasteryData* selected = tables().GetMasteryData(selectedGroupId_, selectedDataId_);
    hint->setActive(!selected);
    levelUpFrame->node().setActive(selected);
    if (selected) showSelected(*selected);
  }

  void show(AbilityWidget& widget, const MasteryData& node) {
    const LevelStep step = masteryStep(node);
    widget.face->show(node, step);
    widget.chosen->setActive(node.GroupId == selectedGroupId_ && node.Id == selectedDataId_);
    widget.closed->setActive(step.refused);
    widget.actionBtn->clicked = [this, group = node.GroupId, id = node.Id] { select(group, id); };
  }

  void showSelected(const MasteryData& node) {
    const LevelStep step = masteryStep(node);
    levelUpFrame->show(node, step);
    selectedAbility->setText(bonusText(node, step));
    levelUpBtn->setInteractable(!step.isAtMaximum());
    maxLevelUpBtn->setInteractable(!step.isAtMaximum());
    if (step.refused)
      selectedWholeMask->lock(GetText("TEXT_MASTERY_OPEN_CONDITION", node.PrecedingGroupLevel));
    else
      selectedWholeMask->open();
  }
};

}  // namespace

COMPONENT(MasteryNode)
COMPONENT(UIGrowthMastery)
