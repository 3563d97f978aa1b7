// Runs the skills of all units in the fight, from the cast until they end.
#pragma once

#include <memory>
#include <vector>

#include "app/SingletonObject.h"
#include "battle/Skill.h"

class SkillManager : public SingletonObject<SkillManager> {
 public:
  // Raised when a skill begins or ends. BuffInfo shows those that strengthen or weaken a side.
  inline static Event<const SkillData&, BattleTag> OnBuffAdded, OnBuffRemoved;
  inline static Event<> OnBuffsCleared;

  // Casts a skill. Returns its id, or 0 if its pool has no free object: then the skill isn't cast.
  int64 CreateSkill(const Skill::Cast& cast);
  bool DoesSkillExist(int64 instanceId) const;
  void FinishSkill(int64 instanceId);
  void RemoveAll();
  // Ends each buff or debuff on this side with a chance of `percent`. `start` and `end` are the two markers
  // in SkillEffectType around the kinds to end, such as BUFF_TYPE_START and BUFF_TYPE_END.
  void RemoveBuff(BattleTag tag, float percent, SkillEffectType start, SkillEffectType end);

  void PreInit() override;
  void frame() override;

 private:
  void sweep();
  std::vector<std::unique_ptr<Skill>> skills_, spare_;
  int64 lastId_ = 0;
};
