// What the player may say, and what he can do about others.
//
//   if (sender.say(ChatType::CHAT, input->text()) == ChatSender::Outcome::Dropped) input->setText("");
#pragma once

#include <deque>
#include <string>
#include <utility>

#include "records/messages/Chat.h"

class ChatSender {
 public:
  static constexpr double TOO_MANY_CHAT_BLOCK_TIME = 15;  // seconds

  enum class Outcome {
    Sent,         // the text stays until the server has it
    Kept,         // he may try it again
    Dropped,      // he may not
    NeedsName,    // he has none of his own yet
    WantsCoupon,  // he has typed the command without a code
  };
  // The player is told why a text isn't sent. The companion gets to see the hero's numbers.
  Outcome say(ChatType channel, const std::string& text, const std::string& battleParam = "");
  // The server has taken a line. False when that was none that he has typed, but news of his.
  bool confirmed() { return !std::exchange(lastChatMsg_, "").empty(); }

 private:
  bool isFlooding(DateTime now);

  std::string lastChatMsg_;  // sent, and not yet confirmed
  std::deque<DateTime> prevChatTimes_;
  DateTime chatBlockTime_;
};

bool isChannelOpen(ChatType channel);
// Whether the player wants to see it.
bool isWelcome(const Chat& line);
// The player's own words to the companion, which the server doesn't send back.
Chat ownLineToCompanion(const std::string& text);

// The player is told what has come of these.
void reportViolation(const std::string& userName);
void blockUser(const std::string& userName);
