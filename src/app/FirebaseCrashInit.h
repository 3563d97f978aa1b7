// Counts what players do, and opens the gate for the other services. On this machine the events go into a
// file of the player's folder.
#pragma once

#include <string_view>

#include "app/SingletonObject.h"

class FirebaseCrashInit : public SingletonObject<FirebaseCrashInit> {
 public:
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
