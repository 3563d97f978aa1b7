// A race between the runners in Player::MonsterRaceInfo. Each has its own speed, and sometimes panics.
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
  static constexpr float turnSeconds = 1 / 60.f;  // length of one step, in a race that isn't shown

  struct Course {
    float length;
    float pace;    // the distance per second at speed 1
    float shaken;  // the share of the speed that is left while a runner panics
    // Each race ends when the first runner arrives. If this is true, the runners in the lanes after his don't
    // move any more in that step.
    bool endsAtOnce;
  };
  static constexpr Course watched{.length = 2000, .pace = 200, .shaken = 0.5f, .endsAtOnce = false};
  static constexpr Course skipped{.length = 580, .pace = 1 / turnSeconds, .shaken = 0.1f, .endsAtOnce = true};

  struct RaceInfo {
    MonsterRaceData data;
    float distance = 0;
    float mentalBreakdownTime = 0;      // seconds of panic that are left
    float mentalInvincibleTime = 0.5f;  // seconds until the runner can panic again
    bool isShaken() const { return mentalBreakdownTime > 0; }
  };

  // pick() chooses the runner in this lane for the player. enter() uses up one of today's races. Both show a
  // toast if no race is left.
  static void pick(int32 lane);
  static bool enter();
  static RewardData prizeOf(int32 rank);

  explicit MonsterRace(Course course);
  void step(float seconds);
  void runToTheEnd();

  bool isOver() const { return over_; }
  const std::vector<RaceInfo>& runners() const { return runners_; }  // by lane
  std::vector<RaceInfo> standings() const;  // the leader first; if two are equal, by lane
  int32 rankOfPick() const;                 // counted from 1

 private:
  Course course_;
  std::vector<RaceInfo> runners_;
  int32 pickedMonster_ = 0;
  bool over_ = false;
};
