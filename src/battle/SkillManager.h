// All active skills of the fight.
#pragma once

#include <memory>
#include <vector>

#include "app/SingletonObject.h"
#include "battle/Skill.h"

class SkillManager : public SingletonObject<SkillManager> {
 public:
  // For panels of buffs: raised when a skill that strengthens or weakens a side begins or ends.
  inline static Event<const SkillData&, BattleTag> OnBuffAdded, OnBuffRemoved;
  inline static Event<> OnBuffsCleared;

  // Returns the id of the skill, or 0 if there is no free object for it. Then nothing happens.
  int64 CreateSkill(const Skill::Cast& cast);
  bool DoesSkillExist(int64 instanceId) const;
  void FinishSkill(int64 instanceId);
  void RemoveAll();
  // Ends buffs and debuffs on this side whose effect is between `start` and `end`, each with this chance.
  void RemoveBuff(BattleTag tag, float percent, SkillEffectType start, SkillEffectType end);

  void PreInit() override;
  void frame() override;

 private:
  void sweep();
  std::vector<std::unique_ptr<Skill>> skills_, spare_;
  int64 lastId_ = 0;
};
