// The active buffs and debuffs of each side, as rows of icons. In modes with BattleMode::openField, only the
// hero's side has icons.
#pragma once

#include <array>

#include "battle/Battle.h"
#include "engine/View.h"
#include "engine/widgets/Image.h"

class BuffInfo : public View {
 public:
  void SetVisible(bool visible) { frames.node().setActive(visible); }
  void created() override;

 private:
  static constexpr std::size_t slotCount = 5;
  ROW(BuffWidget, (Image, skillIcon, "IconImg"))
  // A row of icons. There are four rows: buffs and debuffs on the hero's side, then those on the enemy's
  // side.
  struct Frame : Row {
    ROWS((BuffWidget, slots, ""))
    std::array<int32, slotCount> groups{};  // the skill group of each icon; 0: free
    float baseHeight = 0;
  };
  ROWS((Frame, frames))

  Frame* frameOf(const SkillData& skill, BattleTag side);
  void battleChanged();
  void AddBuffInfo(const SkillData& skill, BattleTag side);
  void RemoveBuff(const SkillData& skill, BattleTag side);
};
