#include "battle/Battle.h"
#include "battle/Soldier.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "player/PlayerAccess.h"
#include "support/RunningGame.h"

namespace {

Node& slot(RunningGame& game, std::size_t index) {
  return *game->await("equippedSkills/itemList").children().at(index);
}
void press(Node& button) { button.get<Button>()->click(); }
std::string textOf(const Node& node, std::string_view path) { return node.child(path)->get<Label>()->text(); }

TEST(SkillBar, castsByHandShowsClocksAndKeepsItsSwitches) {
  RunningGame game("--account mid");
  game->play("fight");
  press(game->await("autoSkillOn"));
  game.restart();
  game->play("fight; await autoSkillOff; wait 3");

  Node& first = slot(game, 0);
  int32 group = store().GetActionSkillDeck(SkillType::ACTIVE, account().ActionSkillDeckIndex)->SkillIdList[0];
  SkillInfo& skill = *Battle::Instance->GetCharacter()->findSkill(group);
  const Image& cover = *first.child("Mask")->get<Image>();
  float cooltime = skill.skillData->Cooltime;

  // Even if a skill is switched off, it can be cast by hand.
  press(*first.child("ToggleBtn"));
  game->wait(0.1);
  EXPECT_FALSE(player().IsSkillSlotEnabled(SkillType::ACTIVE, 0));
  EXPECT_TRUE(first.child("ToggleBtn/Off")->active());
  skill.passedTime = cooltime;
  EXPECT_TRUE(game->comes([&] {
    press(first);
    return skill.passedTime < cooltime;
  }));

  ASSERT_TRUE(game->comes([&] { return cover.amount > 0; }));
  EXPECT_FALSE(first.child("Activation")->active());
  ASSERT_TRUE(game->comes([&] { return textOf(first, "Mask/Cooltime") == "2.5s"; }));
  EXPECT_NEAR(cover.amount, 2.5 / cooltime, 0.02);
  press(first);
  EXPECT_GT(skill.passedTime, cooltime - 3);

  // Decks can be changed during the hunt, but not in a challenge.
  const std::vector<Node*>& decks = game->await("equippedSkills/deckList").children();
  press(*decks.at(2));
  EXPECT_EQ(account().ActionSkillDeckIndex, 2);
  EXPECT_TRUE(game->comes([&] {
    bool warns = false;
    PopupManager::Instance->canvas(PopupManager::CanvasType::Top).eachBelow<Label>([&](Label& label) {
      warns |= label.isShown() && label.text() == GetText("TEXT_DECK_IS_EMPTY");
    });
    return warns;
  }));
  game->play("battle RAID; wait 3");
  press(*decks.at(0));
  EXPECT_EQ(account().ActionSkillDeckIndex, 2);
}

TEST(SkillBar, tellsWhenItsSlotsOpen) {
  RunningGame game("--account new");
  game->play("fight; wait 0.1");
  EXPECT_FALSE(slot(game, 0).child("Mask/Lock")->active());
  int32 opens = tables().ruleInt("SKILL_SLOT_2_OPEN_LEVEL_LIMIT");
  for (int32 stage : {opens - 1, opens}) {
    account().MaxStageNo = stage;
    Change();
    game->wait(0.1);
    EXPECT_EQ(slot(game, 1).child("Mask/Lock")->active(), stage < opens);
    EXPECT_EQ(textOf(slot(game, 1), "Mask/LevelLimit").starts_with("["), stage < opens);
    EXPECT_TRUE(slot(game, 2).child("Mask/Lock")->active());
  }
}

}  // namespace
