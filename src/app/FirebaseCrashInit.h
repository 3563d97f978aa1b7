// Reports crashes, counts what players do, and opens the gate for the other services. On this machine both go
// into files of the player's folder, crash.log and events.log.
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

// Ready once crash reports, ads and the sign-in are.
class FaceBookInit : public SingletonObject<FaceBookInit> {
 public:
  void Init() override {}
  void frame() override;
};
