// Reports crashes, counts what players do, and starts the other services. On this machine both are written
// into the player's folder, as crash.log and events.log.
#pragma once

#include <string_view>

#include "app/SingletonObject.h"

class FirebaseCrashInit : public SingletonObject<FirebaseCrashInit> {
 public:
  ~FirebaseCrashInit() override;
  void Init() override;
};

namespace FirebaseEvent {
void FireBaseEventLog(std::string_view name);
}

// Initialized when crash reports, adverts and the sign-in are.
class FaceBookInit : public SingletonObject<FaceBookInit> {
 public:
  void Init() override {}
  void frame() override;
};
