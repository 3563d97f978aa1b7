#include "server/Database.h"

#include <fmt/format.h>
#include <libdeflate.h>
#include <sqlite3.h>

#include <map>
#include <stdexcept>

#include "base/Clock.h"
#include "base/Files.h"
#include "base/Log.h"

namespace fs = std::filesystem;

namespace {

constexpr double retryPause = 2;  // seconds; the shortest pause after a failed write
constexpr int promptCopies = 3;
constexpr double copyInterval = 600;  // seconds
constexpr double restPerWork = 50;    // the pause after a copy or failed write, as a multiple of its duration

double steadySeconds() { return SystemClock().seconds(); }

fs::path withEnding(const fs::path& file, const std::string& ending) { return file.string() + ending; }

bool exists(const fs::path& file, const std::string& ending) {
  std::error_code unknown;
  return fs::exists(withEnding(file, ending), unknown);
}

// Returns the first ending that no earlier damaged file has.
std::string freeEnding(const fs::path& file) {
  std::string ending = ".damaged";
  for (int number = 2; exists(file, ending); ++number) ending = fmt::format(".damaged{}", number);
  return ending;
}

// Renames the file and its log.
void putAside(const fs::path& file) {
  const std::string ending = freeEnding(file);
  std::error_code missing;
  fs::rename(file, withEnding(file, ending), missing);
  fs::rename(withEnding(file, "-wal"), withEnding(file, ending + "-wal"), missing);
}

// Whether these bytes are a database without a damaged page.
bool isSound(unsigned char* bytes, sqlite3_int64 size) {
  // Two bytes of the header say that the database has a separate log file. A database in memory can't have
  // one, so these bytes are changed before the check.
  constexpr int journalKinds = 18;
  constexpr unsigned char plainJournal = 1;
  if (size < journalKinds + 2) return false;
  bytes[journalKinds] = bytes[journalKinds + 1] = plainJournal;
  auto isFault = [](void*, int, char** finding, char**) -> int { return std::string_view(*finding) != "ok"; };
  sqlite3* image = nullptr;
  const bool sound =
      sqlite3_open(":memory:", &image) == SQLITE_OK &&
      sqlite3_deserialize(image, "main", bytes, size, size, SQLITE_DESERIALIZE_READONLY) == SQLITE_OK &&
      sqlite3_exec(image, "PRAGMA quick_check(1)", isFault, nullptr, nullptr) == SQLITE_OK;
  sqlite3_close(image);
  return sound;
}

}  // namespace

Database::Database(const fs::path& file)
    : path_(file), copy_(withEnding(file, ".copy")), lock_(file.parent_path()), copiedAt_(steadySeconds()) {
  copyIsUrgent_ = !fs::exists(copy_);
  try {
    if (!copyIsUrgent_ && (!fs::exists(file) || fs::is_empty(file))) throw Damaged("the file is missing");
    open();
  } catch (const Damaged& damage) {
    goBackToCopy(damage.what());
  }
  restoreNumbers();
}

Database::~Database() {
  refusedUntil_ = 0;
  try {
    if (commit(true))
      for (const auto& [name, table] : checksums())
        run("REPLACE INTO checksum VALUES (?, ?, ?)", name, table.rows, table.sum);
    if (commit(true) && copyIsOld_) renewCopy();
  } catch (const std::exception& error) {
    logError("the last changes are lost: {}", error.what());
  }
  close();
}

void Database::open() {
  if (!fs::exists(path_)) writeFile(path_, "");  // readable only for its owner, like the log that SQLite adds
  // With these settings a committed change is kept if the program crashes; see sync() for a power cut. Disk
  // space is needed only for commits.
  const char* settings =
      "PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;"
      "PRAGMA cache_spill = OFF; PRAGMA temp_store = MEMORY;"
      "CREATE TABLE IF NOT EXISTS number (name TEXT PRIMARY KEY, value INTEGER) WITHOUT ROWID";
  constexpr int patience = 5000;  // milliseconds to wait for another reader, such as a backup
  try {
    if (sqlite3_open(path_.c_str(), &file_) || sqlite3_busy_timeout(file_, patience) ||
        sqlite3_exec(file_, settings, nullptr, nullptr, nullptr))
      fail(path_.string());
    each("PRAGMA quick_check(1)", [](std::string_view finding) {
      if (finding != "ok") throw Damaged(std::string(finding));
    });
    compareChecksums();
    storeBytes();
  } catch (...) {
    close();
    throw;
  }
}

