#include "tables/TableReader.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <pugixml.hpp>

#include "records/Debug.h"

namespace {

// Ten times the longest table. The limit is needed because rows take much more memory than their text.
constexpr int mostRows = 100'000;

bool isUpper(char sign) { return sign >= 'A' && sign <= 'Z'; }
bool isDigit(char sign) { return sign >= '0' && sign <= '9'; }
std::string lowerCase(std::string text) {
  for (char& sign : text)
    if (isUpper(sign)) sign += 'a' - 'A';
  return text;
}

// Returns the column of a member: max_level for MaxLevel, price_type_1 for PriceType1.
std::string columnOf(std::string_view member) {
  auto kind = [](char sign) { return isUpper(sign) ? 1 : isDigit(sign) ? 2 : 0; };
  std::string column;
  for (std::size_t i = 0; i < member.size(); ++i) {
    if (i > 0 && kind(member[i]) > kind(member[i - 1])) column += '_';
    column += member[i];
  }
  return lowerCase(column);
}

}  // namespace

TableName::TableName(CommonDataType table) : std::string(lowerCase(nameOf(table))), table(table) {
  using enum CommonDataType;
  static constexpr std::pair<CommonDataType, const char*> others[] = {
      {PVP_REWARD, "pvp_data"},    {EQUIPMENT_ENHANCEMENT_PROB, "equipment_enhancement_prop"},
      {LEVEL_EXP_2, "level_exp2"}, {LEVEL_EXP_CALCULATION, "level_calculation"},
      {LEVEL_EXP_3, "level_exp3"}, {TEXT_REF_SCENARIO, "text_scenario"},
      {LEVEL_EXP_4, "level_exp4"}};
  for (const auto& [type, name] : others)
    if (type == table) assign(name);
}

ColumnNames::ColumnNames(std::string_view member, std::initializer_list<ColumnPart> parts) {
  std::vector<std::string> given;
  int entries = 0;
  for (const ColumnPart& part : parts) {
    if (part.name) given.push_back(part.name);
    entries = std::max(entries, part.count);
    whole |= part.rule == ColumnRule::whole;
    always |= part.rule == ColumnRule::always;
    anyCase |= part.rule == ColumnRule::anyCase;
  }
  if (given.empty()) given.push_back(columnOf(member));
  each = given.size();
  if (entries == 0) {
    names = std::move(given);
    return;
  }
  for (int entry = 1; entry <= entries; ++entry)
    for (const std::string& name : given) names.push_back(fmt::format(fmt::runtime(name), entry));
}

const char* TableCells::text(const char* column, const char* missing) const {
  if (asked_) asked_->insert(column);
  pugi::xml_node row(row_);
  pugi::xml_node cell = next_ ? pugi::xml_node(next_) : row.first_child();
  for (int pass = 0; pass < 2; ++pass, cell = row.first_child())
    for (; cell; cell = cell.next_sibling())
      if (std::strcmp(cell.name(), column) == 0) {
        next_ = cell.next_sibling().internal_object();
        return cell.child_value();
      }
  return missing;
}

// Numbers may have spaces around them, a "+" in front and "," between their digits.
double TableCells::number(const char* column) const {
  std::string_view written = text(column);
  if (written.empty()) return 0;
  double number = 0;
  auto parse = [&] {
    const char* end = written.data() + written.size();
    return std::from_chars(written.data(), end, number) == std::from_chars_result{end, std::errc()};
  };
  if (parse() && std::isfinite(number)) return number;
  std::string digits(written);
  std::erase(digits, ',');
  std::size_t begin = std::min(digits.find_first_not_of(" \t\r\n"), digits.size());
  digits = digits.substr(begin, digits.find_last_not_of(" \t\r\n") + 1 - begin);
  if (digits.starts_with('+')) digits.erase(0, 1);
  written = digits;
  if (!parse() || !std::isfinite(number)) fail(column, "is not a number");
  return number;
}

double TableCells::ability(AbilityType ability) const {
  static const std::vector<std::string> columns = [] {
    std::vector<std::string> names(static_cast<std::size_t>(AbilityType::AbilityType_End) + 1);
    for (const auto& [value, name] : members<AbilityType>())
      names[static_cast<std::size_t>(value)] = lowerCase(std::string(name));
    return names;
  }();
  return number(columns.at(static_cast<std::size_t>(ability)).c_str());
}

