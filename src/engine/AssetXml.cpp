/*
 * Loads and parses the file, and keeps its text beside the document so that byte offsets from
 * pugixml can be turned into line numbers.
 */
#include "engine/AssetXml.h"

#include <algorithm>
#include <sstream>

#include "base/Files.h"

std::size_t lineAt(const std::string& text, std::ptrdiff_t offset) {
  auto end = text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, static_cast<std::ptrdiff_t>(text.size()));
  return 1 + static_cast<std::size_t>(std::count(text.begin(), end, '\n'));
}

AssetXml::AssetXml(const std::filesystem::path& path) : name_(path.string()) {
  auto text = readFile(path);
  if (!text) {
    logWarning("{}: the file doesn't exist or can't be read", name_);
    return;
  }
  text_ = std::move(*text);
  auto result = document_.load_buffer(text_.data(), text_.size());
  if (result) return;
  logWarning("{}:{}: {}", name_, lineAt(text_, result.offset), result.description());
  // After a mistake, pugixml keeps the nodes it has read so far.
  document_.reset();
}

std::string AssetXml::inside(pugi::xml_node node) {
  std::ostringstream text;
  for (pugi::xml_node child : node.children()) child.print(text, "", pugi::format_raw);
  return text.str();
}
