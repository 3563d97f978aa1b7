// Tests the reader of downloaded tables. The first byte of an input is a table's number, the rest its
// document, packed or not.
#include "Fuzz.h"
#include "base/Files.h"
#include "base/Log.h"
#include "tables/CommonData.h"
#include "tables/TablePacking.h"
#include "tables/TableReader.h"
#include "tables/TableStore.h"

std::vector<std::string> fuzzSeeds() {
  TableStore store(builtFolder("tables"));
  std::vector<std::string> seeds;
  for (int table = 1; table <= static_cast<int>(CommonDataType::COUNT); ++table) {
    std::string text = store.document(static_cast<CommonDataType>(table));
    if (auto cut = text.find("<item>", 4000); cut != text.npos) text.replace(cut, text.npos, "</root>");
    seeds.push_back(static_cast<char>(table) + (table % 32 ? text : packTable(text)));
  }
  return seeds;
}

// Reads the tables on one thread, which is much faster for so few rows.
template <class... Domains>
static void readEach(TableDomains<Domains...> tables, TableReader& read) {
  (static_cast<Domains&>(tables).read(read), ...);
}

extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, std::size_t size) {
  if (size == 0) return 0;
  static LogCapture quiet([](LogLevel, std::string_view) {});
  std::string_view bytes(reinterpret_cast<const char*>(data + 1), size - 1);
  std::string text = bytes.starts_with('<') ? std::string(bytes) : unpackTable(bytes).value_or("");
  TableReader read(
      [&](const TableName& name) { return static_cast<int>(name.table) == data[0] ? text : ""; });
  try {
    readEach(AllTables(), read);
  } catch (const TableError&) {  // the reader refuses a table with this error
  }
  return 0;
}
