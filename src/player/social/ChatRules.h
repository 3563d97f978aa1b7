// Checks and sends the player's chat lines, and handles reports and blocked players.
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
    Sent,         // keep the text until the server has confirmed it
    Kept,         // the player may try again
    Dropped,      // the player may not send this text
    NeedsName,    // the player hasn't chosen a name yet
    WantsCoupon,  // the player has typed /coupon without a code
  };
  // Sends a line. If it isn't sent, a toast usually shows the reason. `battleParam` has the hero's stats for
  // the companion.
  Outcome say(ChatType channel, const std::string& text, const std::string& battleParam = "");
  // Call this when the server has accepted a line, or when the connection has broken: the player can then
  // send the same text again. Returns false if no typed line was waiting: the accepted line was one that the
  // game itself has sent, to announce the player's success.
  bool confirmed() { return !std::exchange(lastChatMsg_, "").empty(); }

 private:
  bool isFlooding(DateTime now);

  std::string lastChatMsg_;  // sent, but not confirmed yet
  std::deque<DateTime> prevChatTimes_;
  DateTime chatBlockTime_;
};

bool isChannelOpen(ChatType channel);
// Returns false if the player has blocked the sender of this line.
bool isWelcome(const Chat& line);
// Returns the player's own line to the companion, which the server doesn't send back.
Chat ownLineToCompanion(const std::string& text);

// These report or block a player. If that isn't possible, a toast usually shows the reason.
void reportViolation(const std::string& userName);
void blockUser(const std::string& userName);
