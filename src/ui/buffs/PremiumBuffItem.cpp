#include "ui/buffs/PremiumBuffItem.h"

#include "app/Popup.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"

namespace {

using enum BuffItemType;

struct Kind {
  const char* info;
  ItemType item = ItemType::NONE;  // an item that lasts as long as the buff
  int32 itemId = 0;
  const char* format = "{0:N0}m";
  double unit = 60;  // seconds
};
// The kinds of buffs, indexed by BuffItemType.
constexpr Kind kinds[] = {
    {"TEXT_PREMIUM_BUFF_INFO"},
    {"TEXT_LIMITED_1_BUFF_INFO", ItemType::IAP, 701},
    {"TEXT_LIMITED_2_BUFF_INFO", ItemType::IAP, 702},
    {"TEXT_HOT_TIME_BUFF_INFO", ItemType::PRIVATE_BUFF, 1},
    {"TEXT_LIMITED_3_BUFF_INFO", ItemType::IAP, 801},
    {"TEXT_DAILY_BUFF_INFO"},
    {"TEXT_RAPID_GROWTH_BUFF_INFO", ItemType::IAP, 703, "{0:N0}h", 3600},
};
const Kind& kindOf(BuffItemType type) { return kinds[static_cast<int>(type)]; }

std::string contentsNames(const DailyBuffData& buff) {
  static const std::map<ContentsType, const char*> aliases = {
      {ContentsType::LEAGUE, "TEXT_LEAGUE"},
      {ContentsType::DUNGEON, "TEXT_DUNGEON"},
      {ContentsType::PROMOTION, "TEXT_SUB_MENU_CHALLENGE_PROMOTION"},
      {ContentsType::RAID, "TEXT_RAID"},
      {ContentsType::DEVILS_WORLD, "TEXT_DEVILS_WORLD"}};
  std::string names;
  for (ContentsType contents : buff.ContentsTypeList)
    if (aliases.contains(contents)) names += (names.empty() ? "" : ", ") + GetText(aliases.at(contents));
  return names;
}

}  // namespace

void PremiumBuffItem::created() {
  btnNotice->clicked = [this] {
    if (std::string text = info(); !text.empty()) Popup::Notification(text, 2.5);
  };
}

DateTime PremiumBuffItem::expiry(DateTime now) const {
  if (type_ == PREMIUM_BUFF) return player().ServerProp->PremiumBuffExpiredTime;
  if (type_ == DAILY_BUFF) {
    const DailyBuffData* today = tables().GetDailyBuffData(now.weekday());
    return today && !today->ContentsTypeList.empty() ? now.date().addDays(1) : now;
  }
  Ref<ItemProperty> item = store().GetItem(kindOf(type_).item, kindOf(type_).itemId);
  return item ? item->Expired : now;
}

std::string PremiumBuffItem::info() const {
  const Kind& kind = kindOf(type_);
  DateTime now = serverTime();
  if (kind.item != ItemType::NONE && !store().GetItem(kind.item, kind.itemId)) return "";
  if (type_ == DAILY_BUFF) {
    const DailyBuffData* today = tables().GetDailyBuffData(now.weekday());
    return today ? GetText(kind.info, contentsNames(*today), whole(today->DamageValue)) : "";
  }
  if (type_ == HOT_TIME) {
    const PrivateBuffData* buff = tables().GetPrivateBuffData(kind.itemId);
    return buff ? GetText(kind.info, buff->AbilityInfo.Value, expiry(now).text()) : "";
  }
  return GetText(kind.info, expiry(now).text());
}

void PremiumBuffItem::frame() {
  DateTime now = serverTime();
  double left = std::round(std::max(expiry(now).secondsSince(now), 0.0) / kindOf(type_).unit);
  if (std::exchange(prevTime_, left) != left) leftTimeText->setText(formatText(kindOf(type_).format, left));
}

bool PremiumBuffItem::set(std::string_view attribute, std::string_view value) {
  auto type = valueOf<BuffItemType>(value);
  if (attribute != "BuffType" || !type) return false;
  type_ = *type;
  return true;
}

COMPONENT(PremiumBuffItem)
