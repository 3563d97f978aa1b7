#include "tables/PeopleTables.h"

#include <algorithm>

#include "base/PlainText.h"
#include "tables/TableReader.h"

using enum CommonDataType;

void PeopleTables::read(TableReader& read) {
  read(DUMMY_NAME, dummyNames_);
  read(DUMMY_INFO, dummies_);
  read(NATION_FLAG, flags_);
  read(SYSTEM_CHAT, systemChats_, grouped);
  read("npc_talk", talks_);

  // One of the two values may be missing in a row.
  read.each(APPEARANCE, 0, [&](const TableCells& cells) {
    if (std::string icon = cells.text("head_icon"); !icon.empty()) headIcons_.push_back(icon);
    if (std::string hair = cells.text("hair"); !hair.empty()) hair_.push_back(hair);
  });
  read.each(INSULT, 0, [&](const TableCells& cells) {
    if (std::u32string word = capitals(cells.text("insult")); !word.empty()) insults_.push_back(word);
  });
}

ItemGrade PeopleTables::GetSystemMsgItemGrade(SystemMsgType type, LeagueType league) const {
  auto* row = systemChats_.rows(type).first([&](auto& row) { return row.League >= league; });
  return row ? row->ItemGrade : ItemGrade::GRADE_None;
}

bool PeopleTables::IsInsultText(std::string_view text) const {
  std::u32string signs = capitals(text);
  return std::ranges::any_of(insults_, [&](auto& word) { return signs.find(word) != signs.npos; });
}
