// What the scripted player does with each system of the game, and when. A habit is a row of the table in
// Habits.cpp: a way from the main screen, and what he does there.
#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "records/GameEnums.h"

class Hand;

struct Habit {
  enum When {
    Round,     // between two climbs
    Sitting,   // once each time that he plays
    Reward,    // when he has done the rest
    Diamonds,  // one of these gets what he has saved, by `share`
    Asked,     // only for the guide
  };

  When when;
  std::string_view opensAt;  // its rule, behind CONTENTS_LIMIT_FOR_; empty: from the beginning
  std::string_view way;
  void (*there)(Hand& hand);
  std::vector<TutorialQuestType> quests = {};  // of the guide, which it serves
  double share = 0;

  bool isOpen() const;
  std::string_view system() const;  // as the ledger calls it
  void follow(Hand& hand) const;
};

std::span<const Habit> habits();
