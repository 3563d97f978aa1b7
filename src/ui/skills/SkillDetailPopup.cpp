#include "ui/skills/SkillDetailPopup.h"

#include "app/Items.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "player/equipment/SkillGrowth.h"
#include "ui/skills/EquipSkillPopup.h"
#include "widgets/StandOut.h"

namespace {

constexpr int32 previous = -1, next = 1;
constexpr double pillarSeconds = 2.1;
constexpr float pillarScale = 0.5f;  // the effect is part of the icon, which is drawn at 1.8 times its size
constexpr Color enough = Color::rgb(0x7dffa0), tooFew = Color::rgb(0xff7a80);

const SkillData* find(SkillType type, int32 id) {
  return id > 0 ? tables().GetSkillData(type, CreatureType::KNIGHT, id) : nullptr;
}

std::string transcendenceText(int32 level) { return GetText("TEXT_TRANSCENDENCE_LEVEL_INFO", level); }

// Returns damage or healing per second, over the time from one cast to the next.
double perSecond(const SkillData& skill, double value) {
  const bool lasts =
      skill.ActionType != SkillActionType::INSTANT && skill.ActionType != SkillActionType::THROW;
  double cycle = skill.Cooltime + (lasts ? skill.Duration : 0);
  int32 hits = skill.ExecCount;
  const SkillData* hit = tables().GetSkillData(skill.SkillType, CreatureType::NONE, skill.HitSkillId);
  if (hit && skill.EffectList[0] == SkillEffectType::ATTACH_TARGET_EFFECT) {
    cycle += hit->Duration;
    hits = hit->ExecCount;
  }
  return cycle > 0 ? std::trunc(value * std::max(hits, 1) / cycle) : 0;
}

}  // namespace

std::string skillDescription(const SkillData& skill, int32 level) {
  using enum SkillEffectType;
  const double value = skillValue(skill, 0, level);
  const SkillEffectType effect = skill.EffectList.empty() ? NONE : skill.EffectList[0];
  if (effect != DAMAGE && effect != HEAL && effect != ATTACH_TARGET_EFFECT)
    return GetText(skill.DescAlias, value, skillValue(skill, 1, level));
  return GetText(skill.DescAlias, amountText(value), amountText(perSecond(skill, value)));
}

void SkillDetailPopup::Show(SkillType type, int32 id) {
  if (!find(type, id)) return;
  auto* popup = PopupManager::Instance->ShowPopup<SkillDetailPopup>("SkillDetailPopup");
  popup->skillType_ = type;
  popup->skillId_ = id;
  popup->transcendenceEffect_.end();
  popup->dirty();
}

void SkillDetailPopup::created() {
  leftArrowBtn->clicked = [this] { moveSkill(previous); };
  rightArrowBtn->clicked = [this] { moveSkill(next); };
  transcendenceBtn->clicked = [this] { transcend(); };
  equipBtn->clicked = [this] { EquipSkillPopup::Show(skillType_, skillId_); };
  unequipBtn->clicked = [this] {
    player().UpequipSkill(skillType_, skillId_);
    toast("TEXT_NOTIFICATION_UNEQUIP_SKILL");
  };
  purchaseBtn->button->clicked = [this] {
    if (!store().GetSkill(skillType_, CreatureType::KNIGHT, skillId_))
      player().BuyShopItem(ShopType::SHOP_PASSIVE_SKILL, skillId_);
  };
}

const SkillData& SkillDetailPopup::data() const { return *find(skillType_, skillId_); }

const SkillData* SkillDetailPopup::neighbour(int32 direction) const {
  for (int32 id = skillId_ + direction;; id += direction) {
    const SkillData* other = find(skillType_, id);
    if (!other || isWithinReach(*other)) return other;
  }
}

void SkillDetailPopup::redraw() {
  const SkillData& skill = data();
  const Ref<SkillProperty> owned = store().GetSkill(skillType_, CreatureType::KNIGHT, skillId_);
  const int32 transcendence = owned ? owned->TranscendenceLevel : 1;

  skillIcon->show(slotOf(skill));
  skillIcon->grade->setText("");
  rays->tint = GetGradeColor(skill.Grade);
  standOut(*gradeText, rays->tint);
  gradeText->setText(GetItemClassText(skill.Grade));
  stars->show(transcendence);
  titleText->setText(formatText("<color=#FFFF00>[{0}]</color> {1}", transcendenceText(transcendence),
                                GetText(skill.NameAlias)));
  descText->setText(skillDescription(skill, owned ? owned->Level : 0));
  cooltimeText->setText(skill.Cooltime > 0 ? GetText("TEXT_COOLTIME_INFO", skill.Cooltime) : "");
  drawMaterial(transcendence);
  maxText->setActive(transcendence >= highestTranscendence);
  updateEquipState(owned != nullptr);

  const ShopData* offer = !owned && skillType_ == SkillType::PASSIVE ? passiveSkillOffer(skillId_) : nullptr;
  purchaseBtn->node().setActive(offer);
  if (offer) purchaseBtn->setPrice(player().GetShopPrice(*offer));
  leftArrowBtn->node().setActive(neighbour(previous));
  rightArrowBtn->node().setActive(neighbour(next));
}

void SkillDetailPopup::drawMaterial(int32 transcendence) {
  const SkillTranscendenceData* step = nextTranscendence(skillType_, skillId_);
  material->setActive(step);
  if (!step) return;
  const bool passive = skillType_ == SkillType::PASSIVE;
  const ItemType kind = passive ? ItemType::GROCERY : ItemType::SKILL;
  const int32 id = passive ? data().LevelUpItemId : skillId_;
  const int64 count = transcendenceMaterial(data());
  materialSkillIcon->setSprite(GetItemIconSprite(kind, id));
  materialSkillCurrentCountText->setText(formatText("x{0}", count));
  materialSkillRequiredCountText->setText(
      formatText("{0} {1}/{2}", GetItemName(kind, id), count, step->RequiredSkillCount));
  materialSkillRequiredCountText->color = canTranscend(data()) ? enough : tooFew;
  transcendenceBtn->setInteractable(canTranscend(data()));
  materialSkillTranscendenceLevelText->setText(
      formatText("{0} (Max {1})", transcendenceText(transcendence), transcendenceText(highestTranscendence)));
}

void SkillDetailPopup::updateEquipState(bool owned) {
  const bool fitsDeck = owned && needsDeckSlot(data());
  const bool equipped = player().IsEquippedSkill(skillType_, skillId_);
  damageSkillDesc->setActive(owned && !fitsDeck);
  equipBtn->node().setActive(fitsDeck && !equipped);
  unequipBtn->node().setActive(fitsDeck && equipped);
}

void SkillDetailPopup::transcend() {
  transcendenceEffect_.end();
  const bool passive = skillType_ == SkillType::PASSIVE;
  const bool done = passive ? player().TranscendPassiveSkill(skillType_, skillId_)
                            : player().TranscendSkill(skillType_, skillId_);
  if (!done) return;
  const char* effect = passive ? "UIEffect/MagicPillarBlastBlue" : "UIEffect/MagicPillarBlastYellow";
  transcendenceEffect_ = CreateEffectFromObjectPool(skillIcon->node(), effect, pillarSeconds, pillarScale);
}

void SkillDetailPopup::moveSkill(int32 direction) {
  if (const SkillData* other = neighbour(direction)) Show(skillType_, other->GroupId);
}

COMPONENT(SkillDetailPopup)
