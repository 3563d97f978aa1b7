// Places the enemies of each fight on the field, and replaces dead monsters in the hunt, the tower and
// sieges.
#pragma once

#include <vector>

#include "battle/Battle.h"

class MonsterSpawner : public Component {
 public:
  // Fills the object pools for the fight's monsters or its boss. Opponents that look like heroes have had
  // pools since the start of the game.
  Routine fillPools();
  // Fills the pool for a row of the monster party table. Only a test uses this function.
  Routine PoolingMonster(int32 monsterPartyId, int count);
  void SummonMonster();
  void SummonFieldBoss(int32 stageNo);  // its pool must have been filled
  static int32 getBossMonsterId(int32 stageNo);

  // The opponents of the league stand in a line. The first one fights; ShiftLeagueLineup() removes that one.
  void ShiftLeagueLineup();
  void CleanupLeagueLineup();
  void CleanupWorldBossParticipants();

  // Returns the factor for the hit points and defence of this kind of monster; half of it is the factor for
  // its damage. 0: the stats don't change.
  double abilityOf(int kind) const;

  void frame() override;

 private:
  friend struct BattleModeRows;

  // SummonMonster() calls one of these functions. BattleModes.cpp names it for each mode.
  void SummonCrowd();
  void SummonBoss();
  void SummonWorldBoss();
  void SummonPromotionMonster();
  void SummonDuelUser();
  void SummonLeagueMonster();

  // One kind of monster in a crowd.
  struct Kind {
    int32 creature;
    int32 weight;  // how often it appears, in percent
    float scale;
    double ability;
    int pool;  // size of its object pool
  };
  struct Crowd {
    std::vector<Kind> kinds;
    int size = 0;
    float rim = 0;  // margin of the map in which no monster appears
    // Whether each monster has its own thirty tries to find a random place far enough from the hero, and an
    // effect when it appears. Otherwise monsters that appear together share the tries.
    bool appearsAlone = true;
    bool comes = false;  // whether they come from the right, towards the hero
  };
  Routine fillPool(int32 creatureId, int count);
  void chooseCrowd();
  void addToCrowd(int count, bool first);
  Vec2 placeInCrowd(int& draws, float distance);
  int anyKind() const;
  template <class Unit>
  Unit* take(const std::string& address, MonsterPartySpawnPosType place);
  Routine summonParticipants();
  Routine attackForShow(Character* participant);
  void lineUp();

  Crowd crowd_;
  float untilRefill_ = 0;
  std::vector<Character*> leagueLineup_, participants_;
  RoutineHandle participantsRoutine_;
};
