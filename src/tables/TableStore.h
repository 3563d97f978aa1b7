// The design tables of this machine: the game's own copies, newer ones that a server sent, what a server
// changes in them, and the generation that was read from them last. For one thread.
#pragma once

#include <array>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>

#include "tables/TableDocuments.h"

class CommonData;

class TableStore {
 public:
  // Downloaded tables are kept in the cache folder; without one, there are none.
  explicit TableStore(std::filesystem::path builtIn, std::filesystem::path cache = {});

  // Reads all tables into a new generation. A downloaded copy that can't be read makes way for the game's
  // own; when that can't be read either, it throws a TableError and the last generation stays.
  std::shared_ptr<const CommonData> load();
  // The last generation; all of its tables are empty before the first load.
  const std::shared_ptr<const CommonData>& tables() const { return tables_; }

  // The XML text of a document; empty when there is none.
  std::string document(const TableName& name) const;
  int32 version(CommonDataType table) const { return copies_.at(static_cast<std::size_t>(table)).version; }
  // The length of all tables in UTF-16 units, by which server and client compare theirs.
  int64 totalDataSize() const;

  // As if the client had none of the tables: all that the server has are outdated.
  void ResetCommonDataClientVersion();
  void setServerVersion(CommonDataType table, int32 version);
  // The first table whose version isn't the server's.
  std::optional<CommonDataType> firstOutdated() const;
  // Keeps a downloaded table for the next load. False when it isn't one.
  bool update(CommonDataType table, std::string_view packed);
  // Has the next load read a changed text of the copy that is there. It counts until the copy is another one.
  // False when that is nothing new.
  bool amend(CommonDataType table, const std::function<std::string(const std::string&)>& change);
  // A table as it is sent.
  std::string packed(CommonDataType table) const;

 private:
  struct Copy {
    int32 version = 0, serverVersion = 0;
    int64 size = 0;
    bool isBuiltIn = true;
  };

  std::filesystem::path cached(CommonDataType table) const;
  std::string builtIn(const TableName& name) const;
  // The text of a download, when it is that table's.
  std::optional<std::string> unpack(CommonDataType table, std::string_view packed) const;
  // A copy that is damaged or of another table is deleted.
  std::optional<std::string> downloaded(CommonDataType table) const;
  // Notes version and size of the copy that is there now.
  void check(CommonDataType table);
  // Drops the downloaded copy of one table, or of all. False when there was none.
  bool drop(const std::string& table);

  std::filesystem::path builtIn_, cache_;
  std::map<CommonDataType, std::string> amended_;
  std::array<Copy, static_cast<std::size_t>(CommonDataType::COUNT) + 1> copies_;
  std::shared_ptr<const CommonData> tables_;
};
