// All live skills of the fight.
#pragma once

#include <memory>
#include <vector>

#include "app/SingletonObject.h"
#include "battle/Skill.h"

class SkillManager : public SingletonObject<SkillManager> {
 public:
  // What a panel of buffs shows: skills that strengthen or weaken a side begin and end.
  inline static Event<const SkillData&, BattleTag> OnBuffAdded, OnBuffRemoved;
  inline static Event<> OnBuffsCleared;

  // Its id, or 0 when no object for it is idle: then nothing happens.
  int64 CreateSkill(const Skill::Cast& cast);
  bool DoesSkillExist(int64 instanceId) const;
  void FinishSkill(int64 instanceId);
  void RemoveAll();
  // Ends buffs and debuffs on that side with an effect between the two, each with a chance of so many
  // percent.
  void RemoveBuff(BattleTag tag, float percent, SkillEffectType start, SkillEffectType end);

  void PreInit() override;
  void frame() override;

 private:
  void sweep();
  std::vector<std::unique_ptr<Skill>> skills_, spare_;
  int64 lastId_ = 0;
};
