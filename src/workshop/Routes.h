// The ways to the game's screens, read from the files of assets/routes:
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
  std::string name;   // its screen, and after a space the variant of the screen
  std::string place;  // file and line

  // The conditions for this screen, including those of the routes that this route continues.
  std::vector<std::string> needs;
  std::string approach;  // the steps of the routes that this route continues

  std::string steps;
  std::string leaving;     // steps that close the screen, if the back key doesn't
  bool onlyShown = false;  // only --show opens the screen

  std::string screen() const { return name.substr(0, name.find(' ')); }  // the path of a widget
};

// Returns the routes in the order of the files. Throws std::runtime_error with the place of a wrong line.
std::vector<Route> readRoutes(const std::filesystem::path& folder);
