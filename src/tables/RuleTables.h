// The numbers that tune the game: opening stages, costs, rates and event switches.
#pragma once

#include <optional>

#include "tables/Table.h"

TABLE_ROW(RuleData, (std::string, IdAlias), (double, Value));

class RuleTables {
 public:
  void read(TableReader& read);

  // Returns 0, and logs an error, if there is no such rule.
  double GetRuleServer(std::string_view key) const;
  // Without its fraction. A value that is no int32 counts as the smallest one.
  int32 ruleInt(std::string_view key) const;
  // A value that reads yymmdd.
  std::optional<DateTime> GetRuleServerDate(std::string_view key) const;

  // What a hit of one of the upper critical steps does, without its fraction; 0 for other abilities.
  double GetUpperCriticalDamageMultiple(AbilityType step) const;

 private:
  Table<RuleData, &RuleData::IdAlias> rules_;
};
