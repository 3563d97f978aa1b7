#include "server/Database.h"

#include <fmt/format.h>
#include <sqlite3.h>

#include <stdexcept>

#include "base/Files.h"

Database::Database(const std::filesystem::path& file) {
  if (!makePrivateFolder(file.parent_path()))
    throw std::runtime_error(fmt::format("{} can't be made", file.parent_path().string()));
  if (!std::filesystem::exists(file))
    writeFile(file, "");  // for its owner alone, as all that comes beside it
  int failed = sqlite3_open(file.c_str(), &file_);
  sqlite3_busy_timeout(file_, 1000);  // for one that is just ending
  // A lost process leaves a whole file with these settings; only a lost machine may cost the last moments.
  const char* settings =
      "PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;"
      "CREATE TABLE IF NOT EXISTS number (name TEXT PRIMARY KEY, value INTEGER) WITHOUT ROWID;"
      "BEGIN IMMEDIATE; COMMIT";
  if (!failed) failed = sqlite3_exec(file_, settings, nullptr, nullptr, nullptr);
  if (!failed) return;
  std::string why = fmt::format("{}: {}", file.string(), sqlite3_errmsg(file_));
  sqlite3_close(file_);
  if (failed == SQLITE_BUSY) throw Taken(why);
  throw std::runtime_error(why);
}

Database::~Database() {
  for (auto& [sql, statement] : statements_) sqlite3_finalize(statement);
  sqlite3_close(file_);
}

void Database::begin() {
  if (!std::exchange(writing_, true)) Use(*this, "BEGIN IMMEDIATE").next();
}

void Database::commit() {
  if (std::exchange(writing_, false)) Use(*this, "COMMIT").next();
}

int64 Database::number(std::string_view name) {
  int64 number = 0;
  each(
      "SELECT value FROM number WHERE name = ?", [&](int64 value) { number = value; }, name);
  return number;
}

void Database::setNumber(std::string_view name, int64 value) {
  run("REPLACE INTO number VALUES (?, ?)", name, value);
}

int64 Database::next(std::string_view name) {
  int64 number = this->number(name) + 1;
  setNumber(name, number);
  return number;
}

sqlite3_stmt* Database::prepare(const char* sql) {
  sqlite3_stmt*& statement = statements_[sql];
  if (!statement && sqlite3_prepare_v3(file_, sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr))
    fail(sql);
  return statement;
}

void Database::fail(std::string_view what) {
  throw std::runtime_error(fmt::format("{}: {}", what, sqlite3_errmsg(file_)));
}

Database::Use::~Use() {
  sqlite3_reset(statement_);
  sqlite3_clear_bindings(statement_);
}

bool Database::Use::next() {
  int result = sqlite3_step(statement_);
  if (result != SQLITE_ROW && result != SQLITE_DONE) database_.fail(sqlite3_sql(statement_));
  return result == SQLITE_ROW;
}

void Database::Use::bind(int place, int64 value) { sqlite3_bind_int64(statement_, place, value); }
void Database::Use::bind(int place, double value) { sqlite3_bind_double(statement_, place, value); }
void Database::Use::bind(int place, std::string_view value) {
  // Not copied: the values outlive the statement's use.
  const char* bytes = value.data() ? value.data() : "";
  sqlite3_bind_text64(statement_, place, bytes, value.size(), SQLITE_STATIC, SQLITE_UTF8);
}

void Database::Use::read(int column, int64& value) const { value = sqlite3_column_int64(statement_, column); }
void Database::Use::read(int column, int32& value) const { value = sqlite3_column_int(statement_, column); }
void Database::Use::read(int column, double& value) const {
  value = sqlite3_column_double(statement_, column);
}
void Database::Use::read(int column, std::string_view& value) const {
  auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement_, column));
  value = {bytes ? bytes : "", static_cast<std::size_t>(sqlite3_column_bytes(statement_, column))};
}