int64 TableCells::whole(const char* column) const {
  double number = std::trunc(this->number(column));
  if (std::abs(number) >= 0x1p63) fail(column, "is too large");
  return static_cast<int64>(number);
}

int64 TableCells::member(const char* column, const EnumNames& names) const {
  const char* name = text(column);
  if (!*name) return 0;
  if (auto* member = names.find(std::string_view(name))) return member->value;
  if (!isDigit(*name) && *name != '-') fail(column, "isn't a valid name");
  // The cell may contain an enumerator's number instead of its name. Invalid numbers are refused, because
  // enumerators are used as indexes of arrays.
  int64 value = whole(column);
  if (value != 0 && !names.find(value)) fail(column, "isn't a valid name");
  return value;
}

const char* TableCells::alias(const char* column) const {
  const char* written = text(column);
  if (std::strlen(written) > 200) fail(column, "is too long");
  return written;
}

void TableCells::fail(const char* column, std::string_view fault) const {
  throw TableError(table_,
                   fmt::format("row {}, column {}: \"{:.60}\" {}", number_, column, text(column), fault));
}

bool TableCells::filled(Names names, std::size_t count) const {
  return std::all_of(names, names + count, [&](const std::string& name) { return *text(name.c_str()); });
}

void TableCells::read(bool& value, Names name, const ColumnNames& column) const {
  std::string_view written = text(name->c_str());
  value = written == "y" || (column.anyCase && written == "Y");
}
void TableCells::read(double& value, Names name, const ColumnNames& column) const {
  value = number(name->c_str());
  if (column.whole) value = std::trunc(value);
}
void TableCells::read(float& value, Names name, const ColumnNames&) const {
  value = static_cast<float>(number(name->c_str()));
}
void TableCells::read(RewardData& value, Names names, const ColumnNames& column) const {
  if (column.each != 3) fail(names->c_str(), "needs two more columns for a reward");
  read(value.ItemType, names, column);
  read(value.DataId, names + 1, column);
  read(value.Value, names + 2, column);
}
void TableCells::read(AbilityInfo& value, Names names, const ColumnNames& column) const {
  if (column.each != 2 && column.each != 3) fail(names->c_str(), "needs one or two more columns for a bonus");
  read(value.Type, names, column);
  if (column.each == 3) read(value.FormulaType, names + 1, column);
  read(value.Value, names + column.each - 1, column);
}

void TableReader::each(const TableName& name, unsigned rules,
                       const std::function<void(const TableCells&)>& take) {
  std::string text = documents_(name);
  if (text.empty()) return;
  pugi::xml_document document;
  auto parsed = document.load_buffer_inplace(
      text.data(), text.size(), pugi::parse_default | pugi::parse_embed_pcdata, pugi::encoding_utf8);
  if (!parsed) throw TableError(name, fmt::format("{} at byte {}", parsed.description(), parsed.offset));
  pugi::xml_node root = document.child("root");
  if (!root.child("item")) throw TableError(name, "has no rows");
  Debug::Log(fmt::format("version:{}", root.child("item").child("version").text().as_int()), false);

  const char* filter = rules & available ? "available" : rules & enabled ? "enable" : nullptr;
  std::set<std::string> asked = {"version"};
  int number = 0;
  for (pugi::xml_node row : root.children("item")) {
    if (number == mostRows) throw TableError(name, "has too many rows");
    TableCells cells(name, ++number, row.internal_object(), unread_ ? &asked : nullptr);
    std::string_view counts = filter ? cells.text(filter) : "y";
    if (counts == "y" || (rules & anyCase && counts == "Y")) take(cells);
  }
  if (!unread_) return;
  for (pugi::xml_node row : root.children("item"))
    for (pugi::xml_node cell : row)
      if (asked.insert(cell.name()).second) unread_(name, cell.name());
}

void TableReader::levels(const TableName& name, AbilityLevels& table,
                         std::initializer_list<AbilityType> abilities) {
  std::vector<AbilityLevelData> levels;
  for (AbilityType ability : abilities) levels.push_back({ability, {}});
  each(name, 0, [&](const TableCells& cells) {
    for (auto& [ability, values] : levels) values.push_back(cells.ability(ability));
  });
  file(name, table, std::move(levels));
}
