// The file with everything that the server knows. Changes since the last commit are kept completely or not
// at all, whenever the program ends.
//
//   database.run("INSERT INTO coupon_use VALUES (?, ?)", code, user);
//   database.each("SELECT code, value FROM coupon", [&](std::string_view code, double value) { ... });
//
// A good copy is kept beside the file. It is used if the file is damaged or missing. While the disk is full,
// changes wait in memory, and are read from there.
#pragma once

#include <filesystem>
#include <functional>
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

class Database {
 public:
  struct Damaged : std::runtime_error {
    using runtime_error::runtime_error;
  };

  // Throws if the file can't be used, and FolderLock::Taken if another server uses its folder.
  explicit Database(const std::filesystem::path& file);
  ~Database();
  Database(const Database&) = delete;

  // Pass string literals: statements are cached by their address. The values replace the question marks.
  template <class... Values>
  void run(const char* sql, const Values&... values) {
    write({sql, {kept(values)...}});
  }
  // Calls `take` with the columns of every row. `take` may use the database, but not with the same statement.
  template <class Take, class... Values>
  void each(const char* sql, Take take, const Values&... values) {
    Use use(*this, sql, values...);
    while (use.next()) call(use, &Take::operator(), take);
  }
  // Survives a killed process, and a power cut if `isSynced`, which takes some milliseconds. Returns false
  // while the disk refuses. What it has refused goes along with a later commit.
  bool commit(bool isSynced);

  std::size_t uncommitted() const { return uncommitted_.size(); }  // writes

  // The copy is renewed now and then, and at the end. Call this after a change that shouldn't wait so long.
  void copySoon() { copyIsUrgent_ = true; }
  // Calls `read`, in which each() reads the copy in place of the file. Does nothing if there is no copy.
  void inCopy(const std::function<void()>& read);
  // Renames the damaged file and uses the copy. Without a copy, the database begins empty.
  void goBackToCopy(std::string_view why);

  // Single numbers by name; 0 if never set.
  int64 number(std::string_view name);
  void setNumber(std::string_view name, int64 value);
  // Returns 1, 2, 3, ...: never the same number twice.
  int64 next(std::string_view name);

 private:
  using Value = std::variant<int64, double, std::string>;
  struct Write {
    const char* sql;
    std::vector<Value> values;
  };
  static Value kept(int64 value) { return value; }
  static Value kept(int32 value) { return int64{value}; }
  static Value kept(double value) { return value; }
  static Value kept(std::string_view value) { return std::string(value); }

  // A prepared statement while it is used.
  class Use {
   public:
    template <class... Values>
    Use(Database& database, const char* sql, const Values&... values)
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

  void open();
  void close();
  void finalize();
  void write(Write write);
  void writeAgain();
  void sync();
  void renewCopy();
  sqlite3_stmt* prepare(const char* sql);
  [[noreturn]] void fail(std::string_view what);

  const std::filesystem::path path_, copy_;
  FolderLock lock_;
  sqlite3* file_ = nullptr;
  std::unordered_map<const char*, sqlite3_stmt*> statements_;
  std::vector<Write> uncommitted_;

  // Seconds of the system's steady clock, because they measure real work.
  double refusedUntil_ = 0;  // 0: the last write has succeeded
  double copiedAt_ = 0, copyingTook_ = 0;
  int copies_ = 0;
  bool copyIsOld_ = false, copyIsUrgent_ = false;
};
