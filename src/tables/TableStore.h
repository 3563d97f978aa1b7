// The design tables on this machine: the game's own copies, newer copies from a server, changes made by the
// server, and the version that was read from them last. Only one thread may use it.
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
  // Downloaded tables are kept in the folder `cache`. Without it, there are none.
  explicit TableStore(std::filesystem::path builtIn, std::filesystem::path cache = {});

  // Reads all tables into a new version, if anything has changed. If a downloaded or changed table can't be
  // read, the game's own copy is used. If that can't be read either, throws a TableError and keeps the last
  // version.
  std::shared_ptr<const CommonData> load();
  // Returns the last version. Before the first load(), all of its tables are empty.
  const std::shared_ptr<const CommonData>& tables() const { return tables_; }

  // Returns the XML text of a document, or an empty text if there is none.
  std::string document(const TableName& name) const;
  int32 version(CommonDataType table) const { return copies_.at(static_cast<std::size_t>(table)).version; }
  // Returns the length of all tables in UTF-16 units. Server and client compare it.
  int64 totalDataSize() const;

  // Forgets the versions of all tables here, so that each table of the server is downloaded again.
  void ResetCommonDataClientVersion();
  void setServerVersion(CommonDataType table, int32 version);
  // Returns the first table with another version than the server's.
  std::optional<CommonDataType> firstOutdated() const;
  // Saves a downloaded table for the next load(). On a full disk, the table is only kept until the program
  // ends. Returns false if the data isn't this table, or if there is no folder `cache`.
  bool update(CommonDataType table, std::string_view packed);
  // Changes the text that the next load() reads. The change is used until another copy of the table arrives.
  // Returns false if an earlier change has already led to the same text.
  bool amend(CommonDataType table, const std::function<std::string(const std::string&)>& change);
  // Returns a table in the form in which it is sent.
  std::string packed(CommonDataType table) const;

 private:
  struct Copy {
    int32 version = 0, serverVersion = 0;
    int64 size = 0;
    bool isBuiltIn = true;
  };

  std::filesystem::path cached(CommonDataType table) const;
  std::string builtIn(const TableName& name) const;
  // Returns the text of a download if it is a version of this table.
  std::optional<std::string> unpack(CommonDataType table, std::string_view packed) const;
  // Returns the downloaded text. Deletes the copy if it is damaged or belongs to another table.
  std::optional<std::string> downloaded(CommonDataType table) const;
  // Updates version and size for the current copy.
  void check(CommonDataType table);
  // Deletes the downloaded copy and the changed text of this table, or of all tables if the name is empty.
  // Returns false if there was neither.
  bool drop(const std::string& table);

  std::filesystem::path builtIn_, cache_;
  std::map<CommonDataType, std::string> amended_;
  std::map<CommonDataType, std::string> unsaved_;  // downloaded while the disk was full
  std::array<Copy, static_cast<std::size_t>(CommonDataType::COUNT) + 1> copies_;
  std::shared_ptr<const CommonData> tables_;
};
