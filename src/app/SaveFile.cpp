#include "app/SaveFile.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>

namespace {
constexpr const char* key = "client_data";
}

std::string saveText(const ClientStoredData& record) {
  return fmt::format("{{\"{}\": {}}}\n", key, record.ToString());
}

std::optional<ClientStoredData> readSaveText(const std::string& text) {
  try {
    return ClientStoredData::fromString(nlohmann::json::parse(text).at(key).dump());
  } catch (const std::exception&) {
    return std::nullopt;
  }
}
