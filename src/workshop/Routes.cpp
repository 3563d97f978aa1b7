#include "workshop/Routes.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <map>
#include <set>
#include <stdexcept>

namespace {

struct Written {
  Route route;
  std::string from;
};

std::string trimmed(std::string_view text) {
  const std::size_t first = text.find_first_not_of(' '), last = text.find_last_not_of(' ');
  return first == text.npos ? "" : std::string(text.substr(first, last - first + 1));
}

void addLine(Written& written, const std::string& line) {
  const std::string word = line.substr(0, line.find(' ')), rest = trimmed(line.substr(word.size()));
  if (word == "from")
    written.from = rest;
  else if (word == "needs")
    written.route.needs.push_back(rest);
  else if (word == "leave")
    written.route.leaving += rest + ";";
  else if (word == "show")
    written.route.onlyShown = true;
  else
    written.route.steps += line + ";";
}

void readFile(const std::filesystem::path& path, std::vector<Written>& all) {
  std::ifstream file(path);
  int number = 0;
  for (std::string line; std::getline(file, line);) {
    const std::string place = fmt::format("{}:{}", path.filename().string(), ++number);
    const std::string text = trimmed(line.substr(0, line.find(" # ")));
    if (text.empty() || text.starts_with('#')) continue;
    if (!line.starts_with(' '))
      all.push_back({{.name = text, .place = place}});
    else if (all.empty())
      throw std::runtime_error(place + ": a step needs a screen above it");
    else
      addLine(all.back(), text);
  }
}

Route whole(const Written& written, const std::map<std::string, const Written*>& byName) {
  Route route = written.route;
  std::set<std::string> passed{route.name};
  for (const Written* at = &written; !at->from.empty();) {
    if (!byName.contains(at->from) || !passed.insert(at->from).second)
      throw std::runtime_error(fmt::format("{}: no route leads to {}", at->route.place, at->from));
    at = byName.at(at->from);
    route.approach.insert(0, at->route.steps);
    route.needs.insert(route.needs.end(), at->route.needs.begin(), at->route.needs.end());
  }
  return route;
}

}  // namespace

std::vector<Route> readRoutes(const std::filesystem::path& folder) {
  std::set<std::filesystem::path> files{std::filesystem::directory_iterator(folder), {}};
  std::vector<Written> all;
  for (const auto& file : files) readFile(file, all);

  std::map<std::string, const Written*> byName;
  for (const Written& written : all)
    if (!byName.emplace(written.route.name, &written).second)
      throw std::runtime_error(written.route.place + ": there is a route of that name already");

  std::vector<Route> routes;
  for (const Written& written : all) routes.push_back(whole(written, byName));
  return routes;
}
