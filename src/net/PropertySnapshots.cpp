#include "net/PropertySnapshots.h"

#include <atomic>
#include <map>
#include <mutex>
#include <optional>

#include "base/Files.h"
#include "base/FreeNumber.h"
#include "codec/Stream.h"
#include "records/StateTable.h"

namespace fs = std::filesystem;

namespace {

constexpr double saveInterval = 3;

std::string fileName(PropertySyncType kind) { return fmt::format("d{}", static_cast<int>(kind)); }

// The account row tells whose all the files are, and of when. Without it they would be of no use, so it is
// kept twice.
constexpr const char* spareName = "d1.spare";

std::vector<std::string> allFileNames() {
  std::vector<std::string> names = {spareName};
  for (const auto& [kind, name] : members<PropertySyncType>()) names.push_back(fileName(kind));
  return names;
}

// An empty part needs no file, unless an older one would bring back what is gone.
template <class T>
bool needsFile(const Ref<T>& record, bool /*hasOne*/) {
  return record != nullptr;
}
template <class Collection>
bool needsFile(const Collection& collection, bool hasOne) {
  return hasOne || !collection.empty();
}

}  // namespace

// The files. A save is written into a folder of its own, which then gets its final name at one stroke: from
// there on the files are moved to their places, if need be at the next start.
class PropertySnapshots::Disk {
 public:
  using Files = std::map<std::string, std::string>;

  explicit Disk(fs::path folder) : folder_(std::move(folder)) {
    makePrivateFolder(folder_);
    finish();
  }

  fs::path path(const std::string& name) const { return folder_ / name; }

  // A save joins the one that still waits for the disk, so that a slow disk doesn't let them pile up. Gives
  // the files for a new job, or null when there is one already.
  std::shared_ptr<Files> enqueue(Files files) {
    std::lock_guard lock(mutex_);
    if (!waiting_) return waiting_ = std::make_shared<Files>(std::move(files));
    files.merge(*waiting_);
    *waiting_ = std::move(files);
    return nullptr;
  }
  // Later saves get a job of their own.
  void closeQueued() {
    std::lock_guard lock(mutex_);
    waiting_.reset();
  }

  // What can't be written, on a full disk for instance, goes along with the next save.
  void save(Files files) {
    files.merge(unsaved_);
    unsaved_ = std::move(files);
    std::error_code error;
    fs::remove_all(draft(), error);
    bool good = finish() && makePrivateFolder(draft());
    for (const auto& [name, content] : unsaved_) good = good && writeFile(draft() / name, content);
    if (good) fs::rename(draft(), complete(), error);
    const bool refusedBefore = refuses.exchange(!good || error);
    if (refuses && !refusedBefore) logWarning("the player's state can't be saved in {}", folder_.string());
    if (refuses) return;
    unsaved_.clear();
    finish();
  }

  void clear() {
    unsaved_.clear();
    std::error_code error;
    fs::remove_all(complete(), error);
    for (const std::string& name : allFileNames()) fs::remove(path(name), error);
  }

  void putAside() {
    unsaved_.clear();
    finish();
    std::error_code error;
    if (!fs::exists(path(fileName(PropertySyncType::USER)), error) && !fs::exists(path(spareName), error))
      return clear();  // they are nobody's
    const fs::path aside = withFreeNumber(path("d.earlier"));
    makePrivateFolder(aside);
    for (const std::string& name : allFileNames()) fs::rename(path(name), aside / name, error);
    logWarning("an earlier hero's files are now in {}", aside.string());
  }

  std::atomic<bool> refuses = false;

 private:
  fs::path draft() const { return folder_ / "d.new"; }
  fs::path complete() const { return folder_ / "d.saved"; }

  bool finish() {
    std::error_code error;
    if (!fs::exists(complete(), error)) return true;
    std::vector<fs::path> files{fs::directory_iterator(complete(), error), {}};
    for (const fs::path& file : files) fs::rename(file, folder_ / file.filename(), error);
    return fs::remove(complete(), error);
  }

  fs::path folder_;
  Files unsaved_;
  std::mutex mutex_;
  std::shared_ptr<Files> waiting_;
};

PropertySnapshots::PropertySnapshots(fs::path folder, Runner run)
    : disk_(std::make_shared<Disk>(std::move(folder))), run_(std::move(run)) {
  for (const auto& [kind, name] : members<PropertySyncType>())
    if (fs::exists(disk_->path(fileName(kind)))) saved_.insert(kind);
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
  store.SetAchievementDataChanged();  // counters grow without a mark
  store.UpdateLastUpdateTime(serverTime);
  Saving(store);
  Disk::Files files;
  eachPart([&](const auto& part) {
    if (!store.DataChanged(part.kind) || !needsFile(store.*part.member, FileExists(part.kind))) return;
    files[fileName(part.kind)] = writeMember(store, part.name);
    saved_.insert(part.kind);
  });
  files[spareName] = files[fileName(PropertySyncType::USER)];  // every save stamps its time into the row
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

std::optional<std::string> PropertySnapshots::LoadEnclosed(const std::string& name) const {
  return readFile(disk_->path(name));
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
  std::vector<PropertySyncType> damaged;
  auto read = [&](const std::string& file, std::string_view member) {
    auto bytes = readFile(disk_->path(file));
    if (bytes && readMember(*bytes, store, member)) return true;
    logWarning("{} is damaged", disk_->path(file).string());
    return false;
  };
  eachPart([&](const auto& part) {
    if (!FileExists(part.kind) || read(fileName(part.kind), part.name)) return;
    if (part.kind != PropertySyncType::USER || !read(spareName, part.name)) damaged.push_back(part.kind);
  });
  store.FillGaps();
  return damaged;
}
