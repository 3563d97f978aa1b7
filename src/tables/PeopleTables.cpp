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

  read.each(APPEARANCE, 0, [this](const TableCells& cells) { cells.fill(appearance_); });
  for (auto* heads : {&appearance_.ManHeadList, &appearance_.WomanHeadList})
    std::erase_if(*heads, [](int32 head) { return head <= 0; });  // 0 means none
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
