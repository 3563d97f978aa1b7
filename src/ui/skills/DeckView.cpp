#include "ui/skills/DeckView.h"

#include "app/Items.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "player/equipment/SkillSlots.h"

int32 chosenDeck(const PropertyStorage& owner, SkillType type) {
  if (!owner.UserProp) return 0;
  return type == SkillType::PASSIVE ? owner.UserProp->PassiveActionSkillDeckIndex
                                    : owner.UserProp->ActionSkillDeckIndex;
}

int32 skillInSlot(const PropertyStorage& owner, SkillType type, int32 deck, int slot) {
  Ref<ActionSkillDeckProperty> record = owner.GetActionSkillDeck(type, deck);
  return record && slot < std::ssize(record->SkillIdList)
             ? record->SkillIdList[static_cast<std::size_t>(slot)]
             : 0;
}

void equipDeck(SkillType type, int32 deck) {
  player().ChangeSkillDeck(type, deck);
  bool isEmpty = true;
  for (int slot = 0; slot < DeckView::slotCount; ++slot)
    isEmpty &= skillInSlot(store(), type, deck, slot) == 0;
  if (isEmpty) toast("TEXT_DECK_IS_EMPTY");
}

std::string slotCondition(int slot) {
  const int32 stage = stageOfSkillSlot(slot);
  const LeagueData* league = tables().GetLeague(stage);
  if (!league) return "";
  return formatText("[{0}]\n{1}", GetText(league->NameAlias),
                    GetText("TEXT_RANK", player().GetLeagueRank(stage)));
}

void DeckView::show(const PropertyStorage& owner, SkillType type, int32 deck) {
  slots.fill(slotCount, [&](ItemWiget& slot, int i) {
    const int32 group = skillInSlot(owner, type, deck, i);
    const SkillData* skill = group > 0 ? tables().GetSkillData(type, CreatureType::KNIGHT, group) : nullptr;
    slot.frame->setSprite("UI_Common", skill ? GetItemFrameName(skill->Grade) : "Well");
    slot.iconImg->node().setActive(skill);
    if (skill) slot.iconImg->setSprite("UI_SkillIcon", skill->IconImg);
    slot.title->setText(skill ? GetText(skill->NameAlias) : "");
    slot.removeIcon->setActive(skill && tapped);
    slot.lockImg->setActive(false);
    if (auto* button = slot.node().get<Button>()) button->clicked = [this, i] { tapped(i); };
  });
}

void DeckView::showLocks() {
  slots.fill(slotCount, [](ItemWiget& slot, int i) {
    slot.lockImg->setActive(!isSkillSlotOpen(i));
    slot.levelLimit->setText(slotCondition(i));
  });
}

COMPONENT(DeckView)
