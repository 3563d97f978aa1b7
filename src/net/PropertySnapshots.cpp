#include "net/PropertySnapshots.h"

#include <atomic>
#include <condition_variable>
#include <future>
#include <sstream>

#include "base/Files.h"
#include "base/FreePath.h"
#include "codec/Stream.h"
#include "records/StateTable.h"

namespace fs = std::filesystem;

namespace {

constexpr double saveInterval = 3;

std::string fileName(PropertySyncType kind) { return fmt::format("d{}", static_cast<int>(kind)); }

// The account row contains the owner and the time of all files. Without it they would be useless, so it is
// saved twice.
constexpr const char* spareName = "d1.spare";

constexpr const char* latestName = "d.latest";

std::vector<std::string> allFileNames() {
  std::vector<std::string> names = {spareName, latestName};
  for (const auto& [kind, name] : members<PropertySyncType>()) names.push_back(fileName(kind));
  return names;
}

// Whether a part needs a file. An empty part only needs one if there is an older file, which would bring
// deleted records back.
template <class T>
bool needsFile(const Ref<T>& record, bool /*hasOne*/) {
  return record != nullptr;
}
template <class Collection>
bool needsFile(const Collection& collection, bool hasOne) {
  return hasOne || !collection.empty();
}

// pack() puts several files into one text, with the name, size and content of each.
using Files = std::map<std::string, std::string>;
std::string pack(const Files& files) {
  std::string bytes;
  for (const auto& [name, content] : files) bytes += fmt::format("{} {}\n{}", name, content.size(), content);
  return bytes;
}
Files unpack(const std::string& bytes) {
  Files files;
  std::istringstream stream(bytes);
  std::string name;
  for (std::size_t size; stream >> name >> size && stream.get() && size <= bytes.size();)
    stream.read(files[name].assign(size, '\0').data(), static_cast<std::streamsize>(size));
  return pack(files) == bytes ? files : Files();  // a damaged save would mix parts of different times
}

}  // namespace

// A save is first written as a single file, so that waiting for it takes only one sync of the disk. Then its
// parts are moved to their own files, if necessary at the next start.
class PropertySnapshots::Disk {
 public:
  explicit Disk(fs::path folder) : folder_(std::move(folder)) {
    makePrivateFolder(folder_);
    placeFolder();
    unplaced_ = unpack(readFile(path(latestName), SIZE_MAX).value_or(""));
    placeAll();
  }

  // Whether there is a saved file of this name. On a full disk, it may only exist as a part of the last save.
  // Don't call this while a save is being written.
  bool has(const std::string& name) const { return unplaced_.contains(name) || fs::exists(path(name)); }
  std::optional<std::string> read(const std::string& name) const {
    const auto found = unplaced_.find(name);
    return found != unplaced_.end() ? found->second : readFile(path(name));
  }

  // Adds the files to the save that still waits for the disk, so that saves don't pile up on a slow disk.
  // Returns the files if a new job is needed, otherwise null.
  std::shared_ptr<Files> enqueue(Files files) {
    std::lock_guard lock(mutex_);
    if (!waiting_) {
      ++unwritten_;
      return waiting_ = std::make_shared<Files>(std::move(files));
    }
    files.merge(*waiting_);
    *waiting_ = std::move(files);
    return nullptr;
  }
  // Makes the next save start a new job, because the files of the waiting one must not change any more.
  void closeQueued() {
    std::lock_guard lock(mutex_);
    waiting_.reset();
  }
  void awaitSaves() {
    std::unique_lock lock(mutex_);
    written_.wait(lock, [this] { return unwritten_ == 0; });
  }

  // Saves the files. Parts that have no file of their own yet, or can't be written on a full disk, are
  // included in the next save.
  void save(Files files) {
    files.merge(unplaced_);
    unplaced_ = std::move(files);
    const bool refusedBefore =
        refuses.exchange(!makePrivateFolder(folder_) || !writeFile(path(latestName), pack(unplaced_)));
    if (refuses && !refusedBefore) logWarning("the player's state can't be saved in {}", folder_.string());
    {
      std::lock_guard lock(mutex_);
      --unwritten_;
    }
    written_.notify_all();
    while (!refuses && !isNextWaiting() && placeOne()) {
    }
  }
  void placeAll() {
    while (placeOne()) {
    }
  }

  void clear() {
    placeAll();
    unplaced_.clear();
    std::error_code error;
    for (const std::string& name : allFileNames()) fs::remove(path(name), error);
  }

  void putAside() {
    placeAll();
    // Without an account row, the other files belong to nobody.
    if (!has(fileName(PropertySyncType::USER)) && !has(spareName)) return clear();
    unplaced_.clear();
    const fs::path aside = freePath(path("d.earlier"));
    makePrivateFolder(aside);
    std::error_code error;
    for (const std::string& name : allFileNames()) fs::rename(path(name), aside / name, error);
    logWarning("the files of an earlier hero were moved to {}", aside.string());
  }

