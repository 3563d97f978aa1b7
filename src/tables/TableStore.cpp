#include "tables/TableStore.h"

#include <fmt/ranges.h>
#include <sys/stat.h>

#include <algorithm>
#include <mutex>
#include <pugixml.hpp>
#include <set>

#include "base/Files.h"
#include "base/Format.h"
#include "base/Log.h"
#include "base/Parallel.h"
#include "tables/CommonData.h"
#include "tables/TablePacking.h"

namespace fs = std::filesystem;

namespace {

constexpr int tableCount = static_cast<int>(CommonDataType::COUNT);

bool isTable(CommonDataType table) {
  return table > CommonDataType::ALL && static_cast<int>(table) <= tableCount;
}

struct FirstRow {
  int32 version = 0;
  std::set<std::string> columns;  // numbered columns count as one
};

// Returns nothing if the text has no row: then it isn't a table.
std::optional<FirstRow> firstRowOf(const std::string& text) {
  // Only the first row is read. The parser reports that the document has no end, but keeps what it has read.
  pugi::xml_document start;
  start.load_buffer(text.data(), std::min(text.find("</item>"), text.size()));
  pugi::xml_node item = start.child("root").child("item");
  if (!item) return std::nullopt;
  FirstRow row{item.child("version").text().as_int()};
  for (pugi::xml_node cell : item.children()) {
    std::string column = cell.name();
    std::erase_if(column, [](char sign) { return sign >= '0' && sign <= '9'; });
    if (column != "version" && column != "available") row.columns.insert(column);
  }
  return row;
}

// Whether two documents are versions of the same table. A document doesn't contain its name, but versions
// have mostly the same columns.
bool ofOneTable(const FirstRow& a, const FirstRow& b) {
  auto shared = std::ranges::count_if(a.columns, [&](auto& column) { return b.columns.contains(column); });
  return 2 * shared >= std::min(std::ssize(a.columns), std::ssize(b.columns));
}

std::string documentIn(const fs::path& folder, const TableName& name) {
  return readFile(folder / (name + ".xml")).value_or("");
}

// Returns a text that changes whenever the files in the folder change.
std::string stampOf(const fs::path& folder) {
  std::set<std::string> files;
  std::error_code missing;
  for (const fs::directory_entry& entry : fs::directory_iterator(folder, missing)) {
    struct stat file {};
    if (stat(entry.path().c_str(), &file) == 0)
      files.insert(fmt::format("{} {} {} {}.{}\n", entry.path().string(), file.st_ino, file.st_size,
                               file.st_mtim.tv_sec, file.st_mtim.tv_nsec));
  }
  return fmt::format("{}", fmt::join(files, ""));
}

// The tables that were read last, and what they were read from. The game, its server and the next game in the
// same program share them, so that the same tables aren't read again.
struct Last {
  std::mutex mutex;
  std::string sources;
  std::shared_ptr<const CommonData> tables;
} last;

}  // namespace

TableStore::TableStore(fs::path builtIn, fs::path cache)
    : builtIn_(std::move(builtIn)),
      cache_(std::move(cache)),
      tables_(std::make_shared<const CommonData>([](const TableName&) { return std::string(); })) {
  inParallel(tableCount, [this](std::size_t i) { check(static_cast<CommonDataType>(i + 1)); });
}

std::shared_ptr<const CommonData> TableStore::load() {
  for (std::size_t i = 1; i < copies_.size(); ++i)
    if (!copies_[i].isBuiltIn) check(static_cast<CommonDataType>(i));
  for (;;) {
    try {
      std::string sources = stampOf(builtIn_);
      for (std::size_t i = 1; i < copies_.size(); ++i)
        if (!copies_[i].isBuiltIn) sources += document(static_cast<CommonDataType>(i));
      std::lock_guard lock(last.mutex);
      if (!last.tables || sources != last.sources) {
        auto newest = [this](const TableName& name) { return document(name); };
        last.tables = std::make_shared<const CommonData>(newest);
        last.sources = std::move(sources);
      }
      return tables_ = last.tables;
    } catch (const TableError& error) {
      logError("{}", error.what());
      if (!drop(error.table) && !drop("")) throw;
    }
  }
}

