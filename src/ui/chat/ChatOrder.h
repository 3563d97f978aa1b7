// Keeps chat lines in their order while some of them are being translated. Each line is returned exactly
// once. It stays untranslated if the translation service fails, returns nonsense or takes too long.
//
//   if (auto question = order.addForeign(line, language, now))
//     ask(question->text, [&, id = question->id](auto reply) { order.answer(id, reply); });
//   for (const Chat& line : order.takeReady(now)) view.AddMessage(line);
#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "records/messages/Chat.h"

class ChatOrder {
 public:
  static constexpr double patience = 3;         // seconds to wait for a translation
  static constexpr std::size_t mostAsked = 32;  // most requests without an answer

  explicit ChatOrder(int64 userNo = 0) : lastId_(static_cast<uint32>(userNo) * 1000) {}

  struct Question {
    int32 id;
    std::string text;  // the request to the service
  };
  void add(Chat line);
  // Adds a line that needs a translation. Returns the request for the service, or nothing if too many
  // requests are still open. In that case, the line stays untranslated.
  std::optional<Question> addForeign(Chat line, Language reader, double now);
  // Call this once for each request. Without a reply, the line stays untranslated.
  void answer(int32 id, const std::optional<std::string>& reply);
  std::vector<Chat> takeReady(double now);

 private:
  struct TranslationChatInfo {
    int32 instanceId;
    Chat chat;
    std::optional<double> waitsUntil = {};
  };
  std::deque<TranslationChatInfo> lines_;
  uint32 lastId_;  // wraps around
  std::size_t asked_ = 0;
};
