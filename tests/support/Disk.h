// Simulates the disk for all databases that are opened while this object exists. The disk can be full, or
// lose its power: then it only keeps what SQLite has synced.
//
//   Disk disk;
//   auto server = place.startServer(clock);
//   disk.cutPower();    // nothing that is written from now on is kept
//   server.reset();
//   disk.restore();     // now the files only contain what was kept
#pragma once

#include <sqlite3.h>

#include <algorithm>
#include <atomic>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "base/Files.h"

class Disk {
 public:
  Disk() {
    system_ = sqlite3_vfs_find(nullptr);
    own_ = *system_;
    own_.zName = "disk";
    own_.xOpen = open;
    own_.xDelete = remove;
    sqlite3_vfs_register(&own_, 1);
  }
  ~Disk() {
    sqlite3_vfs_register(system_, 1);
    sqlite3_vfs_unregister(&own_);
    synced_.clear();
    isFull_ = false;
    hasPower_ = true;
  }
  Disk(const Disk&) = delete;

  void setFull(bool full) { isFull_ = full; }
  void cutPower() { hasPower_ = false; }
  void restore() {
    for (const auto& [path, content] : synced_) writeFile(path, content);
    hasPower_ = true;
  }

 private:
  struct Write {
    std::size_t at;
    std::optional<std::string> bytes;  // no value: the file was shortened to `at` bytes
  };
  struct File {
    std::string path;
    const sqlite3_io_methods* system;
    std::vector<Write> unsynced;
  };

  // SQLite calls these functions instead of its own ones. They call SQLite's own ones, except for sync(), and
  // for write() on a full disk.
  static int open(sqlite3_vfs*, const char* path, sqlite3_file* file, int flags, int* found) {
    const int result = system_->xOpen(system_, path, file, flags, found);
    if (result != SQLITE_OK || !path) return result;
    std::lock_guard lock(mutex_);
    files_[file] = {path, file->pMethods, {}};
    sqlite3_io_methods& own = methods_[file->pMethods];  // log files have other methods than databases
    own = *file->pMethods;
    own.xWrite = write;
    own.xTruncate = truncate;
    own.xSync = sync;
    file->pMethods = &own;
    if (hasPower_) synced_.try_emplace(path, readFile(path, SIZE_MAX).value_or(""));
    return result;
  }
  static int remove(sqlite3_vfs*, const char* path, int syncFolder) {
    std::lock_guard lock(mutex_);
    if (hasPower_) synced_.erase(path);
    return system_->xDelete(system_, path, syncFolder);
  }
  static int write(sqlite3_file* file, const void* bytes, int count, sqlite3_int64 at) {
    if (isFull_) return SQLITE_FULL;
    std::lock_guard lock(mutex_);
    const std::string written(static_cast<const char*>(bytes), static_cast<std::size_t>(count));
    files_[file].unsynced.push_back({static_cast<std::size_t>(at), written});
    return files_[file].system->xWrite(file, bytes, count, at);
  }
  static int truncate(sqlite3_file* file, sqlite3_int64 size) {
    std::lock_guard lock(mutex_);
    files_[file].unsynced.push_back({static_cast<std::size_t>(size), {}});
    return files_[file].system->xTruncate(file, size);
  }
  static int sync(sqlite3_file* file, int) {
    std::lock_guard lock(mutex_);
    File& named = files_[file];
    std::string& content = synced_[named.path];
    for (const auto& [at, bytes] : std::exchange(named.unsynced, {})) {
      if (!hasPower_) continue;
      content.resize(bytes ? std::max(content.size(), at + bytes->size()) : at);
      if (bytes) content.replace(at, bytes->size(), *bytes);
    }
    return SQLITE_OK;
  }

  inline static sqlite3_vfs* system_;
  inline static sqlite3_vfs own_;
  inline static std::map<const sqlite3_io_methods*, sqlite3_io_methods> methods_;
  inline static std::atomic<bool> isFull_ = false, hasPower_ = true;
  inline static std::mutex mutex_;
  inline static std::map<sqlite3_file*, File> files_;
  inline static std::map<std::string, std::string> synced_;
};
