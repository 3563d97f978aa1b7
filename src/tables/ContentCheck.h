// Looks through the design tables for what is missing or doesn't fit: rows, references, texts and pictures.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

class TableStore;

// Everything that the tables name, but that isn't in tables.
struct ContentAssets {
  std::function<bool(const std::string& atlas, const std::string& sprite)> hasSprite;
  std::function<bool(const std::string& name)> hasTemplate;
  std::function<bool(const std::string& name)> hasPool;
};

// One line a fault, with its table. Without a function of the assets, those names aren't checked.
std::vector<std::string> checkContent(const TableStore& tables, const ContentAssets& assets = {});
