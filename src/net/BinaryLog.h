// Keeps and uploads the player's state. (The name is older than its task: it isn't a log.) The state is
// saved on this device every few seconds and sent to the server. Both get the state from the end of a frame,
// when nothing is half done, and the server gets exactly what the device has saved.
#pragma once

#include <memory>

#include "app/SingletonObject.h"
#include "base/Worker.h"
#include "net/PropertySync.h"

class BinaryLog : public SingletonObject<BinaryLog> {
 public:
  // The player's state, set by the first login message. Its SendAll() uploads it at the end of the frame.
  void SetStorage(Ref<PropertyStorage> storage);
  const Ref<PropertyStorage>& storage() const { return storage_; }

  // Set when the game is ready. Only then is the state saved.
  bool connectSuccessReceived = false;

  PropertySnapshots& snapshots() { return *snapshots_; }

  // Saves all changes now. They are on the disk when the call returns.
  void SaveNow();
  void Upload();  // also saves
  // Marks a change that must be on the disk before the server learns of it. It is saved before the next
  // upload, or by SaveIfUrgent().
  void MarkUrgent() { urgent_ = true; }
  void SaveIfUrgent();
  // Called at the end of the game: saves everything, and uploads it if the server can be reached. Returns
  // false if writing fails.
  bool Leave();

  bool IsResuming() const { return resuming_; }
  // Raised when the game continues after a pause, because the computer slept or the server was away. The
  // argument is the start of the pause.
  inline static Event<DateTime> OnTimeAway;

  void PreInit() override;
  void frame() override;
  void lateFrame() override;

 private:
  bool hasStoodStill() const;
  void goOn();
  void tellOfDisk();

  Worker worker_;
  std::unique_ptr<PropertySnapshots> snapshots_;
  std::unique_ptr<PropertySync> sync_;
  Ref<PropertyStorage> storage_;
  Subscription changes_;

  DateTime ranUntil_;      // server time at which the game last ran: the stamp of the next save
  bool resuming_ = false;  // the server hasn't allowed this game to continue yet
  bool urgent_ = false;
  bool uploadWanted_ = false;
  bool toldOfDisk_ = false;
};
