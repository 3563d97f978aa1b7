// The numbers that tune the game, such as opening stages, costs, rates and the dates of events.
#pragma once

#include <optional>
#include <set>
#include <string>

#include "tables/Table.h"

TABLE_ROW(RuleData, (std::string, IdAlias), (double, Value));

class RuleTables {
 public:
  void read(TableReader& read);

  // Returns the value of a rule. If there is no such rule, logs an error and returns 0.
  double GetRuleServer(std::string_view key) const;
  // Returns the rule without its fraction. If it doesn't fit into an int32, returns the smallest int32.
  int32 ruleInt(std::string_view key) const;
  // Returns the date of a rule whose value has the form yymmdd, or nothing if the value isn't a date.
  std::optional<DateTime> GetRuleServerDate(std::string_view key) const;

  // Returns the damage of an extra hit after a critical hit, without its fraction. The `step` is
  // CRITICAL_DAMAGE_2 for the first extra hit, and so on; for other abilities, returns 0.
  double GetUpperCriticalDamageMultiple(AbilityType step) const;

 private:
  Table<RuleData, &RuleData::IdAlias> rules_;
  mutable std::set<std::string, std::less<>> missing_;  // logged by GetRuleServer()
};
