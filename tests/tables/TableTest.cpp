#include <gtest/gtest.h>

#include "support/TableFixture.h"
#include "tables/Table.h"
#include "tables/TableReader.h"

namespace {

TABLE_ROW(Inner, (double, MaxHp));
TABLE_ROW(Cells, (int32, Id, "data_id"), (int16, SubType), (int64, Amount), (float, Ratio), (double, Cost),
          (double, Worth, whole), (bool, IsNew, "new", anyCase), (bool, OneHand), (std::string, NameAlias),
          (ItemGrade, Grade), (::ItemType, ItemType), (Inner, Stats),
          (std::vector<int32>, Levels, "level_{}", 3), (std::vector<int32>, Skills, "s_{}", 3, always),
          (std::vector<double>, Values, "value_{}_max", 2, whole),
          (RewardData, Reward, "reward_type", "reward_id", "reward_value"),
          (std::vector<RewardData>, Rewards, "type_{}", "id_{}", "amount_{}", 3),
          (std::vector<AbilityInfo>, Bonuses, "ability_{}", "bonus_{}", 2));

std::vector<Cells> cellsOf(std::string_view lines) {
  TableDocuments documents = documentsOf({{"cells", lines}});
  return TableReader(documents).rows<Cells>("cells");
}

TEST(TableReader, readsEveryKindOfColumn) {
  auto rows = cellsOf(
      "data_id=7.9; sub_type=70000; amount=-2.9; ratio=0.5; cost= 1,234.5e1 ; worth=12.9; new=Y; one_hand=Y; "
      "name_alias=A & <B>; grade=GRADE_5; item_type=14; max_hp=100; level_1=1; level_2=2; level_4=4; s_2=5; "
      "value_1_max=2.5; value_2_max=-2.5; reward_type=GOLD; reward_value=3; type_1=EXP; type_2=GOLD; id_3=9; "
      "ability_1=HP; bonus_1=1.5; ability_2=GOLD; level_3=");
  const Cells& row = rows.at(0);
  EXPECT_EQ(row.Id, 7);
  EXPECT_EQ(row.SubType, 4464);
  EXPECT_EQ(row.Amount, -2);
  EXPECT_EQ(row.Ratio, 0.5F);
  EXPECT_EQ(row.Cost, 12345);
  EXPECT_EQ(row.Worth, 12);
  EXPECT_TRUE(row.IsNew);
  EXPECT_FALSE(row.OneHand);
  EXPECT_EQ(row.NameAlias, "A & <B>");
  EXPECT_EQ(row.Grade, ItemGrade::GRADE_5);
  EXPECT_EQ(row.ItemType, ItemType::COSTUME);
  EXPECT_EQ(row.Stats.MaxHp, 100);
  EXPECT_EQ(row.Levels, (std::vector{1, 2}));
  EXPECT_EQ(row.Skills, (std::vector{0, 5, 0}));
  EXPECT_EQ(row.Values, (std::vector{2.0, -2.0}));
  EXPECT_EQ(row.Reward.ItemType, ItemType::GOLD);
  EXPECT_EQ(row.Reward.Value, 3);
  ASSERT_EQ(row.Rewards.size(), 2);
  EXPECT_EQ(row.Rewards[1].ItemType, ItemType::GOLD);
  ASSERT_EQ(row.Bonuses.size(), 1);
  EXPECT_EQ(row.Bonuses[0].Type, AbilityType::HP);
  EXPECT_EQ(row.Bonuses[0].Value, 1.5);
}

TEST(TableReader, namesWhatIsBroken) {
  const struct {
    const char *lines, *error;
  } cases[] = {
      {"data_id=1\ndata_id=x7", "cells: row 2, column data_id: \"x7\" is not a number"},
      {"data_id=1e10", "cells: row 1, column data_id: \"1e10\" is too large"},
      {"cost=nan", "cells: row 1, column cost: \"nan\" is not a number"},
      {"grade=grade_5", "cells: row 1, column grade: \"grade_5\" isn't a valid name"},
      {"grade=99", "cells: row 1, column grade: \"99\" isn't a valid name"},
  };
  for (const auto& [lines, error] : cases) {
    try {
      cellsOf(lines);
      ADD_FAILURE() << lines;
    } catch (const TableError& thrown) {
      EXPECT_STREQ(thrown.what(), error);
    }
  }
  for (const char* text : {"<root/>", "<root><item>", "no table"}) {
    TableDocuments documents = [&](const TableName&) { return std::string(text); };
    EXPECT_THROW(TableReader(documents).rows<Cells>("cells"), TableError) << text;
  }
}

TEST(TableReader, tellsWhichColumnsNobodyReads) {
  std::string unread;
  TableReader read(
      documentsOf({{"inner", "max_hp=1; min_hp=2\nmin_hp=3; name=x"}}),
      [&](const std::string& table, const std::string& column) { unread += table + "." + column + " "; });
  read.rows<Inner>("inner");
  EXPECT_EQ(unread, "inner.min_hp inner.name ");
}

TABLE_ROW(Entry, (int32, Group), (int32, Id), (std::string, Name));

std::string namesOf(TableRows<Entry> rows) {
  std::string names;
  for (const Entry& row : rows) names += row.Name;
  return names;
}

TEST(Table, keepsGroupsTogetherInTheOrderOfTheDocument) {
  TableDocuments documents = documentsOf({{"entries",
                                           "group=5; id=1; name=a; available=y\n"
                                           "group=-3; id=2; name=b; available=y\n"
                                           "group=5; id=9; name=c; available=Y\n"
                                           "group=5; id=4; name=d; available=y\n"
                                           "group=-3; id=2; name=e; available=y\n"
                                           "group=1; id=2; name=f; available=y"}});
  TableReader read(documents);
  Table<Entry, &Entry::Group, &Entry::Id> table;
  read("entries", table, available | grouped);
  EXPECT_EQ(namesOf(table.rows()), "adbef");
  EXPECT_EQ(namesOf(table.rows(5)), "ad");
  EXPECT_EQ(namesOf(table.rows(-3)), "be");
  EXPECT_EQ(namesOf(table.rows(2)), "");
  EXPECT_EQ(table.groups(), 3);
  EXPECT_EQ(table.find(-3, 2)->Name, "b");
  EXPECT_EQ(table.find(5, 2), nullptr);
  EXPECT_EQ(table.get(5, 2).Id, 0);
  EXPECT_THROW(table.at(5, 2), std::out_of_range);

  read("entries", table, available | firstWins);
  EXPECT_EQ(namesOf(table.rows()), "adbf");
  read("entries", table, available | anyCase | lastWins);
  EXPECT_EQ(namesOf(table.rows()), "acdef");
  try {
    read("entries", table, available);
    ADD_FAILURE();
  } catch (const TableError& error) {
    EXPECT_STREQ(error.what(), "entries: two rows have the key -3, 2");
  }
}

TEST(Table, findsTextsAndFractions) {
  Table<Entry, &Entry::Name> names;
  names.set("names", {{1, 2, "a"}, {1, 3, "a longer name than most"}, {1, 4, ""}});
  EXPECT_EQ(names.find("a longer name than most")->Id, 3);
  EXPECT_EQ(names.find(std::string_view())->Id, 4);
  EXPECT_EQ(names.find("b"), nullptr);

  Table<Inner, &Inner::MaxHp> damages;
  damages.set("damages", {{0.5}, {1e300}});
  EXPECT_EQ(damages.find(1e300)->MaxHp, 1e300);
  EXPECT_EQ(damages.find(0.0), nullptr);
}

TEST(Table, tiersReached) {
  Table<Inner> tiers;
  tiers.set("tiers", {{100}, {200}, {50}});
  auto reached = [&](double damage) {
    const Inner* tier = tiers.rows().last([&](const Inner& row) { return row.MaxHp <= damage; });
    return tier ? tier->MaxHp : 0;
  };
  EXPECT_EQ(reached(99), 0);
  EXPECT_EQ(reached(199), 100);
  EXPECT_EQ(reached(200), 50);
}

TEST(Table, namesOfDocuments) {
  EXPECT_EQ(TableName(CommonDataType::EQUIPMENT), "equipment");
  EXPECT_EQ(TableName(CommonDataType::LEVEL_EXP_3), "level_exp3");
}

}  // namespace

