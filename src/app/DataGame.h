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
  // The tables as they were read last. Keep the pointer as long as you keep a row.
  const std::shared_ptr<const ::CommonData>& CommonData() const { return store_->tables(); }
  TableStore& store() { return *store_; }
  // Null when the game's own texts can't be read.
  const DataText* texts() const { return texts_.get(); }

  // Reads all tables anew, once newer ones have come. Throws a TableError when that can't be.
  void Load();

  ClientStoredData clientStoredData;
  void LoadClientStoredData();
  bool SaveClientStoredData();  // false when the disk refuses; the record stays as it is
  bool HasClientStoredData() const;
  void ClearPurchaseData();
  void SetLanguage(Language language);
  void TryLanguage(Language language);  // for this run: the player's own choice stays saved

  // The whole save file, as the cloud keeps it.
  std::string SaveFileToString() const;
  // Takes over a save file that has an account key; otherwise everything stays as it was.
  bool StringToSaveFile(const std::string& text);

  BattleFormula battleFormula;  // of the player: his hero and his reward bonuses fill it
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
  bool saveFileInTheWay_ = false;  // it can neither be read nor put aside
  std::unique_ptr<TableStore> store_;
  std::unique_ptr<DataText> texts_;
};

// The text of that alias in the player's language, with the values in the places of @0, @1, ...
template <class... Values>
std::string GetText(std::string_view alias, const Values&... values) {
  const DataText* texts = DataGame::Instance->texts();
  if (!texts) return std::string(alias);
  if constexpr (sizeof...(values) == 0)
    return texts->GetText(alias);
  else
    return texts->GetTextValue(alias, values...);
}
