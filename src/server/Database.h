// The server's database, in one file. If the program ends unexpectedly, the changes since the last commit are
// either all kept or all lost.
//
//   database.run("INSERT INTO coupon_use VALUES (?, ?)", code, user);
//   database.each("SELECT code, value FROM coupon", [&](std::string_view code, double value) { ... });
//
// A good copy is kept beside the file. It is used if the file is damaged or missing, or if another program
// has changed it. While the disk is full, changes wait in memory, and are read from there.
#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>
#include <tuple>
#include <unordered_map>
#include <utility>
#include <variant>
#include <vector>

#include "base/FolderLock.h"
#include "base/Types.h"

struct sqlite3;
struct sqlite3_stmt;

// An SQL statement. It must be a string literal, because prepared statements are found by its address.
struct Sql {
  template <std::size_t size>
  constexpr Sql(const char (&literal)[size]) : text(literal) {}
  const char* text;
};

// A value that isn't text. Text with a zero byte would be cut when the database is exported and restored.
struct Bytes {
  std::string content;
};

class Database {
 public:
  struct Damaged : std::runtime_error {
    using runtime_error::runtime_error;
  };

  // Throws if the file can't be used, and FolderLock::Taken if another server uses its folder.
  explicit Database(const std::filesystem::path& file);
  ~Database();
  Database(const Database&) = delete;

  // Runs a statement that changes data. The values replace its question marks.
  template <class... Values>
  void run(Sql sql, const Values&... values) {
    write({sql, {kept(values)...}});
  }
  // Calls `take` with the columns of every row. `take` may use the database, but not with the same statement.
  template <class Take, class... Values>
  void each(Sql sql, Take take, const Values&... values) {
    Use use(*this, sql, values...);
    while (use.next()) call(use, &Take::operator(), take);
  }
  // Writes all changes to the file. They survive a killed process and, if `isSynced`, also a power cut; that
  // takes some milliseconds. Returns false if writing fails: a later commit then writes the changes. Throws
  // if they are written but can't be synced, because nobody knows then what the disk has kept.
  bool commit(bool isSynced);

  std::size_t uncommitted() const { return uncommitted_.size(); }  // writes since the last commit
  int64 commits() const { return commits_; }  // how often changes were written since the start

  // Renews the copy of the file soon. Without this call, that can take ten minutes or more.
  void copySoon() { copyIsUrgent_ = true; }
  // Calls `read`. During this call, each() reads from the copy instead of the file. Does nothing if there is
  // no copy.
  void inCopy(const std::function<void()>& read);
  // Renames the damaged file and uses the copy. Without a copy, the database begins empty.
  void goBackToCopy(std::string_view why);

  // Keeps the file as it is now under another name; only the first call does. Call this before a repair
  // deletes rows that can't be read: a version of the game with other records may read them.
  void keepDamaged();

  // Returns the number that is stored under this name, or 0 if there is none.
  int64 number(std::string_view name);
  void setNumber(std::string_view name, int64 value);
  // Returns 1, 2, 3, ... for this name: never the same number twice.
  int64 next(std::string_view name);
  // Leaves out the keys of the map `taken`. A damaged counter may return them again.
  int64 next(std::string_view name, const auto& taken) {
    int64 number = next(name);
    while (taken.contains(number)) number = next(name);
    return number;
  }

 private:
  using Value = std::variant<int64, double, std::string, Bytes>;
  struct Write {
    Sql sql;
    std::vector<Value> values;
  };
  static Value kept(int64 value) { return value; }
  static Value kept(int32 value) { return int64{value}; }
  static Value kept(double value) { return value; }
  static Value kept(std::string_view value) { return std::string(value); }
  static Value kept(const Bytes& value) { return value; }

  // A prepared statement while it is used.
  class Use {
   public:
    template <class... Values>
    Use(Database& database, Sql sql, const Values&... values)
        : database_(database), statement_(database.prepare(sql)) {
      int place = 0;
      (bind(++place, values), ...);
    }
    Use(Database& database, const Write& write);
    ~Use();
    bool next();

    void read(int column, int64& value) const;
    void read(int column, int32& value) const;
    void read(int column, double& value) const;
    void read(int column, std::string_view& value) const;  // valid until the next row

   private:
    void bind(int place, int64 value);
    void bind(int place, int32 value) { bind(place, int64{value}); }
    void bind(int place, double value);
    void bind(int place, std::string_view value);
    void bind(int place, const Bytes& value);

    Database& database_;
    sqlite3_stmt* statement_;
  };

  template <class Take, class... Columns>
  static void call(Use& use, void (Take::*)(Columns...) const, Take& take) {
    std::tuple<std::decay_t<Columns>...> row;
    int column = 0;
    std::apply([&](auto&... value) { (use.read(column++, value), ...); }, row);
    std::apply(take, row);
  }

  struct Checksum {
    int64 rows = 0, sum = 0;
    bool operator==(const Checksum&) const = default;
  };
  using Checksums = std::map<std::string, Checksum>;  // by table

  void open();
  Checksums checksums();
  void compareChecksums();
  void storeBytes();
  void restoreNumbers();
  void close();
  void finalize();
  void write(Write write);
  void writeAgain();
  void sync();
  void renewCopy();
  sqlite3_stmt* prepare(Sql sql);
  [[noreturn]] void fail(std::string_view what);

  const std::filesystem::path path_, copy_;
  FolderLock lock_;
  sqlite3* file_ = nullptr;
  std::unordered_map<const char*, sqlite3_stmt*> statements_;
  std::vector<Write> uncommitted_;
  int64 commits_ = 0;

  // These times are seconds of the system's steady clock, because they measure real work.
  double refusedUntil_ = 0;  // 0: the last write has succeeded
  double copiedAt_ = 0, copyingTook_ = 0;
  int copies_ = 0;
  bool copyIsOld_ = false, copyIsUrgent_ = false, isKept_ = false;
};