int64 TableStore::totalDataSize() const {
  int64 total = 0;
  for (const Copy& copy : copies_) total += copy.size;
  return total;
}

void TableStore::ResetCommonDataClientVersion() {
  for (Copy& copy : copies_) {
    copy.version = 0;
    copy.isBuiltIn = true;
  }
}

void TableStore::setServerVersion(CommonDataType table, int32 version) {
  if (!isTable(table)) return;
  Copy& copy = copies_[static_cast<std::size_t>(table)];
  copy.serverVersion = version;
  if (!copy.isBuiltIn) check(table);  // its file may have been damaged meanwhile
}

std::optional<CommonDataType> TableStore::firstOutdated() const {
  for (std::size_t i = 1; i < copies_.size(); ++i)
    if (copies_[i].version != copies_[i].serverVersion) return static_cast<CommonDataType>(i);
  return std::nullopt;
}

bool TableStore::update(CommonDataType table, std::string_view packed) {
  if (!isTable(table) || cache_.empty()) return false;
  std::optional<std::string> text = unpack(table, packed);
  if (!text) return false;
  amended_.erase(table);
  unsaved_.erase(table);
  if (!makePrivateFolder(cache_) || !writeFile(cached(table), packed)) {
    logWarning("{}: the table can't be saved, so it is only used until the program ends",
               std::string(TableName(table)));
    unsaved_[table] = std::move(*text);
  }
  check(table);
  return true;
}

bool TableStore::amend(CommonDataType table, const std::function<std::string(const std::string&)>& change) {
  auto known = amended_.extract(table);
  std::string text = change(document(table));
  const bool isNew = known.empty() || known.mapped() != text;
  amended_[table] = std::move(text);
  check(table);
  return isNew;
}

std::string TableStore::packed(CommonDataType table) const {
  return isTable(table) ? packTable(document(table)) : std::string();
}

std::string TableStore::document(const TableName& name) const {
  if (auto amended = amended_.find(name.table); amended != amended_.end()) return amended->second;
  std::optional<std::string> newer = downloaded(name.table);
  return newer ? std::move(*newer) : builtIn(name);
}

std::string TableStore::builtIn(const TableName& name) const { return documentIn(builtIn_, name); }

std::optional<std::string> TableStore::unpack(CommonDataType table, std::string_view packed) const {
  std::optional<std::string> text = unpackTable(packed);
  std::optional<FirstRow> row = text ? firstRowOf(*text) : std::nullopt;
  if (!row || !ofOneTable(*row, firstRowOf(builtIn(table)).value_or(*row))) return std::nullopt;
  return text;
}

std::optional<std::string> TableStore::downloaded(CommonDataType table) const {
  if (auto unsaved = unsaved_.find(table); unsaved != unsaved_.end()) return unsaved->second;
  fs::path file = cached(table);
  std::error_code ignored;
  if (!fs::exists(file, ignored)) return std::nullopt;
  if (auto text = unpack(table, readFile(file).value_or(""))) return text;
  logError("{}: the downloaded copy is damaged", std::string(TableName(table)));
  fs::remove(file, ignored);
  return std::nullopt;
}

fs::path TableStore::cached(CommonDataType table) const {
  if (cache_.empty() || !isTable(table)) return {};
  return cache_ / formatText("actdata{0}", static_cast<int32>(table));
}

void TableStore::check(CommonDataType table) {
  Copy& copy = copies_[static_cast<std::size_t>(table)];
  std::optional<std::string> newer = amended_.contains(table) ? amended_.at(table) : downloaded(table);
  copy.isBuiltIn = !newer;
  std::string text = newer ? std::move(*newer) : builtIn(table);
  copy.version = firstRowOf(text).value_or(FirstRow()).version;
  copy.size = utf16Length(text);
}

bool TableStore::drop(const std::string& table) {
  bool dropped = false;
  for (int i = 1; i <= tableCount; ++i) {
    auto type = static_cast<CommonDataType>(i);
    std::error_code missing;
    if (!table.empty() && table != TableName(type)) continue;
    const bool inMemory = amended_.erase(type) + unsaved_.erase(type) > 0;
    if (!(!cache_.empty() && fs::remove(cached(type), missing)) && !inMemory) continue;
    check(type);
    dropped = true;
  }
  return dropped;
}
