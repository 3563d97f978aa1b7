#include "app/ClientStoredData.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "app/DataGame.h"

void ClientStoredData::Init() {
  ClientStoredFields fresh;
  fresh.ReviewShowingCount = ReviewShowingCount;
  fresh.ReviewOk = ReviewOk;
  static_cast<ClientStoredFields&>(*this) = fresh;
}

void ClientStoredData::SetLanguage(std::string_view device) {
  if (Language != ::Language::NONE) return;
  static constexpr std::pair<std::string_view, ::Language> languages[] = {
      {"ko", ::Language::KOREAN},
      {"ja", ::Language::JAPANESE},
      {"zh-Hans", ::Language::CHINESE_SIMPLIFIED},
      {"zh-Hant", ::Language::CHINESE_TRADITIONAL},
      {"zh-CN", ::Language::CHINESE_SIMPLIFIED},  // without Hans or Hant, the region decides
      {"zh-SG", ::Language::CHINESE_SIMPLIFIED},
      {"zh-TW", ::Language::CHINESE_TRADITIONAL},
      {"zh-HK", ::Language::CHINESE_TRADITIONAL},
      {"zh-MO", ::Language::CHINESE_TRADITIONAL},
      {"de", ::Language::GERMAN},
      {"fr", ::Language::FRENCH},
      {"es", ::Language::SPANISH},
      {"pt", ::Language::PORTUGUESE_BRAZIL},
  };
  std::string name(device);
  std::ranges::replace(name, '_', '-');
  name += '-';  // so that "kok", another language, isn't read as "ko"
  auto found = std::ranges::find_if(
      languages, [&](auto& row) { return name.starts_with(std::string(row.first) + '-'); });
  Language = found == std::end(languages) ? ::Language::ENGLISH : found->second;
}

std::string ClientStoredData::ToString() const {
  nlohmann::ordered_json json;
  eachField(*this, [&](std::string_view name, const auto& value) { json[std::string(name)] = value; });
  return json.dump(1, ' ', false, nlohmann::json::error_handler_t::replace);
}

ClientStoredData ClientStoredData::fromString(std::string_view text) {
  auto json = nlohmann::json::parse(text);
  if (!json.is_object()) throw std::runtime_error("the saved settings aren't a JSON object");
  ClientStoredData record;
  eachField(record, [&](std::string_view name, auto& value) {
    if (auto member = json.find(std::string(name)); member != json.end()) member->get_to(value);
  });
  return record;
}

namespace {
template <class Value, class Key>
bool contains(const std::vector<Value>& list, const Key& value) {
  return std::ranges::find(list, value) != list.end();
}
void save() { DataGame::Instance->SaveClientStoredData(); }
}  // namespace

bool ClientStoredData::IsBlockUser(std::string_view name) const { return contains(BlockUserList, name); }
bool ClientStoredData::AddBlockUser(const std::string& name) {
  if (IsBlockUser(name) || BlockUserList.size() >= MAX_BLOCK_USER_COUNT) return false;
  BlockUserList.push_back(name);
  save();
  return true;
}
void ClientStoredData::RemoveBlockUser(std::string_view name) {
  if (std::erase(BlockUserList, name)) save();
}

bool ClientStoredData::IsCostumeMountInfo(int32 costume) const { return contains(CostumeMountList, costume); }
bool ClientStoredData::AddCostumeMountInfo(int32 costume) {
  if (IsCostumeMountInfo(costume)) return false;
  CostumeMountList.push_back(costume);
  save();
  return true;
}
void ClientStoredData::RemoveCostumeMountInfo(int32 costume) {
  if (std::erase(CostumeMountList, costume)) save();
}