// Returns a checksum of each table. It doesn't depend on the order of the rows.
Database::Checksums Database::checksums() {
  Checksums all;
  auto add = [&](std::string_view name) {
    Checksum& table = all[std::string(name)];
    sqlite3_stmt* row = nullptr;
    sqlite3_prepare_v2(file_, fmt::format("SELECT * FROM \"{}\"", name).c_str(), -1, &row, nullptr);
    for (; sqlite3_step(row) == SQLITE_ROW; ++table.rows) {
      uint32 sum = 0;
      for (int column = 0; column < sqlite3_column_count(row); ++column)
        if (sqlite3_column_type(row, column) == SQLITE_FLOAT) {  // its text depends on SQLite's version
          const double number = sqlite3_column_double(row, column);
          sum = libdeflate_crc32(sum, &number, sizeof number);
        } else if (const void* bytes = sqlite3_column_blob(row, column)) {
          const auto size = static_cast<std::size_t>(sqlite3_column_bytes(row, column));
          sum = libdeflate_crc32(sum, bytes, size);
        }
      table.sum += sum;
    }
    sqlite3_finalize(row);
  };
  each("SELECT name FROM sqlite_schema WHERE type = 'table' AND name != 'checksum'", add);
  return all;
}

// Finds rows that have changed or disappeared while the server was off. Most tables don't show that by
// themselves, because the server deletes rows, too. The checksums are stored when the server ends, and
// deleted together with its next change, so there are none after a crash.
void Database::compareChecksums() {
  run("CREATE TABLE IF NOT EXISTS checksum (name TEXT PRIMARY KEY, rows INTEGER, sum INTEGER)");
  Checksums stored;
  each("SELECT name, rows, sum FROM checksum", [&](std::string_view name, int64 rows, int64 sum) {
    stored[std::string(name)] = {rows, sum};
  });
  if (stored.empty()) return;
  run("DELETE FROM checksum");
  Checksums found = checksums(), copied;
  if (found == stored) return;
  inCopy([&] { copied = checksums(); });
  if (found == copied) return;  // only the checksums are wrong
  for (const auto& [name, table] : stored)
    if (found[name] != table)
      logWarning("the table \"{}\" has changed while the server was off: it has {} of {} rows", name,
                 found[name].rows, table.rows);
  if (copied == stored) throw Damaged("its copy isn't");
}

// Changes binary values that an earlier version has stored as text. If the disk is full, the next start does
// it.
void Database::storeBytes() {
  std::string changes;
  each("SELECT t.name, c.name FROM sqlite_schema t, pragma_table_info(t.name) c WHERE c.type = 'BLOB'",
       [&](std::string_view table, std::string_view column) {
         changes +=
             fmt::format("UPDATE {0} SET {1} = CAST({1} AS BLOB) WHERE typeof({1}) = 'text';", table, column);
       });
  sqlite3_exec(file_, changes.c_str(), nullptr, nullptr, nullptr);
}

// Numbers are never deleted, so the copy shows which are missing.
void Database::restoreNumbers() {
  std::map<std::string, int64> missing;
  inCopy([&] {
    each("SELECT name, value FROM number WHERE value NOTNULL",
         [&](std::string_view name, int64 value) { missing.emplace(name, value); });
  });
  each("SELECT name FROM number WHERE value NOTNULL",
       [&](std::string_view name) { missing.erase(std::string(name)); });
  for (const auto& [name, value] : missing) {
    logWarning("the number of \"{}\" is lost: the one of the copy is used", name);
    setNumber(name, value);
  }
}

void Database::finalize() {
  for (auto& [sql, statement] : std::exchange(statements_, {})) sqlite3_finalize(statement);
}

void Database::close() {
  finalize();
  sqlite3_close(std::exchange(file_, nullptr));
  uncommitted_.clear();
}

void Database::inCopy(const std::function<void()>& read) {
  sqlite3* copy = nullptr;
  if (sqlite3_open_v2(copy_.c_str(), &copy, SQLITE_OPEN_READONLY, nullptr) == SQLITE_OK) {
    std::swap(file_, copy);
    auto statements = std::exchange(statements_, {});
    try {
      read();
    } catch (const std::exception& error) {
      logWarning("{} can't be read: {}", copy_.string(), error.what());
    }
    finalize();
    statements_ = std::move(statements);
    std::swap(file_, copy);
  }
  sqlite3_close(copy);
}

void Database::goBackToCopy(std::string_view why) {
  logWarning("{} is damaged ({}): the server uses its copy", path_.string(), why);
  close();
  putAside(path_);
  constexpr auto anySize = std::numeric_limits<std::size_t>::max();
  if (const auto copy = readFile(copy_, anySize); copy && !writeFile(path_, *copy))
    throw std::runtime_error(fmt::format("{} can't be written", path_.string()));
  try {
    open();
  } catch (const Damaged& damage) {
    logWarning("the copy is damaged, too ({}): the server starts with an empty database", damage.what());
    fs::remove(path_);
    putAside(copy_);
    open();
  }
}

