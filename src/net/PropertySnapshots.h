// Saves the player's state on this device, with a file for each part: d1, d2 and so on. Every few seconds,
// all changed parts are first written together into a single file, and then moved to their own files. So
// after a crash, a save exists completely or not at all.
#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "records/PropertyStorage.h"

class PropertySnapshots {
 public:
  // Runs the file jobs one after the other, possibly on another thread.
  using Runner = std::function<void(std::function<void()>)>;

  explicit PropertySnapshots(
      std::filesystem::path folder, Runner run = [](auto job) { job(); });

  // Called once per frame after the server has accepted the login.
  void Step(PropertyStorage& store, double seconds, DateTime serverTime);
  void Save(PropertyStorage& store, DateTime serverTime);  // saves the changed parts
  Event<const PropertyStorage&> Saving;                    // raised with the state that is about to be saved
  void AwaitDisk() const;    // waits until the last save is on the disk as a single file, or has failed
  void AwaitPlaces() const;  // waits until its parts have been moved to their own files
  // Makes the next step save every part.
  void ForceSaving(PropertyStorage& store);

  // Adds a file to the next save. Use this for what has to match the state, such as the mails that haven't
  // been sent yet. The file belongs to all players of this device, and is kept when a hero's files are
  // deleted.
  void Enclose(const std::string& name, std::string bytes) { enclosed_[name] = std::move(bytes); }
  std::optional<std::string> LoadEnclosed(const std::string& name) const;

  // Whether a part has been saved since its last upload.
  bool DataChanged(PropertySyncType kind) const { return unsent_.contains(kind); }
  void ResetDataChanged(PropertySyncType kind) { unsent_.erase(kind); }
  void SetDataChanged(PropertySyncType kind) { unsent_.insert(kind); }  // because an upload was lost

  bool FileExists(PropertySyncType kind) const { return saved_.contains(kind); }
  void DeleteAllProperty();
  // Moves all files of the state into a new folder, d.earlier1 and so on. Call this before another account
  // uses this device, so that nothing is lost.
  void PutAside();
  bool IsDiskRefusing() const;  // whether the last attempt to save has failed
  // Reads all parts that have a file. Call this before the first save. Returns the parts with a damaged file,
  // which are empty then.
  std::vector<PropertySyncType> Load(PropertyStorage& store) const;

 private:
  class Disk;

  std::shared_ptr<Disk> disk_;
  Runner run_;
  double waited_ = 0;
  std::set<PropertySyncType> saved_, unsent_;
  std::map<std::string, std::string> enclosed_;
};
