// Walks to every screen by taps, takes its picture and names what is wrong with it: --tour. docs/tour.md
// tells how to read what it prints, and how to give a screen its route.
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
    std::filesystem::path pictures;  // a folder; empty: there is no tour
    std::string only;                // beginnings of routes' names or of their files', with commas between
  };

  Tour(Shell& shell, Script script, Plan plan) : shell_(shell), script_(script), plan_(std::move(plan)) {}

  // The number of faults.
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

  std::vector<std::string> found_;  // faults that haven't been told yet
  std::set<std::string> tabsSeen_;
  int screens_ = 0, faults_ = 0;
  std::vector<std::string> locked_, onlyShown_;
};
