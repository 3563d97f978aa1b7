// Saves the player's state on this device every few seconds, and uploads it to the server. Both usually
// happen at the end of a frame, when no change is half done. Each upload also starts a save. In spite of the
// class's name, it isn't a log.
#pragma once

#include <memory>

#include "app/SingletonObject.h"
#include "base/Worker.h"
#include "net/PropertySync.h"

class BinaryLog : public SingletonObject<BinaryLog> {
 public:
  // Makes this the state that is saved and uploaded. From then on, its SendAll() uploads it at the end of the
  // frame.
  void SetStorage(Ref<PropertyStorage> storage);
  const Ref<PropertyStorage>& storage() const { return storage_; }

  // Set when the game is ready. The state is only saved while this is true.
  bool connectSuccessReceived = false;

  PropertySnapshots& snapshots() { return *snapshots_; }

  // Saves all changes now. Unless writing fails, they are on the disk when the call returns.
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
  // Raised when the game continues after a pause of more than 30 seconds, because the computer slept or the
  // server was away. The argument is the start of the pause.
  inline static Event<DateTime> OnTimeAway;

  void PreInit() override;
  void frame() override;
  void lateFrame() override;

 private:
  bool hasTimeJumped() const;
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
