// People other than the player: the opponents in the league, flags, faces, and rules for the chat.
#pragma once

#include "tables/Table.h"

// An opponent in the league has a name from the first table and an outfit from the second one. The stage
// decides which rows they are.
TABLE_ROW(DummyNameData, (std::string, DummyName, "name"), (std::string, CountryCode, "code"));
TABLE_ROW(DummyInfoData, (int32, CostumeId, "costume"), (int32, WeaponId, "e_w"), (int32, ShieldId, "e_s"),
          (int32, HelmetId, "e_s_w"), (int32, ArmorId, "e_a"),
          (std::vector<int32>, SkillList, "s_{}", 5, always), (int32, PetId, "pet"));

TABLE_ROW(NationFlagData, (std::string, CountryCode, "code"), (std::string, IconImg),
          (std::string, Name, "en"));

// The faces and hair styles that a hero can have. A row of the table adds to some of the lists.
TABLE_ROW(AppearanceData, (std::vector<std::string>, HeadIconList, "head_icon", 1),
          (std::vector<std::string>, HairList, "hair", 1),
          // Not used by the game:
          (std::vector<std::string>, HeadList, "head", 1), (std::vector<int32>, ManHeadList, "man_head", 1),
          (std::vector<int32>, WomanHeadList, "woman_head", 1));

// Announcements about items are only shown to a player if the item has at least this grade. For each message
// type, the first row whose League is the player's league or a higher one counts.
TABLE_ROW(SystemChatData, (SystemMsgType, MsgType), (LeagueType, League), (::ItemGrade, ItemGrade));

// A subject that the keeper of the castle explains in the chat: the beginnings of the words that she reacts
// to, and her answer. Both are aliases of texts.
TABLE_ROW(NpcTalkData, (std::string, Words), (std::string, Answer));

class PeopleTables {
 public:
  void read(TableReader& read);

  const DummyNameData* GetDummyNameByIndex(int32 index) const { return dummyNames_.rows().row(index); }
  const DummyInfoData* GetDummyInfoByIndex(int32 index) const { return dummies_.rows().row(index); }

  TableRows<NationFlagData> GetNationFlagDatas() const { return flags_.rows(); }
  const NationFlagData* GetNationFlagData(std::string_view code) const { return flags_.find(code); }

  const AppearanceData& GetAppearanceData() const { return appearance_; }
  const std::vector<std::string>& GetAppearanceHeadIconList() const { return appearance_.HeadIconList; }
  const std::vector<std::string>& GetAppearanceHairList() const { return appearance_.HairList; }

  // Returns the lowest grade that is announced. If the table has no row for such messages, returns
  // GRADE_None, which means that every grade is announced.
  ItemGrade GetSystemMsgItemGrade(SystemMsgType type, LeagueType league) const;
  TableRows<NpcTalkData> GetNpcTalks() const { return talks_.rows(); }
  // Whether the text contains a forbidden word, in capital or small letters.
  bool IsInsultText(std::string_view text) const;

 private:
  Table<DummyNameData, &DummyNameData::DummyName> dummyNames_;
  Table<DummyInfoData> dummies_;
  Table<NationFlagData, &NationFlagData::CountryCode> flags_;
  Table<SystemChatData, &SystemChatData::MsgType> systemChats_;
  Table<NpcTalkData> talks_;
  AppearanceData appearance_;
  std::vector<std::u32string> insults_;  // in capital letters
};
