// The player's state on this device: a file for each part of it, d1 to d44. Every few seconds the changed
// parts are saved together; a crash leaves all of a save or nothing of it.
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
  // Runs the file work, one job after the other, and may do so on another thread.
  using Runner = std::function<void(std::function<void()>)>;

  explicit PropertySnapshots(
      std::filesystem::path folder, Runner run = [](auto job) { job(); });

  // Once a frame, from the moment when the server has let the player in.
  void Step(PropertyStorage& store, double seconds, DateTime serverTime);
  void Save(PropertyStorage& store, DateTime serverTime);  // the changed parts
  Event<const PropertyStorage&> Saving;                    // as it will be on the disk
  void AwaitDisk() const;                                  // until no crash can undo what has been saved
  void AwaitPlaces() const;                                // until it lies in its own files
  // The next step saves every part.
  void ForceSaving(PropertyStorage& store);

  // What has to agree with the state, such as the mail that is on its way: its file goes along with the next
  // save. It is of all who have played on this device, and stays when a hero's files go.
  void Enclose(const std::string& name, std::string bytes) { enclosed_[name] = std::move(bytes); }
  std::optional<std::string> LoadEnclosed(const std::string& name) const;

  // Whether a part has been saved since its last upload.
  bool DataChanged(PropertySyncType kind) const { return unsent_.contains(kind); }
  void ResetDataChanged(PropertySyncType kind) { unsent_.erase(kind); }
  void SetDataChanged(PropertySyncType kind) { unsent_.insert(kind); }  // an upload was lost

  bool FileExists(PropertySyncType kind) const { return saved_.contains(kind); }
  void DeleteAllProperty();
  // For a state that nobody has asked to delete: its files move into a folder of their own, d.earlier1 and so
  // on.
  void PutAside();
  bool IsDiskRefusing() const;  // the last save that was tried is still to be made
  // Reads every part that has a file, before the first save of a run. Gives those whose file is damaged; they
  // are empty.
  std::vector<PropertySyncType> Load(PropertyStorage& store) const;

 private:
  class Disk;

  std::shared_ptr<Disk> disk_;
  Runner run_;
  double waited_ = 0;
  std::set<PropertySyncType> saved_, unsent_;
  std::map<std::string, std::string> enclosed_;
};
