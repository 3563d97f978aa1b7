// A race of the runners that the player has before him (Player::MonsterRaceInfo). Each runs at his own speed
// and loses his nerve now and then.
//
//   if (!MonsterRace::enter()) return;
//   MonsterRace race(MonsterRace::watched);
//   while (!race.isOver()) race.step(seconds);
//   player().GiveMonsterRaceReward(race.rankOfPick());
#pragma once

#include <vector>

#include "player/account/Quota.h"
#include "records/RewardData.h"
#include "tables/EventTables.h"

class MonsterRace {
 public:
  static constexpr Quota races{ContentQuotaType::MONSTER_RACE};
  static constexpr std::size_t lanes = 3;
  static constexpr float turnSeconds = 1 / 60.f;  // one step of a race that nobody watches

  struct Course {
    float length;
    float pace;       // the way of a second at speed 1
    float shaken;     // the part of it that is left in a breakdown
    bool endsAtOnce;  // those behind the winner's lane don't finish their step
  };
  static constexpr Course watched{.length = 2000, .pace = 200, .shaken = 0.5f, .endsAtOnce = false};
  static constexpr Course skipped{.length = 580, .pace = 1 / turnSeconds, .shaken = 0.1f, .endsAtOnce = true};

  struct RaceInfo {
    MonsterRaceData data;
    float distance = 0;
    float mentalBreakdownTime = 0;      // seconds that are left of it
    float mentalInvincibleTime = 0.5f;  // until his nerve is tried again
    bool isShaken() const { return mentalBreakdownTime > 0; }
  };

  // The first backs the runner of a lane, the second takes a race for him. Both tell when none is left.
  static void pick(int32 lane);
  static bool enter();
  static RewardData prizeOf(int32 rank);

  explicit MonsterRace(Course course);
  void step(float seconds);
  void runToTheEnd();

  bool isOver() const { return over_; }
  const std::vector<RaceInfo>& runners() const { return runners_; }  // by lane
  std::vector<RaceInfo> standings() const;  // the first one first; a tie goes by lane
  int32 rankOfPick() const;                 // from 1

 private:
  Course course_;
  std::vector<RaceInfo> runners_;
  int32 pickedMonster_ = 0;
  bool over_ = false;
};
