#include "tables/TableStore.h"

#include <pugixml.hpp>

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

// The version stands in the first row; without a row it is no table.
std::optional<int32> versionOf(const std::string& text) {
  pugi::xml_document start;  // cut behind the first row, which is all right: what was read stays
  start.load_buffer(text.data(), std::min(text.find("</item>"), text.size()));
  pugi::xml_node row = start.child("root").child("item");
  return row ? std::optional(static_cast<int32>(row.child("version").text().as_int())) : std::nullopt;
}

}  // namespace

TableStore::TableStore(fs::path builtIn, fs::path cache)
    : builtIn_(std::move(builtIn)),
      cache_(std::move(cache)),
      tables_(std::make_shared<const CommonData>([](const TableName&) { return std::string(); })) {
  inParallel(tableCount, [this](std::size_t i) { check(static_cast<CommonDataType>(i + 1)); });
}

std::shared_ptr<const CommonData> TableStore::load() {
  for (;;) {
    try {
      tables_ = std::make_shared<const CommonData>([this](const TableName& name) { return document(name); });
      return tables_;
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

void TableStore::setServerVersion(CommonDataType table, int32 version) {
  if (isTable(table)) copies_[static_cast<std::size_t>(table)].serverVersion = version;
}

std::optional<CommonDataType> TableStore::firstOutdated() const {
  for (std::size_t i = 1; i < copies_.size(); ++i)
    if (copies_[i].version != copies_[i].serverVersion) return static_cast<CommonDataType>(i);
  return std::nullopt;
}

bool TableStore::update(CommonDataType table, std::string_view packed) {
  if (!isTable(table) || cache_.empty()) return false;
  std::optional<std::string> text = unpackTable(packed);
  if (!text || !versionOf(*text)) return false;
  if (!makePrivateFolder(cache_) || !writeFile(cached(table), packed)) return false;
  check(table);
  return true;
}

std::string TableStore::packed(CommonDataType table) const {
  return isTable(table) ? packTable(document(table)) : std::string();
}

std::string TableStore::document(const TableName& name) const {
  fs::path newer = cached(name.table);
  if (auto packed = newer.empty() ? std::nullopt : readFile(newer)) {
    std::optional<std::string> text = unpackTable(*packed);
    if (text && versionOf(*text)) return *text;
    logError("{}: the downloaded copy is damaged", name);
    std::error_code ignored;
    fs::remove(newer, ignored);
  }
  return readFile(builtIn_ / (name + ".xml")).value_or("");
}

fs::path TableStore::cached(CommonDataType table) const {
  if (cache_.empty() || !isTable(table)) return {};
  return cache_ / formatText("actdata{0}", static_cast<int32>(table));
}

void TableStore::check(CommonDataType table) {
  Copy& copy = copies_[static_cast<std::size_t>(table)];
  std::string text = document(table);
  copy.version = versionOf(text).value_or(0);
  copy.size = utf16Length(text);
}

bool TableStore::drop(const std::string& table) {
  bool dropped = false;
  for (int i = 1; i <= tableCount; ++i) {
    auto type = static_cast<CommonDataType>(i);
    std::error_code missing;
    if (!table.empty() && table != TableName(type)) continue;
    if (cache_.empty() || !fs::remove(cached(type), missing)) continue;
    check(type);
    dropped = true;
  }
  return dropped;
}
