// The server's clock, which all rules of the game use. Between two logins it runs like the device's clock.
#pragma once

#include "app/SingletonObject.h"
#include "base/DateTime.h"

class DataServer : public SingletonObject<DataServer> {
 public:
  void SetServerTime(DateTime server);
  // Before the first login, this is the device's time.
  DateTime GetServerTime() const;
  // The server's time, not affected by a change of the device's time zone since the login. Used to measure
  // how long the player was away.
  DateTime GetSteadyTime() const;

  void PreInit() override;

 private:
  DateTime serverTime_, clientTime_, clientUtc_;
};
