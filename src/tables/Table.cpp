#include "tables/Table.h"

#include <algorithm>
#include <cstring>
#include <numeric>

namespace {

std::string readable(const std::string& path, std::size_t numbers) {
  if (numbers == 0) return path;
  std::vector<int64> keys(numbers);
  std::memcpy(keys.data(), path.data(), path.size());
  std::string text;
  for (int64 key : keys) text += (text.empty() ? "" : ", ") + std::to_string(key);
  return text;
}

}  // namespace

KeyIndex::Range KeyIndex::find(std::string_view path) const {
  auto found = ranges_.find(path);
  return found == ranges_.end() ? Range{} : found->second;
}

void KeyIndex::miss() const { throw std::out_of_range(table_ + ": no such row"); }

std::vector<uint32> KeyIndex::arrange(std::string table, const std::vector<std::string>& paths,
                                      std::size_t numbers, Repeated repeated) {
  table_ = std::move(table);
  ranges_.clear();
  groups_ = 0;
  std::size_t levels = std::max<std::size_t>(numbers, 1);
  auto upTo = [&](uint32 row, std::size_t level) {
    return std::string_view(paths[row]).substr(0, level == levels ? paths[row].size() : 8 * level);
  };

  // Has an entry for each row of the result. An entry lists the first row of each group that the row belongs
  // to, from the outermost group on, and ends with the row itself. Sorting the entries puts the rows of a
  // group together.
  std::vector<std::array<uint32, 4>> places;
  std::unordered_map<std::string_view, uint32> begun;
  std::vector<uint32> standing(paths.size());  // the row to use; with LastWins, the last one with its key
  std::iota(standing.begin(), standing.end(), 0);
  for (uint32 row = 0; row < paths.size(); ++row) {
    std::array<uint32, 4> place{};
    for (std::size_t level = 1; level <= levels; ++level)
      place[level - 1] = begun.emplace(upTo(row, level), row).first->second;
    place.back() = row;
    uint32 first = place[levels - 1];
    if (first == row || repeated == Repeated::Kept)
      places.push_back(place);
    else if (repeated == Repeated::Error)
      throw TableError(table_, "two rows have the key " + readable(paths[row], numbers));
    else if (repeated == Repeated::LastWins)
      standing[first] = row;
  }
  std::ranges::sort(places);

  std::vector<uint32> order;
  for (const auto& place : places) {
    for (std::size_t level = 1; level <= levels; ++level) {
      Range& range = ranges_[std::string(upTo(place.back(), level))];
      if (range.count++ > 0) continue;
      range.begin = static_cast<uint32>(order.size());
      groups_ += level == 1;
    }
    order.push_back(standing[place.back()]);
  }
  return order;
}
