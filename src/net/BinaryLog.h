// Keeps the state of the player who is logged in: on this device every few seconds, and with the server. Both
// get it as it is at the end of a frame, when nothing is half done, and the server gets what the device has.
#pragma once

#include <memory>

#include "app/SingletonObject.h"
#include "base/Worker.h"
#include "net/PropertySync.h"

class BinaryLog : public SingletonObject<BinaryLog> {
 public:
  // The player's state, from the first login message on. Its SendAll has it uploaded at the end of the frame.
  void SetStorage(Ref<PropertyStorage> storage);
  const Ref<PropertyStorage>& storage() const { return storage_; }

  // Set when the game has been set up: from then on the state is saved.
  bool connectSuccessReceived = false;

  PropertySnapshots& snapshots() { return *snapshots_; }

  // What has changed, without waiting for the next save; it is on the disk when the call ends.
  void SaveNow();
  void Upload();  // saves, too
  // Something has happened that the server must not hear of before the disk has it. It is saved before the
  // next upload, or by SaveIfUrgent.
  void MarkUrgent() { urgent_ = true; }
  void SaveIfUrgent();
  // At the end of the game: saves all, and uploads it when the server is there. False when the disk refuses.
  bool Leave();

  bool IsResuming() const { return resuming_; }
  // The game has stood still since then, because the computer slept or the server was away, and goes on now.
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

  DateTime ranUntil_;  // server time; saves bear this stamp, so that none covers up time that is still owed
  bool resuming_ = false;  // the server has yet to say that this game may go on
  bool urgent_ = false;
  bool uploadWanted_ = false;
  bool toldOfDisk_ = false;
};