void Database::keepDamaged() {
  if (std::exchange(isKept_, true)) return;
  const fs::path kept = withEnding(path_, freeEnding(path_));
  sqlite3_int64 size = 0;
  unsigned char* bytes = sqlite3_serialize(file_, "main", &size, 0);
  if (bytes && writeFile(kept, {reinterpret_cast<const char*>(bytes), static_cast<std::size_t>(size)}))
    logWarning("the database is repaired; {} is what it was before", kept.string());
  sqlite3_free(bytes);
}

void Database::renewCopy() {
  const double start = steadySeconds();
  sqlite3_int64 size = 0;
  unsigned char* bytes = sqlite3_serialize(file_, "main", &size, 0);
  const bool damaged = bytes && !isSound(bytes, size);
  if (damaged) logWarning("{} was damaged while it was open: the older copy is kept", path_.string());
  if (damaged ||
      (bytes && writeFile(copy_, {reinterpret_cast<const char*>(bytes), static_cast<std::size_t>(size)})))
    copyIsOld_ = copyIsUrgent_ = false;
  sqlite3_free(bytes);
  ++copies_;
  copiedAt_ = steadySeconds();
  copyingTook_ = copiedAt_ - start;
}

void Database::write(Write write) {
  if (sqlite3_get_autocommit(file_)) writeAgain();
  for (Use use(*this, write); use.next();) {
  }
  uncommitted_.push_back(std::move(write));
}

// Begins a transaction, and repeats the changes that a failed commit has lost.
void Database::writeAgain() {
  Use(*this, "BEGIN IMMEDIATE").next();
  for (const Write& write : uncommitted_)
    for (Use use(*this, write); use.next();) {
    }
}

// Waits until the last commit is on the disk. The log is written in order, so all earlier commits are on the
// disk then, too.
void Database::sync() {
  sqlite3_file* log = nullptr;
  sqlite3_file_control(file_, "main", SQLITE_FCNTL_JOURNAL_POINTER, &log);
  if (log && log->pMethods && log->pMethods->xSync(log, SQLITE_SYNC_NORMAL) != SQLITE_OK)
    throw std::runtime_error(fmt::format("{} can't be synced", path_.string()));
}

bool Database::commit(bool isSynced) {
  const double start = steadySeconds();
  if (start < refusedUntil_) return uncommitted_.empty();
  if (!uncommitted_.empty()) {
    if (sqlite3_exec(file_, "COMMIT", nullptr, nullptr, nullptr) != SQLITE_OK) {
      if (refusedUntil_ == 0) logWarning("{} can't be written: {}", path_.string(), sqlite3_errmsg(file_));
      if (sqlite3_get_autocommit(file_)) writeAgain();
      refusedUntil_ = start + std::max(retryPause, restPerWork * (steadySeconds() - start));
      return false;
    }
    if (isSynced) sync();
    uncommitted_.clear();
    ++commits_;
    refusedUntil_ = 0;
    copyIsOld_ = true;
  }
  // After copySoon(), only the first few copies are made at once, and later ones after a pause. Otherwise
  // many new players would keep the server copying.
  const double pause = restPerWork * copyingTook_;
  const double rest = !copyIsUrgent_ ? std::max(copyInterval, pause) : copies_ < promptCopies ? 0 : pause;
  if (copyIsOld_ && start - copiedAt_ >= rest) renewCopy();
  return true;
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

sqlite3_stmt* Database::prepare(Sql sql) {
  sqlite3_stmt*& statement = statements_[sql.text];
  if (!statement && sqlite3_prepare_v3(file_, sql.text, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr))
    fail(sql.text);
  return statement;
}

void Database::fail(std::string_view what) {
  const std::string why = fmt::format("{}: {}", what, sqlite3_errmsg(file_));
  const int code = sqlite3_errcode(file_);
  if (code == SQLITE_CORRUPT || code == SQLITE_NOTADB) throw Damaged(why);
  throw std::runtime_error(why);
}

Database::Use::Use(Database& database, const Write& write) : Use(database, write.sql) {
  int place = 0;
  for (const Value& value : write.values) std::visit([&](const auto& kind) { bind(++place, kind); }, value);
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
  // SQLITE_STATIC: the values outlive the statement's use, so SQLite needn't copy them.
  const char* bytes = value.data() ? value.data() : "";
  sqlite3_bind_text64(statement_, place, bytes, value.size(), SQLITE_STATIC, SQLITE_UTF8);
}
void Database::Use::bind(int place, const Bytes& value) {
  sqlite3_bind_blob64(statement_, place, value.content.data(), value.content.size(), SQLITE_STATIC);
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
