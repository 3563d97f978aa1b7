#include "battle/SkillManager.h"

#include <limits>

#include "battle/Battle.h"
#include "battle/FieldPlaces.h"
#include "engine/Templates.h"

void SkillManager::PreInit() { listen(Battle::OnBattleChanged, &SkillManager::RemoveAll); }

int64 SkillManager::CreateSkill(const Skill::Cast& cast) {
  const SkillData& row = *cast.data;
  Battle& battle = *Battle::Instance;
  Lease object = ObjectPool::Instance->GetObject(
      row.TemplateName, row.TargetAttach ? cast.target->node() : battle.Earth(), true);
  if (!object) return 0;
  lastId_ = lastId_ == std::numeric_limits<int64>::max() - 1 ? 1 : lastId_ + 1;
  int64 id = lastId_;
  if (spare_.empty()) spare_.push_back(std::make_unique<Skill>());
  std::unique_ptr<Skill> skill = std::move(spare_.back());
  spare_.pop_back();
  Skill& created = *skill;
  skills_.push_back(std::move(skill));
  created.Init(cast, id, std::move(object));
  OnBuffAdded(row, cast.targetTag);
  return id;
}

bool SkillManager::DoesSkillExist(int64 instanceId) const {
  return std::ranges::any_of(skills_, [&](auto& skill) { return skill->InstanceId() == instanceId; });
}

void SkillManager::FinishSkill(int64 instanceId) {
  auto found = std::ranges::find(skills_, instanceId, [](auto& skill) { return skill->InstanceId(); });
  if (found != skills_.end()) (*found)->Remove();
}

void SkillManager::RemoveAll() {
  for (std::size_t i = skills_.size(); i-- > 0;) skills_[i]->Remove();
  OnBuffsCleared();
}

void SkillManager::RemoveBuff(BattleTag tag, float percent, SkillEffectType start, SkillEffectType end) {
  for (std::size_t i = 0; i < skills_.size(); ++i) {
    Skill& skill = *skills_[i];
    if (skill.TargetTag() != tag || anyBetween(0, 100, Battle::Instance->chance()) >= percent) continue;
    if (std::ranges::any_of(skill.CurrentSkillData().EffectList,
                            [&](SkillEffectType effect) { return start < effect && effect < end; }))
      skill.runOut();
  }
}

void SkillManager::frame() {
  // Skills that are cast during this loop get their first step in the next frame.
  for (std::size_t i = 0, count = skills_.size(); i < count; ++i) skills_[i]->step(delta());
  sweep();
}

void SkillManager::sweep() {
  auto over = std::ranges::stable_partition(skills_, [](auto& skill) { return !skill->isOver(); });
  for (auto& skill : over) {
    OnBuffRemoved(skill->CurrentSkillData(), skill->TargetTag());
    spare_.push_back(std::move(skill));
  }
  skills_.erase(over.begin(), over.end());
}

COMPONENT(SkillManager)
