#include "ui/shop/DrawLevels.h"

#include "app/Amounts.h"
#include "app/Items.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "player/PlayerAccess.h"
#include "player/shop/DrawKinds.h"
#include "player/shop/Summons.h"
#include "ui/shared/RewardFlight.h"
#include "widgets/ItemSlot.h"
#include "widgets/StandOut.h"

namespace {

// Returns the text of "TEXT_WEAPON_DRAW_LEVEL", for example.
std::string titleOf(DrawType kind, std::string_view window) {
  constexpr std::string_view prefix = "DRAW_";
  return GetText(formatText("TEXT_{0}_DRAW_{1}", nameOf(kind).substr(prefix.size()), window));
}

// Returns the picture of something with this grade.
const Sprite* iconOf(DrawType kind, ItemGrade grade) {
  auto among = [&](auto rows, auto isDrawn) {
    const auto* row = rows.first([&](auto& row) { return row.Grade == grade && isDrawn(row); });
    return row ? slotOf(*row).icon : nullptr;
  };
  if (kind == DrawType::DRAW_SKILL)
    return among(tables().GetSkillGroups(SkillType::ACTIVE, CreatureType::KNIGHT),
                 [](const SkillData& skill) { return skill.GroupId > 0; });
  const EquipmentType slot = drawKindOf(kind)->slot;
  return among(tables().GetEquipmentData(slot), [](auto&) { return true; });
}

class EquipmentDrawProb : public StackPopup {
 public:
  void SetData(DrawType kind) {
    drawType_ = kind;
    turnTo(drawLevelOf(kind));
  }

 private:
  PARTS((Label, levelInfo), (Button, leftBtn), (Button, rightBtn), (Node, mine))
  ROW(ItemWiget, (Image, icon, "Icon"), (Label, grade, "Grade"), (Label, prob, "Prob"))
  ROWS((ItemWiget, itemList))

  void created() override {
    leftBtn->clicked = [this] { turnTo(curLevel_ - 1); };
    rightBtn->clicked = [this] { turnTo(curLevel_ + 1); };
  }

  void turnTo(int32 level) {
    curLevel_ = std::clamp(level, 0, lastDrawLevelOf(drawType_));
    dirty();
  }

  void redraw() override {
    levelInfo->setText(formatText("{0} {1}", titleOf(drawType_, "LEVEL"), curLevel_ + 1));
    mine->setActive(curLevel_ == drawLevelOf(drawType_));
    itemList.fill(static_cast<int>(ItemGrade::GRADE_End), [this](ItemWiget& row, int i) {
      const auto grade = static_cast<ItemGrade>(i);
      const double odds = oddsOf(drawType_, curLevel_, grade);
      row.icon->setSprite(iconOf(drawType_, grade));
      row.grade->setText(GetItemGradeChar(grade));
      standOut(*row.grade, GetGradeColor(grade));
      row.prob->setText(formatText("{0:0.0000}%", odds));
      row.node().opacity = odds > 0 ? 1 : 0.4f;
    });
  }

  DrawType drawType_ = DrawType::DRAW_WEAPON;
  int32 curLevel_ = 0;
};

class EquipmentDrawReward : public StackPopup {
 public:
  void SetData(DrawType kind) {
    drawType_ = kind;
    dirty();
  }

 private:
  PARTS((Label, title, "Window/Title"), (Image, picture))
  ROW(ItemWiget, (Node, levelActivation, "LevelIcon/Activate"), (Label, drawLevel, "LevelIcon/Level"),
      (Label, draws), (Button, rewardBtn, "Button_Reward"), (Image, rewardIcon, "Button_Reward/Image"),
      (Label, rewardValue, "Button_Reward/Text_Count"), (Node, completed, "Button_Reward/Completed"),
      (Node, locked, "Button_Reward/Locked"))
  ROWS((ItemWiget, itemList))

  void redraw() override {
    title->setText(titleOf(drawType_, "GIFT"));
    picture->setSprite("UI_Summon", nameOf(drawType_));
    itemList.fill(lastDrawLevelOf(drawType_), [this](ItemWiget& row, int i) { draw(row, i + 1); });
  }

  void draw(ItemWiget& row, int32 level) {
    const AchievementData& step = *drawLevelStep(drawType_, level);
    const REWARD_STATE state = giftState(drawType_, level);
    const bool claimable = state == REWARD_STATE::COMPLETED;
    row.drawLevel->setText(std::to_string(level + 1));
    row.draws->setText(
        GetText("TEXT_DRAW_GIFT_SUMMONS",
                formatText("\n<size=32><color=#ffffff>{0}</color></size>", ToMoneyString(step.RepeatCount))));
    row.levelActivation->setActive(state != REWARD_STATE::NOT_YET);
    row.completed->setActive(state == REWARD_STATE::FINISHED);
    row.locked->setActive(state == REWARD_STATE::NOT_YET);
    row.rewardIcon->node().setActive(claimable);
    row.rewardIcon->setSprite(GetItemIconSprite(step.Reward.ItemType, step.Reward.DataId));
    row.rewardValue->setText(claimable ? ToMoneyString(step.Reward.Value) : "");
    row.rewardBtn->setInteractable(claimable);
    row.rewardBtn->clicked = [this, &row, level, id = step.Id, gift = step.Reward] {
      if (giftState(drawType_, level) != REWARD_STATE::COMPLETED) return;
      player().GiveAchievementReward(id, 1);
      showRewardFlight(gift, row.rewardBtn->node().canvasPosition());
    };
  }

  DrawType drawType_ = DrawType::DRAW_WEAPON;
};

}  // namespace

void showDrawOdds(DrawType kind) {
  PopupManager::Instance->ShowPopup<EquipmentDrawProb>("EquipmentDrawProb")->SetData(kind);
}

void showDrawGifts(DrawType kind) {
  PopupManager::Instance->ShowPopup<EquipmentDrawReward>("EquipmentDrawReward")->SetData(kind);
}

COMPONENT(EquipmentDrawProb)
COMPONENT(EquipmentDrawReward)
