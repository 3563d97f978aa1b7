// The tables that the game comes with.
#include <gtest/gtest.h>

#include <filesystem>
#include <mutex>

#include "base/Files.h"
#include "tables/CommonData.h"
#include "tables/ContentCheck.h"
#include "tables/DataText.h"
#include "tables/TableStore.h"

TEST(Content, HasNoColumnThatNobodyReads) {
  TableStore store(builtFolder("tables"));
  std::mutex mutex;
  CommonData([&](const TableName& name) { return store.document(name); },
             [&](const std::string& table, const std::string& column) {
               std::lock_guard lock(mutex);
               ADD_FAILURE() << table << ": " << column;
             });
}

TEST(Content, IsComplete) {
  std::string templates;
  for (const auto& file : std::filesystem::recursive_directory_iterator("assets/templates"))
    templates += readFile(file.path()).value_or("");
  ContentAssets assets;
  assets.hasTemplate = [&](const std::string& name) {
    return templates.find("name=\"" + name + "\"") != templates.npos;
  };
  for (const std::string& fault : checkContent(TableStore(builtFolder("tables")), assets))
    ADD_FAILURE() << fault;
}

TEST(Content, HasTextsBeforeAnyTable) {
  TableStore store(builtFolder("tables"));
  DataText texts(store);
  for (int language = 0; language < static_cast<int>(Language::Language_End); ++language) {
    texts.language = static_cast<Language>(language);
    for (const char* alias : {"TEXT_OK", "TEXT_CANCEL", "UI_TEXT_LOCAL_DATA_SAVE_ERROR_TITLE"}) {
      EXPECT_NE(texts.GetText(alias), alias);
      EXPECT_NE(texts.GetText(alias), "");
    }
  }
}
