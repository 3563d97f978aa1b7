#include <gtest/gtest.h>

#include "app/DataGame.h"
#include "base/Files.h"
#include "support/SmallGame.h"

namespace {

struct DataTest : testing::Test {
  std::unique_ptr<SmallGame> game;
  std::filesystem::path save;

  // Starts the game with this save file, or with the one from the last start.
  ClientStoredData& begin(const std::string& text = {}) {
    std::string before = text.empty() && game ? readFile(save).value_or("") : text;
    game.reset();
    game = std::make_unique<SmallGame>();
    save = game->data / "save.json";
    makePrivateFolder(game->data);
    if (!before.empty()) writeFile(save, before);
    return game->add<DataGame>().clientStoredData;
  }
};

TEST_F(DataTest, keepsSettingsFromStartToStart) {
  ClientStoredData& first = begin();
  EXPECT_EQ(first.Language, Language::ENGLISH);
  EXPECT_TRUE(DataGame::Instance->HasClientStoredData());
  first.Guid = "key";
  first.SFXVolume = 0.25f;
  first.ReservedBoolValues[Reserved::SkipMonsterRace] = true;
  EXPECT_TRUE(first.AddBlockUser("Kim \"the\" 왕"));
  EXPECT_FALSE(first.AddBlockUser("Kim \"the\" 왕"));
  for (int i = 1; i < 30; ++i) EXPECT_TRUE(first.AddBlockUser(std::to_string(i)));
  EXPECT_FALSE(first.AddBlockUser("one too many"));

  ClientStoredData& second = begin();
  EXPECT_EQ(second.Guid, "key");
  EXPECT_EQ(second.SFXVolume, 0.25f);
  EXPECT_TRUE(second.ReservedBoolValues[Reserved::SkipMonsterRace]);
  EXPECT_TRUE(second.IsBlockUser("Kim \"the\" 왕"));
  EXPECT_FALSE(second.IsBlockUser("kim \"the\" 왕"));
  second.RemoveBlockUser("29");
  EXPECT_FALSE(begin().IsBlockUser("29"));
}

TEST_F(DataTest, neverLosesAnAccountToTheDisk) {
  ClientStoredData& stored = begin(R"({"client_data": {"Guid": "key", "BGMVolume": "lou)");
  EXPECT_EQ(stored.Guid, "");
  std::string damaged = readFile(game->data / "save.json.damaged").value_or("");
  EXPECT_NE(damaged.find("key"), std::string::npos);

  begin(R"({"client_data": {"Guid": "key"}})");
  writeFile(save, R"({"client_data": {"Guid": "kez"}, "key_again": "key"})");
  DataGame::Instance->LoadClientStoredData();
  EXPECT_EQ(DataGame::Instance->clientStoredData.Guid, "key") << "from the spare copy";

  // A folder with the name of the new file makes writing fail, like a full disk.
  std::filesystem::create_directory(game->data / "save.json.new");
  EXPECT_FALSE(DataGame::Instance->SaveClientStoredData());
  DataGame::Instance->LoadClientStoredData();
  EXPECT_EQ(DataGame::Instance->clientStoredData.Guid, "key");
}

TEST_F(DataTest, keepsEveryKeyThatAServerMayGive) {
  const std::string key = R"(a "key"\of {another} server)";
  begin().Guid = key;
  EXPECT_TRUE(DataGame::Instance->SaveClientStoredData());
  EXPECT_EQ(begin().Guid, key);
}

TEST_F(DataTest, neverWritesOverASaveFileThatItCantRead) {
  begin();
  constexpr std::size_t tooLarge = 17 << 20;
  auto startOnALargeFile = [&] {
    std::filesystem::resize_file(save, tooLarge);
    DataGame::Instance->LoadClientStoredData();
  };
  for (const char* ending : {".damaged", ".damaged2", ".damaged3", ".damaged4", ".damaged5"}) {
    startOnALargeFile();
    EXPECT_EQ(std::filesystem::file_size(save.string() + ending), tooLarge);
    EXPECT_TRUE(DataGame::Instance->HasClientStoredData());
  }
  startOnALargeFile();  // all names for damaged files are taken
  EXPECT_FALSE(DataGame::Instance->SaveClientStoredData());
  EXPECT_FALSE(DataGame::Instance->HasClientStoredData());
  EXPECT_EQ(std::filesystem::file_size(save), tooLarge);
}

TEST_F(DataTest, savesTheChosenLanguageAndNotThatOfTheCommandLine) {
  auto saved = [] { return DataGame::Instance->SaveFileToString(); };
  EXPECT_EQ(begin(R"({"client_data": {"Language": 5}})").Language, Language::ENGLISH);
  EXPECT_NE(saved().find(R"("Language": 5)"), std::string::npos);
  DataGame::Instance->SetLanguage(Language::ENGLISH);
  EXPECT_NE(saved().find(R"("Language": 1)"), std::string::npos);
}

TEST_F(DataTest, takesOverOnlyACopyWithAnAccount) {
  begin().Guid = "old";
  DataGame::Instance->SaveClientStoredData();
  std::string before = DataGame::Instance->SaveFileToString();
  for (const char* bad : {"", "{", "[]", R"({"client_data": {}})", R"({"client_data": {"Guid": 3}})"})
    EXPECT_FALSE(DataGame::Instance->StringToSaveFile(bad)) << bad;
  EXPECT_EQ(DataGame::Instance->SaveFileToString(), before);
  EXPECT_TRUE(DataGame::Instance->StringToSaveFile(R"({"client_data": {"Guid": "new"}})"));
  EXPECT_EQ(readFile(game->data / "save.earlier1"), before) << "the old one can come back";
  const ClientStoredData& stored = begin();
  EXPECT_EQ(stored.Guid, "new");
  EXPECT_TRUE(stored.ReviewOk);
  EXPECT_EQ(stored.ReviewShowingCount, 2);
}

TEST_F(DataTest, repairsChoicesThatNoScreenCanShow) {
  struct Case {
    int version, place, value, expected;
  };
  for (auto [version, place, value, expected] : {Case{54, 3, -1, 1111111},
                                                 {54, 3, 1000001, 1000001},
                                                 {54, 3, 1000000, 1111111},
                                                 {54, 4, 1100000, 1100000},
                                                 {54, 4, 1100001, 1010000},
                                                 {54, 6, 1100001, 1010000},
                                                 {20, 5, 1000001, 1111111}}) {
    ClientStoredData record;
    record.PropertyStorageVer = version;
    record.ReservedIntValues[static_cast<std::size_t>(place)] = value;
    const ClientStoredData& loaded = begin("{\"client_data\": " + record.ToString() + "}");
    EXPECT_EQ(loaded.ReservedIntValues[static_cast<std::size_t>(place)], expected) << place << ' ' << value;
  }
}

TEST(ClientStoredData, speaksTheLanguageOfTheDevice) {
  for (auto [device, expected] : {std::pair("ko-KR", Language::KOREAN),
                                  {"pt", Language::PORTUGUESE_BRAZIL},
                                  {"zh", Language::ENGLISH},
                                  {"zh_TW", Language::CHINESE_TRADITIONAL},
                                  {"zh-Hans-HK", Language::CHINESE_SIMPLIFIED},
                                  {"it", Language::ENGLISH},
                                  {"kok", Language::ENGLISH},
                                  {"", Language::ENGLISH}}) {
    ClientStoredData record;
    record.SetLanguage(device);
    EXPECT_EQ(record.Language, expected) << device;
    record.SetLanguage("de");
    EXPECT_EQ(record.Language, expected);  // a language that is already set is kept
  }
}

}  // namespace
