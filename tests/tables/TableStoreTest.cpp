#include <gtest/gtest.h>

#include <fstream>

#include "base/Files.h"
#include "base/Log.h"
#include "support/TableFixture.h"
#include "support/TestFolder.h"
#include "tables/DataText.h"
#include "tables/TablePacking.h"
#include "tables/TableStore.h"

namespace fs = std::filesystem;

namespace {

class TableStoreTest : public testing::Test {
 protected:
  TableStoreTest() {
    fs::create_directories(builtIn);
    write(RULE_SERVER, "id_alias=COST; value=1");
    write(HELP, "contents=duel");
  }

  void write(const TableName& name, std::string_view lines) {
    std::ofstream(builtIn / (name + ".xml")) << documentOf(lines);
  }
  static std::string newer(std::string lines) {
    std::string text = documentOf(lines);
    return packTable(text.replace(text.find(">1<"), 3, ">2<"));
  }

  TestFolder folder{"vorn-tables"};
  fs::path builtIn = folder / "tables", cache = folder / "cache";
};

TEST_F(TableStoreTest, downloadsWhatDiffersFromTheServer) {
  TableStore store(builtIn, cache);
  EXPECT_EQ(store.tables()->GetRuleServer("COST"), 0);
  auto before = store.load();
  EXPECT_EQ(before->GetRuleServer("COST"), 1);

  store.setServerVersion(RULE_SERVER, 2);
  store.setServerVersion(HELP, 2);
  store.setServerVersion(ALL, 5);
  store.setServerVersion(static_cast<CommonDataType>(4000), 5);
  EXPECT_EQ(store.firstOutdated(), RULE_SERVER);
  EXPECT_TRUE(store.update(RULE_SERVER, newer("id_alias=COST; value=3")));
  EXPECT_EQ(store.firstOutdated(), HELP);
  EXPECT_TRUE(store.update(HELP, newer("contents=raid")));
  EXPECT_EQ(store.firstOutdated(), std::nullopt);
  store.setServerVersion(HELP, 1);  // the operator has taken the change back
  EXPECT_EQ(store.firstOutdated(), HELP);

  auto after = store.load();
  EXPECT_EQ(after->GetRuleServer("COST"), 3);
  EXPECT_EQ(before->GetRuleServer("COST"), 1);
  EXPECT_EQ(TableStore(builtIn, cache).load()->GetRuleServer("COST"), 3);
  EXPECT_EQ(TableStore(builtIn).version(RULE_SERVER), 1);
}

TEST_F(TableStoreTest, usesWhatItCannotSave) {
  TableStore store(builtIn, cache);
  writeFile(cache, "in the way, as if the disk were full");
  store.setServerVersion(RULE_SERVER, 2);
  EXPECT_TRUE(store.update(RULE_SERVER, newer("id_alias=COST; value=3")));
  EXPECT_NE(store.firstOutdated(), RULE_SERVER);
  EXPECT_EQ(store.load()->GetRuleServer("COST"), 3);
  store.amend(RULE_SERVER, [](const std::string& text) { return text; });
  EXPECT_EQ(store.load()->GetRuleServer("COST"), 3);
}

TEST_F(TableStoreTest, withoutFilesAllTablesAreEmpty) {
  EXPECT_EQ(TableStore(folder / "nothing").load()->GetRuleServer("COST"), 0);
}

TEST_F(TableStoreTest, refusesWhatIsNoTable) {
  TableStore store(builtIn, cache);
  std::string good = newer("id_alias=COST; value=3");
  EXPECT_FALSE(store.update(ALL, good));
  EXPECT_FALSE(store.update(static_cast<CommonDataType>(-1), good));
  EXPECT_FALSE(store.update(RULE_SERVER, ""));
  EXPECT_FALSE(store.update(HELP, good));
  EXPECT_FALSE(store.update(RULE_SERVER, good.substr(0, good.size() / 2)));
  EXPECT_FALSE(store.update(RULE_SERVER, packTable("<root/>")));
  EXPECT_FALSE(store.update(RULE_SERVER, packTable(std::string(17 << 20, ' '))));
  EXPECT_EQ(store.version(RULE_SERVER), 1);
}

TEST_F(TableStoreTest, fallsBackToTheGamesOwnCopy) {
  LogCapture log([](LogLevel, std::string_view) {});
  std::string truncated = "<root><item><version>2</version></item><item>";
  for (const std::string& broken : {std::string("damaged"), packTable(truncated),
                                    newer("id_alias=COST; value=three"), newer("contents=raid")}) {
    TableStore(builtIn, cache).update(HELP, newer("contents=raid"));
    writeFile(cache / "actdata5", broken);
    TableStore store(builtIn, cache);
    EXPECT_EQ(store.load()->GetRuleServer("COST"), 1);
    EXPECT_EQ(store.version(RULE_SERVER), 1);
    EXPECT_EQ(store.version(HELP), 2);
    EXPECT_FALSE(fs::exists(cache / "actdata5"));
  }
  write(RULE_SERVER, "id_alias=COST; value=three");
  EXPECT_THROW(TableStore(builtIn, cache).load(), TableError);
}

TEST_F(TableStoreTest, asksAgainForWhatIsLostWhileTheGameRuns) {
  LogCapture log([](LogLevel, std::string_view) {});
  TableStore store(builtIn, cache);
  store.setServerVersion(RULE_SERVER, 1);
  auto lose = [&] {
    ASSERT_TRUE(store.update(HELP, newer("contents=raid; of_later_versions=1")));
    writeFile(cache / "actdata37", "damaged");
  };
  lose();
  store.setServerVersion(HELP, 2);
  EXPECT_EQ(store.firstOutdated(), HELP);
  lose();
  store.load();
  EXPECT_EQ(store.firstOutdated(), HELP);
  store.ResetCommonDataClientVersion();
  EXPECT_EQ(store.firstOutdated(), RULE_SERVER);
}

TEST_F(TableStoreTest, sendsTables) {
  TableStore store(builtIn);
  EXPECT_EQ(unpackTable(store.packed(RULE_SERVER)), documentOf("id_alias=COST; value=1"));
  EXPECT_EQ(store.totalDataSize(),
            documentOf("id_alias=COST; value=1").size() + documentOf("contents=duel").size());
}

TEST(TablePacking, takesALengthThatDoesNotAgree) {
  LogCapture log([](LogLevel, std::string_view) {});
  for (std::string text : {"", "한국어 text"}) {
    std::string packed = packTable(text);
    EXPECT_EQ(packed[0], static_cast<char>(text.size()));
    EXPECT_EQ(unpackTable(packed), text);
    for (char length : {'\0', '\x7f'}) {
      packed[0] = length;
      EXPECT_EQ(unpackTable(packed), text);
    }
    packed[3] = '\x7f';
    EXPECT_EQ(unpackTable(packed), text);
  }
}

TEST_F(TableStoreTest, textsInThePlayersLanguage) {
  write("text_preload", "alias=TEXT_OK; ko=확인; en=OK; jp=; fr=Oui");
  write("text_client", "alias=TEXT_OK; en=late\nalias=TEXT_WON; en={b}@0{/b} won @1");
  write(TEXT_REF, "alias=TEXT_OK; en=table\nalias=TEXT_RAID; en=Raid");
  write(TEXT_REF_SCENARIO, "alias=TEXT_RAID; en=later");
  TableStore store(builtIn);
  DataText texts(store);
  EXPECT_EQ(texts.GetText("TEXT_OK"), "TEXT_OK");
  const std::pair<Language, const char*> languages[] = {{Language::KOREAN, "확인"},
                                                        {Language::JAPANESE, ""},
                                                        {Language::FRENCH, "Oui"},
                                                        {Language::GERMAN, "OK"},
                                                        {Language::Language_End, "TEXT_OK"}};
  for (auto [language, text] : languages) {
    texts.language = language;
    EXPECT_EQ(texts.GetText("TEXT_OK"), text);
  }
  texts.language = Language::ENGLISH;
  EXPECT_EQ(texts.GetText("TEXT_RAID"), "TEXT_RAID");
  store.load();
  EXPECT_EQ(texts.GetText("TEXT_RAID"), "Raid");
  EXPECT_EQ(store.tables()->GetText("TEXT_OK", Language::GERMAN), "table");
  EXPECT_EQ(texts.GetTextValue("TEXT_WON", "{color=red}Kim{/color}", 5),
            "<b><color=red>Kim</color></b> won 5");
  fs::remove(builtIn / "text_client.xml");
  EXPECT_THROW(DataText{store}, TableError);
}

TEST_F(TableStoreTest, placesInTexts) {
  const struct {
    const char *text, *filled;
  } cases[] = {
      {"plain", "plain"},
      {"@0 and @1.", "a and 1.5."},
      {"@1@0@0", "1.5aa"},
      {"x @x gone @0 stays", "x a stays"},
      {"x @b gone @ @0", "x a"},
      {"@0@0@0@0@0@0@0@0@0@0@10-@12 gone", "aaaaaaaaaak-"},
      {"@0@0@0@0@0@0@0@0@0@0@1 b", "aaaaaaaaaa1.5 b"},
      {"@0@0@0@0@0@0@0@0@0@0@0@0@0", "T"},
  };
  write("text_preload", "alias=TEXT_OK");
  for (const auto& [text, filled] : cases) {
    write("text_client", "alias=T; en=" + std::string(text));
    TableStore store(builtIn);
    DataText texts(store);
    texts.language = Language::ENGLISH;
    EXPECT_EQ(texts.GetTextValue("T", "a", 1.5, 0, 0, 0, 0, 0, 0, 0, 0, "k", 0), filled) << text;
  }
}

}  // namespace
