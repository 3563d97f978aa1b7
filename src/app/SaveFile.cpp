#include "app/SaveFile.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>

namespace {
constexpr const char* settings = "client_data";
constexpr const char* key = "key_again";  // the account key is written twice, so that damage is noticed
}  // namespace

std::string saveText(const ClientStoredData& record) {
  using nlohmann::json;
  const std::string guid = json(record.Guid).dump(-1, ' ', false, json::error_handler_t::replace);
  return fmt::format("{{\"{}\": {},\n\"{}\": {}}}\n", settings, record.ToString(), key, guid);
}

std::optional<ClientStoredData> readSaveText(const std::string& text) {
  try {
    const auto json = nlohmann::json::parse(text);
    auto record = ClientStoredData::fromString(json.at(settings).dump());
    if (json.value(key, record.Guid) != record.Guid) return std::nullopt;
    return record;
  } catch (const std::exception&) {
    return std::nullopt;
  }
}
