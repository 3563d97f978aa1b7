#include "tables/AchievementTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

namespace {

// Whether a step of this type that has no name uses the name of the row before, even if that row isn't
// available.
bool inheritsName(AchievementType type) {
  return type == AchievementType::ACHIEVEMENT_REPEAT || type == AchievementType::ACHIEVEMENT_PERMANENT;
}

std::vector<AchievementData> readAchievements(TableReader& read) {
  std::vector<AchievementData> steps;
  for (CommonDataType table :
       {ACHIEVEMENT, ACHIEVEMENT_PASS, ACHIEVEMENT_EVENT, ACHIEVEMENT_TITLE, ACHIEVEMENT_BATTLE}) {
    std::string name;
    read.each(table, 0, [&](const TableCells& cells) {
      if (*cells.text("name_alias") || !inheritsName(cells.member<AchievementType>("repeat_type")))
        name = cells.alias("name_alias");
      if (cells.text("available") != std::string_view("y")) return;
      cells.fill(steps.emplace_back());
      steps.back().NameAlias = name;
    });
  }
  return steps;
}

}  // namespace

void AchievementTables::read(TableReader& read) {
  std::vector<AchievementData> steps = readAchievements(read);
  read.file(ACHIEVEMENT, achievementsByType_, steps, grouped);
  read.file(ACHIEVEMENT, achievements_, std::move(steps));
  read(ATTENDANCE, attendance_);
  read(WEEKLY_ATTENDANCE, weeklyAttendance_);
}
