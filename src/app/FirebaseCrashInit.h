// Writes crashes to crash.log and what the player does to events.log, both in the player's folder. The
// services for adverts and sign-in start after this one.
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

// Becomes initialized when crash reports, adverts and the sign-in are all initialized.
class FaceBookInit : public SingletonObject<FaceBookInit> {
 public:
  void Init() override {}
  void frame() override;
};
