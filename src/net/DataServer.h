// The server's clock, which all rules of the game use. Between two logins it runs like the device's clock.
#pragma once

#include "app/SingletonObject.h"
#include "base/DateTime.h"

class DataServer : public SingletonObject<DataServer> {
 public:
  void SetServerTime(DateTime server);
  // Returns the server's time, or the device's time before the first login.
  DateTime GetServerTime() const;
  // Returns the server's time for measuring how long the player was away. A change of the device's time zone
  // since the login doesn't affect it.
  DateTime GetSteadyTime() const;

  void PreInit() override;

 private:
  DateTime serverTime_, clientTime_, clientUtc_;
};
