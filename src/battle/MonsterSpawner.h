// Places the enemies of each fight on the field, and replaces dead ones on open fields.
#pragma once

#include <vector>

#include "battle/Battle.h"

class MonsterSpawner : public Component {
 public:
  // Fills the pools for the monsters of a crowd.
  Routine fillPools();
  // For a group of monsters, which no current fight uses.
  Routine PoolingMonster(int32 monsterPartyId, int count);
  void SummonMonster();
  void SummonFieldBoss(int32 stageNo);  // when its pool has been filled
  static int32 getBossMonsterId(int32 stageNo);

  // The opponents of the league stand in a line. The first one fights.
  void ShiftLeagueLineup();
  void CleanupLeagueLineup();
  void CleanupWorldBossParticipants();

  // Returns the factor for the stats of this kind of monster; 0: none.
  double abilityOf(int kind) const;

  void frame() override;

 private:
  friend struct BattleModeRows;

  // The steps that are named in BattleModes
  void SummonCrowd();
  void SummonBoss();
  void SummonWorldBoss();
  void SummonPromotionMonster();
  void SummonDuelUser();
  void SummonLeagueMonster();

  // The monsters of a field, during one fight.
  struct Kind {
    int32 creature;
    int32 weight;  // the weight among all kinds
    float scale;
    double ability;
    int pool;  // the largest number of them
  };
  struct Crowd {
    std::vector<Kind> kinds;
    int size = 0;
    float rim = 0;  // margin of the map in which no monster appears
    // A new random place for each monster; otherwise about thirty tries for all of them.
    bool drawsAnew = true;
    bool comes = false;  // they come from the right, on the hero's way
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
