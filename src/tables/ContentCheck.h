// Looks through the design tables for what is missing or doesn't fit: rows, references, texts and pictures.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

class TableStore;

// Says whether the pictures, templates and pools exist that the tables name.
struct ContentAssets {
  std::function<bool(const std::string& atlas, const std::string& sprite)> hasSprite;
  std::function<bool(const std::string& name)> hasTemplate;
  std::function<bool(const std::string& name)> hasPool;
};

// Returns one line for each fault, with the name of its table. If a function in `assets` is empty, the names
// that it would check are skipped.
std::vector<std::string> checkContent(const TableStore& tables, const ContentAssets& assets = {});
