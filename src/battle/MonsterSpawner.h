// Places the enemies of each fight on the field, and replaces dead monsters in the hunt, the tower and
// sieges.
#pragma once

#include <vector>

#include "battle/Battle.h"

class MonsterSpawner : public Component {
 public:
  // Fills the object pools for the monsters and the boss of the fight.
  Routine fillPools();
  // Fills the pool for a row of the monster party table. No current fight uses such a row.
  Routine PoolingMonster(int32 monsterPartyId, int count);
  void SummonMonster();
  void SummonFieldBoss(int32 stageNo);  // its pool must have been filled
  static int32 getBossMonsterId(int32 stageNo);

  // The opponents of the league stand in a line. The first one fights.
  void ShiftLeagueLineup();
  void CleanupLeagueLineup();
  void CleanupWorldBossParticipants();

  // Returns the factor for the stats of this kind of monster. 0: the stats don't change.
  double abilityOf(int kind) const;

  void frame() override;

 private:
  friend struct BattleModeRows;

  // SummonMonster() calls the one that BattleModes names for the fight.
  void SummonCrowd();
  void SummonBoss();
  void SummonWorldBoss();
  void SummonPromotionMonster();
  void SummonDuelUser();
  void SummonLeagueMonster();

  // One kind of monster in a crowd.
  struct Kind {
    int32 creature;
    int32 weight;  // how often it appears, compared with the other kinds
    float scale;
    double ability;
    int pool;  // most monsters of this kind at one time
  };
  struct Crowd {
    std::vector<Kind> kinds;
    int size = 0;
    float rim = 0;  // margin of the map in which no monster appears
    // Whether each monster gets its own thirty tries to find a random place. Otherwise all monsters share
    // them.
    bool drawsAnew = true;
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
