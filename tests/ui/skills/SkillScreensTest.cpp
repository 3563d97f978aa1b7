#include "app/Amounts.h"
#include "engine/widgets/Button.h"
#include "player/PlayerAccess.h"
#include "support/RunningGame.h"
#include "ui/skills/DeckView.h"

namespace {

int32 inSlot(int slot, SkillType type = SkillType::ACTIVE) {
  return skillInSlot(store(), type, chosenDeck(store(), type), slot);
}

}  // namespace

TEST(SkillScreens, buildADeckAndAPreset) {
  RunningGame game;
  game->play(
      "arrive; give SKILL 1 4; give SKILL 3 1; give SKILL 6 1; tap btnMainMenu; tap menuObjList/SKILL");

  // Four copies are enough to transcend a skill twice. A damage skill needs no slot, so its window has no
  // button to equip it.
  game->play("tap transcendAll");
  EXPECT_NE(game->text("SkillTranscendResultsPopup/line").find("Transcendence 1 → Transcendence 3"),
            std::string::npos);
  game->play("back; tap itemList/row/detailBtn; await damageSkillDesc");
  EXPECT_FALSE(game->find("equipBtn"));
  EXPECT_EQ(game->text("descText").find("(0 per second)"), std::string::npos);
  const double damage = skillValue(*tables().GetSkillData(SkillType::ACTIVE, CreatureType::KNIGHT, 1), 0,
                                   store().GetSkill(SkillType::ACTIVE, CreatureType::KNIGHT, 1)->Level);
  EXPECT_NE(game->text("descText").find(amountText(damage) + " damage"), std::string::npos);

  // A tap on a locked slot does nothing. A tap on a slot with a skill only empties the slot.
  game->play("tap rightArrowBtn; tap equipBtn; tap EquipSkillPopup/slot#1; tap EquipSkillPopup/slot");
  EXPECT_EQ(inSlot(0), 3);
  EXPECT_EQ(inSlot(1), 0);
  game->play("tap rightArrowBtn; tap equipBtn; tap EquipSkillPopup/slot");
  EXPECT_EQ(inSlot(0), 0);
  game->play("tap EquipSkillPopup/slot; await unequipBtn; back");
  EXPECT_EQ(inSlot(0), 6);

  // A preset remembers the deck.
  game->play("tap btnDecks; tap SkillChangePopup/row#2/Button_Equip; back; back");
  game->play("tap presetShortCut; tap presetBtns/preset2");
  EXPECT_EQ(account().ActionSkillDeckIndex, 0);
  game->play("tap presetBtns/preset1; back");
  EXPECT_EQ(account().ActionSkillDeckIndex, 2);

  // From a certain stage on, passive skills can be bought with soul powder.
  game->play(
      "stage PASSIVE_SKILL; arrive; give ITEM_ADVANCED_SOUL_POWDER 60; tap btnMainMenu; tap "
      "SKILL_PASSIVE_SKILL");
  EXPECT_FALSE(game.isOn("UISkillPassiveSkill/row#2/detailBtn"));
  game->tap("UISkillPassiveSkill/deck2");
  EXPECT_EQ(account().PassiveActionSkillDeckIndex, 1);
  EXPECT_EQ(account().ActionSkillDeckIndex, 2);
  game->play("tap UISkillPassiveSkill/row/detailBtn; tap purchaseBtn; tap transcendenceBtn");
  game->play("tap equipBtn; tap EquipSkillPopup/slot#4");
  EXPECT_EQ(inSlot(4, SkillType::PASSIVE), 1);
  EXPECT_EQ(store().GetSkill(SkillType::PASSIVE, CreatureType::KNIGHT, 1)->TranscendenceLevel, 2);
  EXPECT_EQ(groceries("ITEM_ADVANCED_SOUL_POWDER", 0).owned(), 0);

  // The missing powder arrives while the window is open, as if monsters had dropped it.
  EXPECT_FALSE(game.isOn("transcendenceBtn"));
  game->play("give ITEM_ADVANCED_SOUL_POWDER 200; wait 0.1");
  EXPECT_TRUE(game.isOn("transcendenceBtn"));

  // Passive skills have their own decks.
  game->play("back; tap btnDecks; tap PASSIVE; tap SkillChangePopup/row#2/Button_Equip");
  EXPECT_EQ(account().PassiveActionSkillDeckIndex, 2);

  // A preset contains nine choices, and each can be changed in the window for presets.
  game->play("stage JEWEL_OPEN; arrive; tap presetShortCut; tap presetBtns/preset3; wait 0.1");
  for (Node* section : game->await("PresetSelectPopup/content").children())
    section->child("ButtonLayout")->children().at(1)->get<Button>()->click();
  const PresetConfigProperty saved = *store().GetOrCreatePresetConfig(account().CurrentPreset);
  for (const uint8 choice : {saved.ActiveSkillDeck, saved.PassiveSkillDeck, saved.MasteryDeck,
                             saved.AssistOptionPage, saved.AdvancedAssistOptionPage, saved.JewelRubyPreset,
                             saved.JewelEmeraldPreset, saved.JewelSapphirePreset, saved.JewelTopazPreset})
    EXPECT_EQ(choice, 1);
}
