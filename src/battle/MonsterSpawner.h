// Brings the other side onto the field, for each kind of fight in its way, and keeps the open fields full.
#pragma once

#include <vector>

#include "battle/Battle.h"

class MonsterSpawner : public Component {
 public:
  // Fills the pools that a crowd is taken from.
  Routine fillPools();
  Routine PoolingMonster(int32 monsterPartyId, int count);  // for a party, which no present fight brings
  void SummonMonster();
  void SummonFieldBoss(int32 stageNo);  // once his pool is filled
  static int32 getBossMonsterId(int32 stageNo);

  // The opponents of the league stand in line; the first one fights.
  void ShiftLeagueLineup();
  void CleanupLeagueLineup();
  void CleanupWorldBossParticipants();

  // What the kind of a crowd's monster makes of his stats; 0: nothing.
  double abilityOf(int kind) const;

  void frame() override;

 private:
  friend struct BattleModeRows;

  // The steps that BattleModes names
  void SummonCrowd();
  void SummonBoss();
  void SummonWorldBoss();
  void SummonPromotionMonster();
  void SummonDuelUser();
  void SummonLeagueMonster();

  // Who lives on a field, as long as the fight lasts.
  struct Kind {
    int32 creature;
    int32 weight;  // of all
    float scale;
    double ability;
    int pool;  // how many of them at most
  };
  struct Crowd {
    std::vector<Kind> kinds;
    int size = 0;
    float rim = 0;          // of the map, where nobody appears
    bool drawsAnew = true;  // a place for each; else some thirty tries for all of them
    bool comes = false;     // from the right, along the hero's way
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
