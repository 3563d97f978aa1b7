#include "app/Items.h"
#include "engine/Templates.h"
#include "engine/widgets/Slider.h"
#include "player/ContentsNotification.h"
#include "player/PlayerAccess.h"
#include "player/equipment/SkillGrowth.h"
#include "ui/shared/GrowthPanel.h"
#include "ui/shared/OpenCondition.h"
#include "ui/skills/DeckView.h"
#include "ui/skills/SkillDetailPopup.h"
#include "ui/skills/SkillTranscendResultsPopup.h"
#include "ui/skills/StarRow.h"
#include "widgets/ItemFrame.h"
#include "widgets/TabStrip.h"

namespace {

// All skills of one type, and the choice of their deck.
class SkillPanel : public GrowthPanel {
 protected:
  void setUp(SkillType type, const Descriptor& panel) {
    skillType_ = type;
    describe(panel);
    deckList->chosen = [type](int deck) { equipDeck(type, deck); };
  }

  void updateItemList() override {
    deckList->choose(chosenDeck(store(), skillType_));
    itemList.fill(heroSkills(skillType_), [](ItemWiget& row, const SkillData* skill) { draw(row, *skill); });
  }

 private:
  PARTS((TabStrip, deckList))
  ROW(ItemWiget, (Button, detailBtn), (ItemFrame, icon), (Label, title), (StarRow, stars), (Node, mask),
      (Label, lockedText), (Node, notification), (Node, equipped), (Node, forSale))
  ROWS((ItemWiget, itemList))

  static void draw(ItemWiget& row, const SkillData& skill) {
    const Ref<SkillProperty> owned = store().GetSkill(skill.SkillType, CreatureType::KNIGHT, skill.GroupId);
    ItemSlot slot = slotOf(skill);
    const bool locked = !isWithinReach(skill);
    slot.count = locked ? "" : formatText("Lv.{0}", owned ? owned->Level : 0);
    row.icon->show(slot, !owned);
    row.title->setAlias(skill.NameAlias);
    row.stars->show(owned ? owned->TranscendenceLevel : 0);
    row.notification->setActive(canTranscend(skill));
    row.equipped->setActive(player().IsEquippedSkill(skill.SkillType, skill.GroupId));

    row.forSale->setActive(!owned && !locked);
    row.mask->setActive(locked);
    row.lockedText->setText(howToGet(skill));
    row.detailBtn->setInteractable(!locked);
    row.detailBtn->clicked = [type = skill.SkillType, id = skill.GroupId] {
      SkillDetailPopup::Show(type, id);
    };
  }

  // Returns how to get the skill: active skills are summoned, and passive ones can be bought from a certain
  // stage on.
  static std::string howToGet(const SkillData& skill) {
    if (skill.SkillType == SkillType::ACTIVE) return GetText("TEXT_SUB_MENU_SHOP_SUMMON");
    return openConditionText(stageOfPassiveSkill(skill.GroupId), "TEXT_LEAGUE_OPEN_CONDITION");
  }

  SkillType skillType_ = SkillType::ACTIVE;
};

class UISkillSkill : public SkillPanel {
  PARTS((Button, transcendAll), (Slider, skillLevelSlider), (Label, sliderText, "skillLevelSlider/Text"),
        (Label, totalSkillLevel), (Label, skillCooltimeDown))

  void created() override {
    setUp(SkillType::ACTIVE, {.help = "skill"});
    transcendAll->clicked = [] {
      const std::vector<SkillTranscendResult> results = player().TranscendSkillAll(SkillType::ACTIVE);
      if (!results.empty()) SkillTranscendResultsPopup::Show(results);
    };
  }

  void updateItemList() override {
    SkillPanel::updateItemList();
    transcendAll->setInteractable(ContentsNotification::Instance->IsContentsAvailable(
        NotificationType::SKILL_ACTIVE_TRANSCENDENCE_AVAILABLE));
    updateIntegerationLevel();
  }

  // Shows how many transcendence steps all skills have taken together. The more there are, the sooner skills
  // can be cast again.
  void updateIntegerationLevel() {
    const int32 sum = player().GetTotalSkillLevel();
    const SkillIntegrationLevelData* tier = tables().GetSkillIntegrationLevelData(sum);
    const int32 level = tier ? tier->Id : 0;
    const SkillIntegrationLevelData* next = tables().GetSkillIntegrationLevelDataById(
        std::min(level + 1, tables().GetMaxSkillIntegrationLevel()));
    const int32 goal = next ? next->LevelSum : 0;
    skillLevelSlider->setValue(static_cast<float>(sum) / static_cast<float>(std::max(goal, 1)));
    sliderText->setText(formatText("{0} / {1}", sum, goal));
    totalSkillLevel->setText(GetText("TEXT_BLESS_SKILL_TOTAL_LEVEL", level));
    skillCooltimeDown->setText(
        GetText("TEXT_BLESS_SKILL_COOLTIME_DOWN", whole(tier ? tier->CooltimeReduction : 0)));
  }
};

class UISkillPassiveSkill : public SkillPanel {
  PARTS((DeckView, deck))

  void created() override {
    setUp(SkillType::PASSIVE, {.opensAt = "CONTENTS_LIMIT_FOR_PASSIVE_SKILL",
                               .paysWith = groceries("ITEM_ADVANCED_SOUL_POWDER", 0),
                               .help = "passive_skill"});
  }

  void updateItemList() override {
    SkillPanel::updateItemList();
    deck->show(store(), SkillType::PASSIVE);
  }
};

}  // namespace

COMPONENT(UISkillSkill)
COMPONENT(UISkillPassiveSkill)
