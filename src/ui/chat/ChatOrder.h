// Keeps chat lines in the order in which they came while some of them wait for their translation. Every line
// comes out once: untranslated when the service fails, talks nonsense or takes too long.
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
  static constexpr double patience = 3;         // seconds
  static constexpr std::size_t mostAsked = 32;  // of a service that has fallen silent

  explicit ChatOrder(int64 userNo = 0) : lastId_(static_cast<uint32>(userNo) * 1000) {}

  struct Question {
    int32 id;
    std::string text;  // for the service
  };
  void add(Chat line);
  // Nothing when the line goes as it is.
  std::optional<Question> addForeign(Chat line, Language reader, double now);
  // Once for each question; no reply: none will come.
  void answer(int32 id, const std::optional<std::string>& reply);
  std::vector<Chat> takeReady(double now);

 private:
  struct TranslationChatInfo {
    int32 instanceId;
    Chat chat;
    std::optional<double> waitsUntil = {};
  };
  std::deque<TranslationChatInfo> lines_;
  uint32 lastId_;  // it wraps
  std::size_t asked_ = 0;
};
