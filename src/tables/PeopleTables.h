// People besides the player: the league's opponents, flags, faces, and what may be said in chat.
#pragma once

#include "tables/Table.h"

// The league's opponents take their name and their outfit from the rows with the same position.
TABLE_ROW(DummyNameData, (std::string, DummyName, "name"), (std::string, CountryCode, "code"));
TABLE_ROW(DummyInfoData, (int32, CostumeId, "costume"), (int32, WeaponId, "e_w"), (int32, ShieldId, "e_s"),
          (int32, HelmetId, "e_s_w"), (int32, ArmorId, "e_a"),
          (std::vector<int32>, SkillList, "s_{}", 5, always), (int32, PetId, "pet"));

TABLE_ROW(NationFlagData, (std::string, CountryCode, "code"), (std::string, IconImg),
          (std::string, Name, "en"));

// From which grade on a message about an item goes to everybody, by the league of its owner.
TABLE_ROW(SystemChatData, (SystemMsgType, MsgType), (LeagueType, League), (::ItemGrade, ItemGrade));

// What the keeper of the castle explains, and the beginnings of words that make her do it. Both are texts.
TABLE_ROW(NpcTalkData, (std::string, Words), (std::string, Answer));

class PeopleTables {
 public:
  void read(TableReader& read);

  const DummyNameData* GetDummyNameByIndex(int32 index) const { return dummyNames_.rows().row(index); }
  const DummyInfoData* GetDummyInfoByIndex(int32 index) const { return dummies_.rows().row(index); }

  TableRows<NationFlagData> GetNationFlagDatas() const { return flags_.rows(); }
  const NationFlagData* GetNationFlagData(std::string_view code) const { return flags_.find(code); }

  const std::vector<std::string>& GetAppearanceHeadIconList() const { return headIcons_; }
  const std::vector<std::string>& GetAppearanceHairList() const { return hair_; }

  // GRADE_None when such messages never go to everybody.
  ItemGrade GetSystemMsgItemGrade(SystemMsgType type, LeagueType league) const;
  TableRows<NpcTalkData> GetNpcTalks() const { return talks_.rows(); }
  // Whether a forbidden word stands anywhere in the text, in large or small letters.
  bool IsInsultText(std::string_view text) const;

 private:
  Table<DummyNameData, &DummyNameData::DummyName> dummyNames_;
  Table<DummyInfoData> dummies_;
  Table<NationFlagData, &NationFlagData::CountryCode> flags_;
  Table<SystemChatData, &SystemChatData::MsgType> systemChats_;
  Table<NpcTalkData> talks_;
  std::vector<std::string> headIcons_, hair_;
  std::vector<std::u32string> insults_;  // in capitals
};
