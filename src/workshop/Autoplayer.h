// A player who never tires: he follows the guide, claims what waits, spends what he has, and climbs the
// ladder until he loses. Wherever there is a screen he uses his finger, so what stops him would stop a
// person.
#pragma once

#include <functional>
#include <string_view>

#include "workshop/Script.h"

class Autoplayer {
 public:
  Autoplayer(Script script, std::function<bool()> isOver) : script_(script), isOver_(std::move(isOver)) {}

  void play();

 private:
  void followGuide();
  void claim();
  void watchAds();
  void spend();
  void spendIn(std::string_view tab, const std::function<double()>& means, int& row);
  void climb();
  void hunt(double seconds);

  bool answer();  // what has opened by itself
  void closeWindows();
  bool tap(std::string_view path);  // false when it isn't there, is covered or can't be pressed
  void pause(double seconds);

  Script script_;
  std::function<bool()> isOver_;
  int nextStat_ = 0, nextAbility_ = 0;
  int32 hopelessQuest_ = 0;  // the guide has led him in circles there
};
