#include "tables/EventTables.h"

#include "tables/TableReader.h"

using enum CommonDataType;

void EventTables::read(TableReader& read) {
  read(EVENT_PRIZE, prizes_, firstWins);
  read(EVENT_JACKPOT, jackpot_);
  read(EVENT_MASTERY, masteries_);
  read(RANDOM_CARD, cards_);
  read(FOLLOWER_QUEST, followerQuests_, available);
  read(MONSTER_RACE, racers_);
}
