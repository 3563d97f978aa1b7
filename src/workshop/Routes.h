// The ways to the game's screens, as the files of assets/routes tell them:
//
//   UIGrowthTraining
//     from UIMainMenu
//     needs CONTENTS_LIMIT_FOR_TRAINING
//     tap GROWTH_TRAINING
//
// docs/tour.md explains each kind of line.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

struct Route {
  std::string name;   // its screen, and after a space which face of it
  std::string place;  // file and line

  // With those of the routes that it goes on from.
  std::vector<std::string> needs;
  std::string approach;  // their steps

  std::string steps;
  std::string leaving;     // steps, where the back key isn't the way out
  bool onlyShown = false;  // no tap leads there

  std::string screen() const { return name.substr(0, name.find(' ')); }  // a widget's path
};

// In the order of the files. Throws std::runtime_error with the place of a line that makes no sense.
std::vector<Route> readRoutes(const std::filesystem::path& folder);
