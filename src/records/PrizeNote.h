// The server puts a prize of the event's draw into the winner's mailbox before it sends the answer. So the
// winner gets the prize even if the answer is lost. The mail's Content says which prize it is.
#pragma once

#include <fmt/format.h>

#include <optional>
#include <sstream>
#include <string>

#include "base/Types.h"

struct PrizeNote {
  int32 day = 0, rewardNo = 0;

  std::string text() const { return fmt::format("prize {} {}", day, rewardNo); }

  static std::optional<PrizeNote> read(const std::string& content) {
    PrizeNote note;
    std::string word;
    std::istringstream(content) >> word >> note.day >> note.rewardNo;
    return content == note.text() ? std::optional(note) : std::nullopt;
  }
};
