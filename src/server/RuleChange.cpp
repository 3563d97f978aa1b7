#include "server/RuleChange.h"

#include <pugixml.hpp>
#include <sstream>

#include "server/World.h"

namespace {

constexpr auto table = CommonDataType::RULE_SERVER;

struct RuleDocument {
  explicit RuleDocument(const World& world) { xml.load_string(world.tableStore.document(table).c_str()); }

  // Of two rows with one name the last counts.
  pugi::xml_text valueOf(std::string_view name) const {
    pugi::xml_text value;
    for (pugi::xml_node row : xml.child("root"))
      if (row.child_value("id_alias") == name) value = row.child("value").text();
    return value;
  }

  pugi::xml_document xml;
};

}  // namespace

std::optional<double> readRule(const World& world, std::string_view name) {
  const RuleDocument rules(world);
  const pugi::xml_text value = rules.valueOf(name);
  return value ? std::optional(value.as_double()) : std::nullopt;
}

bool changeRule(World& world, std::string_view name, double value) {
  RuleDocument rules(world);
  if (!rules.valueOf(name).set(value)) return false;
  rules.xml.child("root").child("item").child("version").text().set(world.tableStore.version(table) + 1);
  std::ostringstream text;
  rules.xml.save(text, "", pugi::format_raw | pugi::format_no_declaration);
  return world.changeTable(table, text.str());
}
