// The server's clock, by which all rules of the game go. Between two logins it runs as the device's does.
#pragma once

#include "app/SingletonObject.h"
#include "base/DateTime.h"

class DataServer : public SingletonObject<DataServer> {
 public:
  void SetServerTime(DateTime server);
  // Before the first login, the device's time.
  DateTime GetServerTime() const;
  // The same, whatever time zone the device has gone to since the login: what absences are measured by.
  DateTime GetSteadyTime() const;

  void PreInit() override;

 private:
  DateTime serverTime_, clientTime_, clientUtc_;
};
