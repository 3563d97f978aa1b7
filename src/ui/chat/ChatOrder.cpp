#include "ui/chat/ChatOrder.h"

#include <algorithm>

#include "base/Format.h"

namespace {

std::string_view codeOf(Language language) {
  switch (language) {
    case Language::KOREAN:
      return "ko";
    case Language::JAPANESE:
      return "ja";
    case Language::CHINESE_SIMPLIFIED:
      return "zh-CN";
    case Language::CHINESE_TRADITIONAL:
      return "zh-TW";
    default:
      return "en";
  }
}

}  // namespace

void ChatOrder::add(Chat line) { lines_.push_back({static_cast<int32>(++lastId_), std::move(line)}); }

std::optional<ChatOrder::Question> ChatOrder::addForeign(Chat line, Language reader, double now) {
  add(std::move(line));
  if (asked_ == mostAsked) return std::nullopt;
  ++asked_;
  TranslationChatInfo& added = lines_.back();
  added.waitsUntil = now + patience;
  return Question{added.instanceId,
                  formatText("{0}&{1}&{2}", added.instanceId, added.chat.Content, codeOf(reader))};
}

// Puts a translation into its line. The reply consists of the request's number, "&" and the translation,
// which ends at the next "&". After any other reply, the line is shown untranslated.
void ChatOrder::answer(int32 id, const std::optional<std::string>& reply) {
  --asked_;
  auto line = std::ranges::find(lines_, id, &TranslationChatInfo::instanceId);
  if (line == lines_.end()) return;
  line->waitsUntil.reset();
  const std::string number = formatText("{0}&", id);
  if (!reply || !reply->starts_with(number)) return;
  const std::string translation = reply->substr(number.size());
  if (translation != line->chat.Content.str())  // otherwise the line may contain "&" itself
    line->chat.Content = translation.substr(0, translation.find('&'));
}

std::vector<Chat> ChatOrder::takeReady(double now) {
  std::vector<Chat> ready;
  while (!lines_.empty() && lines_.front().waitsUntil.value_or(now) <= now) {
    ready.push_back(std::move(lines_.front().chat));
    lines_.pop_front();
  }
  return ready;
}
