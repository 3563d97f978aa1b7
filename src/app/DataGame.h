// The data of the game: the design tables, the texts, and what this device remembers.
#pragma once

#include <memory>
#include <optional>

#include "app/ClientStoredData.h"
#include "app/SingletonObject.h"
#include "tables/BattleFormula.h"
#include "tables/CommonData.h"
#include "tables/DataText.h"
#include "tables/TableStore.h"

class DataGame : public SingletonObject<DataGame> {
 public:
  // The current tables. Keep this pointer as long as you keep a pointer to a row.
  const std::shared_ptr<const ::CommonData>& CommonData() const { return store_->tables(); }
  TableStore& store() { return *store_; }
  // Returns the game's texts, or null if they can't be read.
  const DataText* texts() const { return texts_.get(); }

  // Reads all tables, at the start and again after newer ones have arrived. Throws a TableError if that
  // fails.
  void Load();

  ClientStoredData clientStoredData;
  void LoadClientStoredData();
  bool SaveClientStoredData();  // returns false if the save file wasn't written
  bool HasClientStoredData() const;
  void ClearPurchaseData();
  void SetLanguage(Language language);
  void TryLanguage(Language language);  // only for this run: the player's own choice stays saved

  // Copies the save file to a file of its own, because another account's key is about to replace this one.
  // Returns false if that fails.
  bool KeepKey();
  // Returns the whole save file, for the copy in the cloud.
  std::string SaveFileToString() const;
  // Loads a save file. Returns false and keeps the present settings if the text has no account key, or if it
  // can't be saved.
  bool StringToSaveFile(const std::string& text);

  BattleFormula battleFormula;  // filled when the hero's strength and the reward bonuses are calculated
  bool IsTestMode = false;

  void PreInit() override;

 private:
  std::filesystem::path saveFile() const;
  void LoadTexts();
  void applyLanguage();

  struct Tried {
    Language language, own;
  };
  std::optional<Tried> tried_;
  bool saveFileInTheWay_ = false;  // the save file can neither be read nor renamed
  std::unique_ptr<TableStore> store_;
  std::unique_ptr<DataText> texts_;
};

// Returns the text with this alias in the player's language, with @0, @1, ... replaced by the values.
template <class... Values>
std::string GetText(std::string_view alias, const Values&... values) {
  const DataText* texts = DataGame::Instance->texts();
  if (!texts) return std::string(alias);
  if constexpr (sizeof...(values) == 0)
    return texts->GetText(alias);
  else
    return texts->GetTextValue(alias, values...);
}