  std::atomic<bool> refuses = false;

 private:
  fs::path path(const std::string& name) const { return folder_ / name; }
  // Older versions wrote a save as a folder. If such a version ended before it had moved the parts to their
  // places, the folder has the newest parts, unless the state was saved again since.
  void placeFolder() {
    const fs::path save = path("d.saved"), user = path(fileName(PropertySyncType::USER));
    std::error_code error;
    const bool isNewest = fs::last_write_time(save, error) >= fs::last_write_time(user, error);
    for (const fs::path& part : std::vector<fs::path>(fs::directory_iterator(save, error), {}))
      if (isNewest) fs::rename(part, folder_ / part.filename(), error);
    fs::remove_all(save, error);
  }
  bool isNextWaiting() {
    std::lock_guard lock(mutex_);
    return waiting_ != nullptr;
  }
  bool placeOne() {
    if (unplaced_.empty()) return false;
    const auto next = unplaced_.begin();
    if (!writeFile(path(next->first), next->second)) return false;
    unplaced_.erase(next);
    std::error_code error;
    if (unplaced_.empty()) fs::remove(path(latestName), error);
    return true;
  }

  fs::path folder_;
  Files unplaced_;
  std::mutex mutex_;
  std::condition_variable written_;
  std::shared_ptr<Files> waiting_;
  int unwritten_ = 0;
};

PropertySnapshots::PropertySnapshots(fs::path folder, Runner run)
    : disk_(std::make_shared<Disk>(std::move(folder))), run_(std::move(run)) {
  for (const auto& [kind, name] : members<PropertySyncType>())
    if (disk_->has(fileName(kind))) saved_.insert(kind);
  if (disk_->has(spareName)) saved_.insert(PropertySyncType::USER);  // also if d1 is missing
}

void PropertySnapshots::Step(PropertyStorage& store, double seconds, DateTime serverTime) {
  if (store.UserNo() < 1) return;
  waited_ += seconds;
  if (waited_ < saveInterval) return;
  const double rest = waited_ - saveInterval;
  Save(store, serverTime);
  waited_ = rest;
}

void PropertySnapshots::ForceSaving(PropertyStorage& store) {
  waited_ += saveInterval;
  store.SetAllDataChanged();
}

void PropertySnapshots::Save(PropertyStorage& store, DateTime serverTime) {
  waited_ = 0;
  store.SetAchievementDataChanged();  // counters change without marking their part
  store.UpdateLastUpdateTime(serverTime);
  Saving(store);
  Files files;
  eachPart([&](const auto& part) {
    if (!store.DataChanged(part.kind) || !needsFile(store.*part.member, FileExists(part.kind))) return;
    files[fileName(part.kind)] = writeMember(store, part.name);
    saved_.insert(part.kind);
  });
  // The account row is part of every save, because it contains the time of the save.
  files[spareName] = files[fileName(PropertySyncType::USER)];
  files.merge(std::exchange(enclosed_, {}));
  for (const auto& [kind, name] : members<PropertySyncType>()) {
    if (!store.DataChanged(kind)) continue;
    store.ResetDataChanged(kind);
    unsent_.insert(kind);
  }
  auto queued = disk_->enqueue(std::move(files));
  if (!queued) return;
  run_([disk = disk_, queued] {
    disk->closeQueued();
    disk->save(std::move(*queued));
  });
}

void PropertySnapshots::AwaitDisk() const { disk_->awaitSaves(); }

void PropertySnapshots::AwaitPlaces() const {
  std::promise<void> done;
  run_([&] {
    disk_->placeAll();
    done.set_value();
  });
  done.get_future().wait();
}

std::optional<std::string> PropertySnapshots::LoadEnclosed(const std::string& name) const {
  return disk_->read(name);
}

void PropertySnapshots::DeleteAllProperty() {
  saved_.clear();
  disk_->closeQueued();
  run_([disk = disk_] { disk->clear(); });
}

void PropertySnapshots::PutAside() {
  saved_.clear();
  disk_->closeQueued();
  run_([disk = disk_] { disk->putAside(); });
}

bool PropertySnapshots::IsDiskRefusing() const { return disk_->refuses; }

std::vector<PropertySyncType> PropertySnapshots::Load(PropertyStorage& store) const {
  AwaitPlaces();
  std::vector<PropertySyncType> damaged;
  auto read = [&](const std::string& file, std::string_view member) {
    auto bytes = disk_->read(file);
    if (bytes && readMember(*bytes, store, member)) return true;
    logWarning("the file {} with a part of the player's state is damaged", file);
    return false;
  };
  eachPart([&](const auto& part) {
    if (!FileExists(part.kind) || read(fileName(part.kind), part.name)) return;
    if (part.kind != PropertySyncType::USER || !read(spareName, part.name)) damaged.push_back(part.kind);
  });
  store.FillGaps();
  return damaged;
}
