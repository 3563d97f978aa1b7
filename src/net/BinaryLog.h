// Keeps the state of the player who is logged in: on this device every few seconds, and with the server.
#pragma once

#include <memory>

#include "app/SingletonObject.h"
#include "base/Worker.h"
#include "net/PropertySync.h"

class BinaryLog : public SingletonObject<BinaryLog> {
 public:
  // The player's state, from the first login message on. What SendAll marks in it is uploaded.
  void SetStorage(Ref<PropertyStorage> storage);
  const Ref<PropertyStorage>& storage() const { return storage_; }

  // Set when the game has been set up: from then on the state is saved.
  bool connectSuccessReceived = false;

  PropertySnapshots& snapshots() { return *snapshots_; }

  // What has changed, without waiting for the next save; it is on the disk when the call ends.
  void SaveNow();

  void PreInit() override;
  void frame() override;

 private:
  Worker worker_;
  std::unique_ptr<PropertySnapshots> snapshots_;
  std::unique_ptr<PropertySync> sync_;
  Ref<PropertyStorage> storage_;
  Subscription changes_;
};
