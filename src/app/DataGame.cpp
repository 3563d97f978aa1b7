#include "app/DataGame.h"

#include "app/Application.h"
#include "app/SaveFile.h"
#include "base/Files.h"
#include "base/FreePath.h"
#include "engine/Engine.h"
#include "records/PropertyStorage.h"

namespace fs = std::filesystem;

namespace {

// Renames a damaged save file, but never over an earlier one: somebody may still read the account key from
// that one by hand. Returns false if the file can't be renamed.
bool putAside(const fs::path& file) {
  for (const char* ending : {".damaged", ".damaged2", ".damaged3", ".damaged4", ".damaged5"}) {
    fs::path aside = file.string() + ending;
    std::error_code failure;
    if (fs::exists(fs::symlink_status(aside, failure))) continue;
    fs::rename(file, aside, failure);
    if (failure) break;
    logWarning("the saved settings can't be read; the file was moved to {}", aside.string());
    return true;
  }
  logError("{} can't be read or renamed; move it away to start with a new player", file.string());
  return false;
}

// The record is saved twice, because the account key is the only way to get the hero back.
fs::path spareOf(const fs::path& file) { return fs::path(file).replace_extension(".spare"); }

std::optional<ClientStoredData> readSaveFile(const fs::path& file) {
  return readSaveText(readFile(file).value_or(""));
}

// Returns the fields that must be up to date in the spare copy. A change of other settings doesn't renew that
// copy.
auto essenceOf(const ClientStoredData& record) {
  return std::tie(record.Guid, record.PropertyStorageVer, record.FirstOpen, record.Language);
}

// Replaces choices for the fate page by the usual ones if they are invalid or were saved by an old version.
void repairFateChoices(ClientStoredData& record) {
  constexpr int32 allAbilities = ClientStoredData::FIXED_FATE_MOTIFICATION_ABILITY, noAbility = 1000000;
  constexpr int32 usualClass = ClientStoredData::FIXED_FATE_MOTIFICATION_GRADE, highestClass = 1100000;
  auto check = [&](Reserved::Int place, int32 highest, int32 usual) {
    int32& value = record.ReservedIntValues[place];
    if (record.PropertyStorageVer < 21 || value < 0 || value > highest) value = usual;
  };
  check(Reserved::FateAbilityMask, allAbilities, allAbilities);
  check(Reserved::FateClass, highestClass, usualClass);
  check(Reserved::AdvancedFateAbilityMask, allAbilities, allAbilities);
  check(Reserved::AdvancedFateClass, highestClass, usualClass);
  // Older versions could save a choice without any ability, at which held draws never stop.
  for (auto place : {Reserved::FateAbilityMask, Reserved::AdvancedFateAbilityMask})
    if (int32& value = record.ReservedIntValues[place]; value == noAbility) value = allAbilities;
}

// Makes the login with this record leave out the state on this device, which is another hero's. Heroes of two
// servers may have the same number, but a state of an older version is never used.
void leaveOutState(ClientStoredData& record) {
  record.PropertyStorageVer = std::min(record.PropertyStorageVer, PropertyStorage::STORAGE_VERSION - 1);
}

}  // namespace

void DataGame::PreInit() {
  const Settings& settings = Application::settings();
  IsTestMode = settings.testMode;
  store_ = std::make_unique<TableStore>(settings.tables, settings.data / "tables");
  engine().translate = [](std::string_view alias) { return GetText(alias); };
  LoadClientStoredData();
  try {
    LoadTexts();  // the start screen already shows texts
  } catch (const TableError&) {
    // Load() throws this error again, and then InitScene shows it.
  }
}

void DataGame::LoadTexts() {
  if (!texts_) texts_ = std::make_unique<DataText>(*store_);
  applyLanguage();
}

void DataGame::Load() {
  LoadTexts();  // the error message about broken tables needs them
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
  tried_.reset();
  clientStoredData.Language = language;
  SaveClientStoredData();
  applyLanguage();
}

void DataGame::TryLanguage(Language language) {
  tried_ = Tried{language, tried_ ? tried_->own : clientStoredData.Language};
  clientStoredData.Language = language;
  applyLanguage();
}

fs::path DataGame::saveFile() const { return Application::settings().data / "save.json"; }

void DataGame::LoadClientStoredData() {
  clientStoredData = {};
  tried_.reset();
  saveFileInTheWay_ = false;
  std::error_code unknown;
  if (auto record = readSaveFile(saveFile())) {
    clientStoredData = std::move(*record);
  } else {
    clientStoredData = readSaveFile(spareOf(saveFile())).value_or(ClientStoredData());
    if (!Application::settings().leavesFilesAlone && fs::exists(fs::symlink_status(saveFile(), unknown)))
      saveFileInTheWay_ = !putAside(saveFile());
  }
  if (const std::string& wanted = Application::settings().language; !wanted.empty()) {
    ClientStoredData other;
    other.SetLanguage(wanted);
    TryLanguage(other.Language);
  }
  clientStoredData.SetLanguage(Application::deviceLanguage());
  repairFateChoices(clientStoredData);
  SaveClientStoredData();
}

bool DataGame::SaveClientStoredData() {
  ClientStoredData record = clientStoredData;
  if (tried_ && record.Language == tried_->language) record.Language = tried_->own;
  if (Application::settings().leavesFilesAlone) return false;
  makePrivateFolder(Application::settings().data);
  const fs::path spare = spareOf(saveFile());
  if (const auto kept = readSaveFile(spare);
      !saveFileInTheWay_ && (!kept || essenceOf(*kept) != essenceOf(record)))
    writeFile(spare, saveText(record));
  bool saved = !saveFileInTheWay_ && writeFile(saveFile(), saveText(record));
  if (!saved) logError("the settings can't be saved in {}", saveFile().string());
  return saved;
}

bool DataGame::HasClientStoredData() const {
  std::error_code unknown;
  return !saveFileInTheWay_ && fs::exists(saveFile(), unknown);
}

void DataGame::ClearPurchaseData() {
  clientStoredData.PurchaseProductId.clear();
  SaveClientStoredData();
}

std::string DataGame::SaveFileToString() const { return readFile(saveFile()).value_or(""); }

bool DataGame::KeepKey() {
  if (!SaveClientStoredData()) return false;
  ClientStoredData kept = readSaveText(SaveFileToString()).value_or(clientStoredData);
  leaveOutState(kept);
  return writeFile(freePath(fs::path(saveFile()).replace_extension(".earlier")), saveText(kept));
}

bool DataGame::StringToSaveFile(const std::string& text) {
  ClientStoredData restored = readSaveText(text).value_or(ClientStoredData());
  if (restored.Guid.empty()) return false;
  if (const std::string& present = clientStoredData.Guid; !present.empty() && present != restored.Guid) {
    if (!KeepKey()) return false;
    leaveOutState(restored);
  }
  restored.ReviewOk = true;
  restored.ReviewShowingCount = ClientStoredData::MAX_REVIEW_SHOWING_COUNT;
  tried_.reset();
  std::swap(clientStoredData, restored);
  clientStoredData.SetLanguage(Application::deviceLanguage());
  repairFateChoices(clientStoredData);
  if (!SaveClientStoredData()) {
    std::swap(clientStoredData, restored);
    return false;
  }
  applyLanguage();
  return true;
}