TEST(TableReader, refusesWhatWouldTakeAllMemoryOrOverflow) {
  const std::string name(300, 'n'), many = "available=y; starting_rank=2000000000; max_level=2000000000\n";
  const std::pair<CommonDataType, std::string> cases[] = {
      {INSULT, std::string(100'001, '\n')},
      {BATTLE_CONTENTS, "boss_no=2000000000"},
      {BATTLE_CONTENTS, "boss_no=9; boss_rank=1; boss_name=" + name},
      {ACHIEVEMENT, "name_alias=" + name},
      {LEVEL_STAT, "level_up_value_1=1; " + many},
      {LEAGUE, many + many},
      {MASTERY, many + many},
  };
  for (const auto& [table, lines] : cases)
    EXPECT_THROW(tablesOf({{table, lines}}), TableError) << nameOf(table);
}

TEST(TableReader, keepsColumnsThatOtherProgramsKnow) {
  const CommonData tables =
      tablesOf({{MAP, "data_id=1; simeple_map_image=small; bg_image_1=sky; bg_image_2=hills"},
                {DIMENSION_TOWER, "region_id=1; available=y; ui_x_pos=-1.5"},
                {COSTUME, "type=COSTUME; data_id=1; available=y; two_hand_weapon=spear; wing=y"},
                {TRAINING_INFO, "data_id=1; available=y; presentation_type=AMPLIFIER"},
                {GUILD_LEVEL, "level=1; funds_dist_1=0.5; funds_dist_2=0.25"},
                {NPC_PRESET, "npc_id=1; situation_1=rain; situation_2=snow"},
                {BATTLE_CONTENTS, "boss_no=2; boss_rank=1; boss_sum=9; difficulty=HELL"},
                {APPEARANCE, "head=a; man_head=0; woman_head=7\nhair=b\nhead=c; man_head=8"}});
  EXPECT_EQ(tables.GetMapData(1).SimpleMapImage, "small");
  EXPECT_EQ(tables.GetMapData(1).BackgroundImageList, (std::vector<std::string>{"sky", "hills"}));
  EXPECT_EQ(tables.GetDimensionTowerData(1)->UIXPos, -1.5F);
  EXPECT_EQ(tables.GetCostumeData(1)->TwoHandWeapon, "spear");
  EXPECT_TRUE(tables.GetCostumeData(1)->Wing);
  EXPECT_EQ(tables.GetTrainingInfoData(1).PresentationType, AbilityFormulaType::AMPLIFIER);
  EXPECT_EQ(tables.GetGuildLevelData(1)->FundsDistributionRatioList, (std::vector{0.5F, 0.25F}));
  EXPECT_EQ(tables.GetNpcPreset(1)->SituationList, (std::vector<std::string>{"rain"}));
  EXPECT_EQ(tables.GetBattleContentsData(2).BossSum, 9);
  EXPECT_EQ(tables.GetBattleContentsData(2).Difficulty, ContentsDifficulty::HELL);
  EXPECT_EQ(tables.GetAppearanceData().HeadList, (std::vector<std::string>{"a", "c"}));
  EXPECT_EQ(tables.GetAppearanceData().ManHeadList, (std::vector{8}));
  EXPECT_EQ(tables.GetAppearanceData().WomanHeadList, (std::vector{7}));
}
