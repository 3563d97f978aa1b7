// Visits every screen that the account has unlocked, takes a picture of it and reports its faults: --tour.
// docs/tour.md explains the output, and how to add a route for a new screen.
#pragma once

#include <filesystem>
#include <set>
#include <string>
#include <vector>

#include "workshop/Routes.h"
#include "workshop/Script.h"

class Tour {
 public:
  struct Plan {
    std::filesystem::path pictures;  // a folder; empty: no tour
    std::string only;                // the beginnings of route or file names, separated by commas
  };

  Tour(Shell& shell, Script script, Plan plan) : shell_(shell), script_(script), plan_(std::move(plan)) {}

  // Returns the number of faults.
  int walk();

 private:
  bool isWanted(const Route& route) const;
  void visit(const Route& route);
  double slowestFrameOf(const std::string& steps);
  void look(const Route& route, double slowestFrame);
  void leave(const Route& route);
  void comeHome();
  void findScreensWithout(const std::vector<Route>& routes);
  void tellFaults(const std::string& screen);

  Shell& shell_;
  Script script_;
  Plan plan_;

  std::vector<std::string> found_;  // faults that haven't been reported yet
  std::set<std::string> tabsSeen_;
  int screens_ = 0, faults_ = 0;
  std::vector<std::string> locked_, onlyShown_;
};
