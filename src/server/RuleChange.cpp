#include "server/RuleChange.h"

#include <algorithm>
#include <pugixml.hpp>
#include <sstream>

#include "server/World.h"

namespace {

constexpr auto table = CommonDataType::RULE_SERVER;

// Reads and changes a table of rules as an XML document.
class RuleSheet {
 public:
  explicit RuleSheet(const std::string& document) { xml_.load_string(document.c_str()); }

  // Returns the value of a rule, or an empty one if there is none. If a name is there twice, the last row
  // counts.
  pugi::xml_text valueOf(std::string_view name) const {
    pugi::xml_text value;
    for (pugi::xml_node row : rows())
      if (row.child_value("id_alias") == name) value = row.child("value").text();
    return value;
  }
  pugi::xml_node rows() const { return xml_.child("root"); }

  // Returns the document with a version made from its content. Clients download a table only if its version
  // has changed.
  std::string document() const {
    constexpr std::size_t positive = 0x7fffffff;
    pugi::xml_text version = rows().child("item").child("version").text();
    version.set(0);
    version.set(static_cast<int>(std::max<std::size_t>(std::hash<std::string>()(text()) & positive, 1)));
    return text();
  }

 private:
  std::string text() const {
    std::ostringstream text;
    xml_.save(text, "", pugi::format_raw | pugi::format_no_declaration);
    return text.str();
  }

  pugi::xml_document xml_;
};

int32 asRule(DateTime day) { return day.year() % 100 * 10000 + day.month() * 100 + day.day(); }

// Applies the rules of the current season. Seasons are counted from the server's first day. After the last
// season of the table `event_season`, the first one is repeated.
void applySeason(const World& world, const RuleSheet& rules) {
  const int32 days = rules.valueOf("EVENT_SEASON_DAYS").as_int();
  if (days < 1) return;
  const DateTime first = world.server.Created.date();
  const auto passed = static_cast<int32>(std::max(0., world.now().secondsSince(first)) / 86'400) / days;
  rules.valueOf("EVENT_SEASON").set(passed + 1);
  rules.valueOf("DAY_EVENT_END").set(asRule(first.addDays((passed + 1) * days - 1)));

  const RuleSheet special(world.tableStore.document("event_season"));
  int32 seasons = 1;
  for (pugi::xml_node row : special.rows()) seasons = std::max(seasons, row.child("season").text().as_int());
  for (pugi::xml_node row : special.rows())
    if (row.child("season").text().as_int() == passed % seasons + 1)
      rules.valueOf(row.child_value("id_alias")).set(row.child("value").text().as_double());
}

}  // namespace

void applyRuleChanges(World& world) {
  world.amendTable(table, [&world](const std::string& sheet) {
    const RuleSheet rules(sheet);
    applySeason(world, rules);
    world.database.each("SELECT name, value FROM rule",
                        [&rules](std::string_view name, double value) { rules.valueOf(name).set(value); });
    return rules.document();
  });
}

bool changeRule(World& world, std::string_view name, std::optional<double> value) {
  if (!RuleSheet(world.tableStore.document(table)).valueOf(name)) return false;
  if (value)
    world.database.run("REPLACE INTO rule VALUES (?, ?)", name, *value);
  else
    world.database.run("DELETE FROM rule WHERE name = ?", name);
  applyRuleChanges(world);
  return true;
}
