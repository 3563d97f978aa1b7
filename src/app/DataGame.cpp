#include "app/DataGame.h"

#include <nlohmann/json.hpp>

#include "app/Application.h"
#include "base/Files.h"
#include "engine/Engine.h"

namespace fs = std::filesystem;

namespace {

constexpr const char* saveKey = "client_data";

// The save file holds its records by key.
std::string saveText(const ClientStoredData& record) {
  return fmt::format("{{\"{}\": {}}}\n", saveKey, record.ToString());
}
ClientStoredData readSaveText(const std::string& text) {
  return ClientStoredData::fromString(nlohmann::json::parse(text).at(saveKey).dump());
}

// Whoever is asked for a class of items or a mask of abilities gets one that the screen can show.
void repairFateChoices(ClientStoredData& record) {
  constexpr int32 allAbilities = ClientStoredData::FIXED_FATE_MOTIFICATION_ABILITY;
  constexpr int32 usualClass = ClientStoredData::FIXED_FATE_MOTIFICATION_GRADE, highestClass = 1100000;
  auto check = [&](Reserved::Int place, int32 highest, int32 usual) {
    int32& value = record.ReservedIntValues[place];
    if (record.PropertyStorageVer < 21 || value < 0 || value > highest) value = usual;
  };
  check(Reserved::FateAbilityMask, allAbilities, allAbilities);
  check(Reserved::FateClass, highestClass, usualClass);
  check(Reserved::AdvancedFateAbilityMask, allAbilities, allAbilities);
  check(Reserved::AdvancedFateClass, highestClass, usualClass);
}

}  // namespace

void DataGame::PreInit() {
  const Settings& settings = Application::settings();
  IsTestMode = settings.testMode;
  store_ = std::make_unique<TableStore>(settings.tables, settings.data / "tables");
  engine().translate = [](std::string_view alias) { return GetText(alias); };
  LoadClientStoredData();
}

void DataGame::Load() {
  if (!texts_) texts_ = std::make_unique<DataText>(*store_);
  applyLanguage();  // for the message, should the tables be broken
  store_->load();
  applyLanguage();
}

void DataGame::applyLanguage() {
  if (texts_) texts_->language = clientStoredData.Language;
  const std::string& font = CommonData()->GetFontAlias(clientStoredData.Language);
  if (!font.empty()) engine().font = font;
  ++engine().translations;
}

void DataGame::SetLanguage(Language language) {
  clientStoredData.Language = language;
  SaveClientStoredData();
  applyLanguage();
}

fs::path DataGame::saveFile() const { return Application::settings().data / "save.json"; }

void DataGame::LoadClientStoredData() {
  clientStoredData = {};
  if (auto text = readFile(saveFile())) {
    try {
      clientStoredData = readSaveText(*text);
    } catch (const std::exception& error) {
      // The account key may still be read from it by hand.
      fs::path aside = saveFile();
      aside += ".damaged";
      logError("the saved settings can't be read and are now in {}", aside.string());
      std::error_code failure;
      fs::rename(saveFile(), aside, failure);
    }
  }
  if (!Application::settings().language.empty()) clientStoredData.Language = Language::NONE;
  clientStoredData.SetLanguage(Application::deviceLanguage());
  repairFateChoices(clientStoredData);
  SaveClientStoredData();
}

bool DataGame::SaveClientStoredData() {
  makePrivateFolder(Application::settings().data);
  bool saved = writeFile(saveFile(), saveText(clientStoredData));
  if (!saved) logError("{}: the settings can't be saved", saveFile().string());
  return saved;
}

bool DataGame::HasClientStoredData() const { return fs::exists(saveFile()); }

void DataGame::ClearPurchaseData() {
  clientStoredData.PurchaseProductId.clear();
  SaveClientStoredData();
}

std::string DataGame::SaveFileToString() const { return readFile(saveFile()).value_or(""); }

bool DataGame::StringToSaveFile(const std::string& text) {
  ClientStoredData restored;
  try {
    restored = readSaveText(text);
  } catch (const std::exception&) {
    return false;
  }
  if (restored.Guid.empty()) return false;
  restored.ReviewOk = true;
  restored.ReviewShowingCount = ClientStoredData::MAX_REVIEW_SHOWING_COUNT;
  std::swap(clientStoredData, restored);
  clientStoredData.SetLanguage(Application::deviceLanguage());
  repairFateChoices(clientStoredData);
  if (SaveClientStoredData()) return applyLanguage(), true;
  std::swap(clientStoredData, restored);
  return false;
}
