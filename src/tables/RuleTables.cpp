#include "tables/RuleTables.h"

#include <fmt/format.h>

#include <chrono>
#include <cmath>
#include <limits>
#include <mutex>

#include "base/Log.h"
#include "tables/TableReader.h"

using enum CommonDataType;

void RuleTables::read(TableReader& read) { read(RULE_SERVER, rules_, lastWins); }

double RuleTables::GetRuleServer(std::string_view key) const {
  if (auto* rule = rules_.find(key)) return rule->Value;
  // Each key is logged only once, because some rules are read in every frame. The game and its server share
  // the tables, and read them on different threads.
  static std::mutex mutex;
  const std::lock_guard lock(mutex);
  if (missing_.emplace(key).second) logError("GetRuleServer: key not found, alias:{}", key);
  return 0;
}

int32 RuleTables::ruleInt(std::string_view key) const {
  using Limits = std::numeric_limits<int32>;
  double value = std::trunc(GetRuleServer(key));
  return value >= Limits::min() && value <= Limits::max() ? static_cast<int32>(value) : Limits::min();
}

std::optional<DateTime> RuleTables::GetRuleServerDate(std::string_view key) const {
  using namespace std::chrono;
  int32 value = ruleInt(key);
  int year = value / 10000 + (value < 900000 ? 2000 : 1900);
  year_month_day date(std::chrono::year(year), month(value / 100 % 100), day(value % 100));
  if (value < 0 || value > 999999 || !date.ok()) return std::nullopt;
  return DateTime(year, value / 100 % 100, value % 100);
}

double RuleTables::GetUpperCriticalDamageMultiple(AbilityType step) const {
  int number = static_cast<int>(step) - static_cast<int>(AbilityType::CRITICAL_DAMAGE_2) + 1;
  if (number < 1 || number > 20) return 0;
  char key[32];
  return std::trunc(GetRuleServer({key, fmt::format_to(key, "UPPER_CRITICAL_DAMAGE_{}", number)}));
}
