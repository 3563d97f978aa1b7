// Lists what the scripted player does with each system of the game, and when. Each habit is a row of the
// table in Habits.cpp: the way from the main screen, and the action there.
#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "records/GameEnums.h"

class Hand;

struct Habit {
  enum When {
    Round,     // each time before the hero fights in the league
    Sitting,   // when a session begins, then every 20 minutes
    Reward,    // as often as Sitting, but after all other habits
    Diamonds,  // to spend saved diamonds; a higher `share` is chosen more often
    Asked,     // only when the guide asks for it
  };

  When when;
  std::string_view opensAt;  // "RAID" is the rule CONTENTS_LIMIT_FOR_RAID; empty: always open
  std::string_view way;
  void (*there)(Hand& hand);
  std::vector<TutorialQuestType> quests = {};  // the guide's quests that it helps with
  double share = 0;

  bool isOpen() const;
  std::string_view system() const;  // its name in the ledger
  void follow(Hand& hand) const;
};

std::span<const Habit> habits();
