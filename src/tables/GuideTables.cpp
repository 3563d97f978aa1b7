#include "tables/GuideTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void GuideTables::read(TableReader& read) {
  read(HELP, help_, grouped);
  read("sound", sounds_, lastWins);
  read("font", fonts_, firstWins);

  std::vector<StatEnhanceContent> contents;
  read.each("stat_enhance_content", 0, [&](const TableCells& cells) {
    using enum AbilityType;
    auto source = cells.member<AbilitySourceType>("ability_source_type");
    if (source == AbilitySourceType::NONE) return;
    for (AbilityType ability :
         {GOLD, EXP, DAMAGE, HP, CRITICAL_DAMAGE, CRITICAL_PROB, CRITICAL_RESIST, DEFENSE, PENETRATION,
          SKILL_DAMAGE, SKILL_DEFENSE, SKILL_PENETRATION, MOVE_SPEED, ATTACK_SPEED})
      if (cells.ability(ability) >= 1) contents.push_back({ability, source});
  });
  read.file("stat_enhance_content", enhancement_, std::move(contents), grouped);
}
