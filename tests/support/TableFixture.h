// Makes tables for tests, with one line for each row:
//
//   CommonData tables = tablesOf({{CREATURE, "id=1; available=y; hp=100\n"
//                                            "id=2; available=y"}});
#pragma once

#include <initializer_list>
#include <map>
#include <string>
#include <string_view>

#include "tables/CommonData.h"
#include "tables/TableDocuments.h"

using enum CommonDataType;

inline std::string documentOf(std::string_view lines) {
  std::string text = "<root><item><version>1</version>";
  for (bool first = true; !lines.empty(); first = false) {
    std::string_view line = lines.substr(0, lines.find('\n'));
    lines.remove_prefix(std::min(line.size() + 1, lines.size()));
    if (!first) text += "<item>";
    while (!line.empty()) {
      std::string_view cell = line.substr(0, line.find("; "));
      line.remove_prefix(std::min(cell.size() + 2, line.size()));
      std::string column(cell.substr(0, cell.find('=')));
      text +=
          "<" + column + "><![CDATA[" + std::string(cell.substr(column.size() + 1)) + "]]></" + column + ">";
    }
    text += "</item>";
  }
  return text + "</root>";
}

using TestTables = std::initializer_list<std::pair<const TableName, std::string_view>>;

inline TableDocuments documentsOf(TestTables tables) {
  std::map<std::string, std::string> documents;
  for (const auto& [name, lines] : tables) documents[name] = documentOf(lines);
  return [documents](const TableName& name) {
    auto found = documents.find(name);
    return found == documents.end() ? std::string() : found->second;
  };
}

inline CommonData tablesOf(TestTables tables) { return CommonData(documentsOf(tables)); }
