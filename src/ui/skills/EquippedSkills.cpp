#include "ui/skills/EquippedSkills.h"

#include "app/Items.h"
#include "app/SoundManager.h"
#include "battle/Battle.h"
#include "battle/Soldier.h"
#include "engine/Templates.h"
#include "player/equipment/SkillSlots.h"
#include "ui/main/Navigation.h"
#include "ui/skills/DeckView.h"
#include "widgets/ItemSlot.h"

namespace {

constexpr int slotCount = DeckView::slotCount, deckCount = DeckView::deckCount;
constexpr Color white = Color::rgb(0xffffff), casting = Color::rgb(0xffeb04), chosen = Color::rgb(0xfff000);

int32 skillIn(int slot) {
  return skillInSlot(store(), SkillType::ACTIVE, account().ActionSkillDeckIndex, slot);
}

}  // namespace

void EquippedSkills::created() {
  itemList.fill(slotCount, [this](ItemWiget& slot, int i) {
    slot.actionBtn->clicked = [this, i] { useSkill(i); };
    slot.toggleBtn->clicked = [this, i] { toggleSlot(i); };
  });
  deckList.fill(deckCount, [this](DeckButton& deck, int i) {
    deck.text->setText(std::to_string(i + 1));
    deck.button->clicked = [this, i] { chooseDeck(i); };
  });
  autoSkillOn->clicked = [this] { changeAutoMode(false); };
  autoSkillOff->clicked = [this] { changeAutoMode(true); };
  skillShortCut->clicked = [] {
    if (mayOpenMenuOrToast()) player().InvokeContentsOpen(NotificationType::SKILL_SLOT_OPEN);
  };
  presetShortCut->clicked = [] {
    if (mayOpenMenuOrToast()) openPopup("PresetSelectPopup");
  };
  redrawOn(Battle::OnBattleChanged);
  changeAutoMode(DataGame::Instance->clientStoredData.AutoSkill);
}

void EquippedSkills::redraw() {
  itemList.fill(slotCount, [this](ItemWiget& slot, int i) {
    drawLock(slot, i);
    drawSkill(slot, i);
  });
  deckList.fill(deckCount, [](DeckButton& deck, int i) {
    bool inUse = i == account().ActionSkillDeckIndex;
    deck.button->setInteractable(!inUse);
    deck.text->color = inUse ? chosen : white;
    deck.text->node().dim = 1;  // keep the chosen deck's number bright
  });
}

// The lock is only a picture: a skill in a locked slot can be cast.
void EquippedSkills::drawLock(ItemWiget& slot, int index) {
  const bool locked = !isSkillSlotOpen(index);
  slot.lockImg->setActive(locked);
  slot.levelLimit->setText(locked ? slotCondition(index) : "");
}

void EquippedSkills::drawSkill(ItemWiget& slot, int index) {
  int32 group = skillIn(index);
  const SkillData* skill =
      group ? tables().GetSkillData(SkillType::ACTIVE, CreatureType::KNIGHT, group) : nullptr;
  slot.frame->setSprite("UI_Common", skill ? GetItemFrameName(skill->Grade) : "Well");
  slot.iconImg->node().setActive(skill);
  slot.toggleBtn->node().setActive(skill);
  if (!skill) {
    slot.mask->amount = 0;
    slot.remainedTime->setText("");
    return slot.activation->setActive(false);
  }
  slot.iconImg->setSprite("UI_SkillIcon", skill->IconImg);
  bool automatic = player().IsSkillSlotEnabled(SkillType::ACTIVE, index);
  slot.on->setActive(automatic);
  slot.off->setActive(!automatic);
}

void EquippedSkills::frame() {
  const Soldier* hero = Battle::Instance->GetCharacter();
  if (!hero) return;
  for (int i = 0; i < slotCount; ++i)
    if (int32 group = skillIn(i))
      if (const SkillInfo* skill = hero->GetSkillInfo(group))
        drawClock(itemList[static_cast<std::size_t>(i)], *skill);
}

// Shows how long the cast continues, or how long it takes until the next one.
void EquippedSkills::drawClock(ItemWiget& slot, const SkillInfo& skill) {
  const SkillData& row = *skill.skillData;
  bool active = skill.activated || skill.hitSkillInstanceId > 0;
  float left = active ? row.Duration - skill.activationTime : row.Cooltime - skill.passedTime;
  slot.activation->setActive(active);
  slot.mask->amount = active || left <= 0 ? 0 : left / row.Cooltime;
  slot.remainedTime->setText(left < 0.1f ? "" : formatText("{0:0.0}s", left));
  slot.remainedTime->color = active ? casting : white;
}

void EquippedSkills::changeAutoMode(bool autoMode) {
  DataGame::Instance->clientStoredData.AutoSkill = autoMode;
  DataGame::Instance->SaveClientStoredData();
  autoSkillOn->node().setActive(autoMode);
  autoSkillOff->node().setActive(!autoMode);
}

void EquippedSkills::useSkill(int index) {
  if (!Battle::Instance->InBattle()) return toast("TEXT_NOT_IN_COMBAT");
  ItemWiget& slot = itemList[static_cast<std::size_t>(index)];
  int32 group = skillIn(index);
  if (group == 0 || slot.activation->active() || slot.mask->amount > 0) return;
  Soldier* hero = Battle::Instance->GetCharacter();
  if (hero && hero->UseSkill(group))
    CreateEffectFromObjectPool(slot.node(), "UIEffect/MagicCircleBlastYellow", 2.1);
}

void EquippedSkills::toggleSlot(int index) {
  player().ToggleSkillSlotEnabled(SkillType::ACTIVE, index);
  toast("TEXT_SKILL_SLOT_AUTO_TRIGGER_STATE", index + 1,
        player().IsSkillSlotEnabled(SkillType::ACTIVE, index) ? "ON" : "OFF");
}

void EquippedSkills::chooseDeck(int index) {
  if (!mayOpenMenuOrToast()) return;
  equipDeck(SkillType::ACTIVE, index);
  SoundManager::Instance->PlaySFX("SOUND_SFX_EQUIP");
}

COMPONENT(EquippedSkills)
