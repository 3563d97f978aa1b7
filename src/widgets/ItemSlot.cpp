/*
 * Turns table rows and rewards into ItemSlots, and ItemSlots into nodes. The slotOf functions only
 * gather picture, grade, texts and effect, and CreateItemSlot then picks a template and fills
 * whichever parts it has. Effects are pooled nodes of their own, placed below the item.
 */
#include "widgets/ItemSlot.h"

#include "app/Amounts.h"
#include "app/DataGame.h"
#include "app/Items.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/art/Art.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"

// The icon is null without art or without an icon name. A count of 0 or less gives no text, so
// callers can pass 0 to hide it.
static ItemSlot drawn(const char* atlas, const std::string& icon, ItemGrade grade, int64 count) {
  Art* art = DataGame::Instance->engine().art;
  return {.icon = art && !icon.empty() ? art->find(atlas, icon) : nullptr,
          .grade = grade,
          .count = count > 0 ? formatText("x{0}", count) : "",
          .effect = highGradeEffect(grade)};
}

Node* CreateItemSlot(Node& parent, const ItemSlot& slot, bool usePool) {
  bool graded = slot.grade != ItemGrade::GRADE_None;
  // Things without a grade, such as the slots made from RewardData, use the common frame.
  std::string name = graded ? GetItemTemplateName(slot.grade) : "ItemFrame2";
  Node* node = usePool ? ObjectPool::Instance->GetObject(name, parent).get()
                       : parent.engine().templates->make(name, parent);
  if (!node) return nullptr;
  // Templates need not have all parts, so a missing one is skipped. A part with an empty text is
  // hidden, and shown again when a reused node gets a text.
  auto write = [node](const char* child, const std::string& text) {
    Node* part = node->child(child);
    if (!part) return;
    part->setActive(!text.empty());
    part->get<Label>()->setText(text);
  };
  if (Node* icon = node->child("ItemIcon")) icon->get<Image>()->setSprite(slot.icon);
  write("Grade", graded ? GetItemGradeChar(slot.grade) : "");
  write("Count", slot.count);
  write("Name", slot.name);
  // A pooled node may still show these marks from its last use.
  for (const char* mark : {"LineFrame_Activation", "Mask"})
    if (Node* part = node->child(mark)) part->setActive(false);
  if (!slot.effect.empty()) CreateEffectFromObjectPool(*node, slot.effect, 1.2);
  return node;
}

ItemSlot slotOf(const RewardData& reward) {
  return {.icon = GetItemIconSprite(reward.ItemType, reward.DataId),
          .count = "x" + ToMoneyString(reward.Value)};
}

ItemSlot slotOf(const EquipmentData& row, int64 count) {
  return drawn("UI_Equipment", row.IconImg, row.Grade, count);
}
ItemSlot slotOf(const SkillData& row, int64 count) {
  return drawn("UI_SkillIcon", row.IconImg, row.Grade, count);
}
ItemSlot slotOf(const CreatureData& hero, int64 count, bool useEffect) {
  ItemSlot slot = drawn("UI_HeroStanding", hero.IconImg, hero.Grade, count);
  // This replaces the effect that drawn has set by grade. Grades below 21 get none, 21 to 23 blue,
  // and 24 and above red.
  slot.effect = !useEffect || hero.Grade < ItemGrade::GRADE_21 ? ""
                : hero.Grade < ItemGrade::GRADE_24             ? "UIEffect/MagicEnchantBlue"
                                                               : "UIEffect/MagicEnchantRed";
  return slot;
}

ItemSlot rankerSlotOf(const EquipmentData& row, int32 enhancementStep) {
  // Only the icon is taken from slotOf, so a ranker's slot has no effect even at a high grade.
  return {.icon = slotOf(row).icon, .grade = row.Grade, .count = formatText("+{0}", enhancementStep)};
}
ItemSlot rankerSlotOf(const SkillData& row, int32 transcendenceLevel) {
  return {.icon = slotOf(row).icon,
          .grade = row.Grade,
          .count = formatText("+{0}", transcendenceLevel),
          .name = GetText(row.NameAlias)};
}

std::string highGradeEffect(ItemGrade grade) {
  return grade >= ItemGrade::GRADE_15 ? "UIEffect/gocha_highlevel_big" : "";
}

Lease CreateEffectFromObjectPool(Node& item, std::string_view effect, double seconds, float scale,
                                 Vec2 position) {
  Lease lease = ObjectPool::Instance->GetObject(effect, item);
  if (!lease) return lease;
  lease->position = position;
  // The factor multiplies the scale that the node comes with, so a scale of 1 leaves the effect at
  // its own size.
  lease->scale = lease->scale * scale;
  // With 0 seconds or less, no end is set here, and the caller has the returned lease to end it.
  if (seconds > 0) lease.endAfter(seconds);
  return lease;
}
