// Directs the current fight. There is always exactly one: hunting, unless the league or a challenge replaces
// it.
//
//   Battle::Instance->ChallengeBoss(BattleContentsType::DUNGEON, dungeon->BattleStartId);
//   redrawOn(Battle::OnBattleStarted);
//   if (const BattleUnit* enemy = Battle::Instance->GetEnemyBattleUnit()) ...
//
// Functions such as ChallengeBoss() reserve a mode and run the start sequence, which switches to this mode,
// builds the field and starts the fight. BattleModes.h says how each mode ends and what follows.
#pragma once

#include <array>
#include <map>
#include <memory>
#include <vector>

#include "app/SingletonObject.h"
#include "battle/BattleModes.h"
#include "battle/BattleUnit.h"
#include "records/RewardData.h"

class Character;
class CommonData;
class MonsterSpawner;
class Pet;
class PropertyStorage;
class SkillManager;
class Soldier;
struct BattleContentsData;
struct FinishDuelSuccessResPacket;
struct HuntingData;
struct LeagueData;
struct RequestDuelSuccessResPacket;

// Values from the tables that are needed for each attack and kill.
struct BattleRules {
  std::array<double, 20> upperCriticalDamage{};  // damage of each extra hit after a critical hit
  int32 eventExp = 0;                            // factor for experience; 0 counts as 1
  bool eventShop = false;
  int32 eventItemProb = 0, petItemProb = 0;  // chances, per mille, that a dead monster drops the item
  int32 eventItemId = 0, petItemId = 0;
};

class Battle : public SingletonObject<Battle> {
 public:
  static constexpr int LEAGUE_ENEMY_COUNT = 4;

  // Events for the screens. OnBattleChanged: the mode of the next fight is set. OnBattleReady: all fighters
  // are in place. OnBattleStarted: the fight begins. OnBattleEnd: the fight is over; not every ending raises
  // it. OnBattleTimeout: the time is up, and the fight ends.
  inline static Event<::BattleContentsType> OnBattleChanged;
  inline static Event<> OnBattleCleanUp, OnBattleReady, OnBattleStarted, OnBattleEnd, OnBattleResetEffect,
      OnBattleTimeout, OnBattleVictory, OnBattleDefeat, OnShowBattleMode, OnRelicBossBattleFinished,
      OnTerritoryOpened;
  inline static Event<bool /*started*/, bool /*notification*/> OnContinuousBattleStarted;
  inline static Event<ItemType, int32 /*item*/, double /*value*/> OnItemDropped;
  inline static Event<int32 /*rank before*/, int32 /*and now*/, int64 /*diamonds*/> OnDuelWin;
  inline static Event<int32 /*raid*/, double /*damage*/, int64 /*diamonds*/, int32 /*groceries*/>
      OnRaidResult;
  inline static Event<int64 /*kills*/, const RewardData&> OnTowerResult;
  inline static Event<const std::string& /*guild*/, uint8 /*member grade*/, int64 /*contribution*/,
                      int64 /*diamonds*/>
      OnGuildAssaultWin;
  inline static Event<int32 /*region*/, int64 /*diamonds*/> OnRelicPlunderSuccess;
  inline static Event<::BattleContentsType> OnGoBackLeague;

  // These functions leave the current fight and start another one. ChallengeBoss() does nothing if a fight of
  // this mode is on or starting, GoHunting() if a hunt is starting, and GoLeagueBattle() if a league fight is
  // on or any fight is starting.
  void ChallengeBoss(::BattleContentsType type, int32 battleId);
  void GoHunting();
  void GoLeagueBattle();
  // For tools and tests: starts a fight of any mode as its screen would, but without locks and prices. Duels
  // and the world boss start when the server has answered. PROMOTION throws if the player has won every
  // promotion.
  void Try(::BattleContentsType type);
  void GoBackLeague(::BattleContentsType type) { OnGoBackLeague(type); }
  void ResetContinuousBattle(bool notification);

  // The fight
  ::BattleContentsType BattleContentsType() const { return type_; }  // NONE before the first fight
  ::BattleContentsType ReservedBattleContentsType() const { return reserved_; }
  ::BattleContentsType PrevBattleContentsType = ::BattleContentsType::NONE;
  const BattleMode& mode() const { return battleMode(type_); }
  bool InBattle() const { return inBattle_; }
  int32 StageNo = 0;     // id of the fight's table row; changes when a boss comes back stronger
  float PassedTime = 0;  // seconds left; 0 if there is no time limit
  const ::BattleContentsData& BattleContentsData() const { return *contents_; }
  const ::LeagueData* LeagueData() const { return league_; }
  int32 NumberOfMonsterKills() const { return kills_; }
  void KillMonster() { ++kills_; }
  // The version of the tables that this fight uses.
  const CommonData& tables() const { return *tables_; }
  const std::shared_ptr<const CommonData>& sharedTables() const { return tables_; }
  const BattleRules& rules() const { return rules_; }
  // Returns the hunting ground for a stage.
  const HuntingData* huntingRegion(int32 stageNo) const;

  // The league. RankerChallenge(): whether a league fight is for the next stage. Otherwise it is for a random
  // stage of the current league.
  bool RankerChallenge() const;
  void SetRankerChallenge(bool on);
  int32 NumberOfConsecutiveWins = 0;
  bool ContinuousBattleMode() const { return continuous_; }
  bool LeagueTimeout = false;
  PropertyStorage* GetMonsterStorage(int index) const;  // a league opponent; 0: the current one

  // Duels and guild battles
  PropertyStorage* DuelUserStorage() const { return duelUser_.get(); }
  ::ContentsType DuelBattleType() const { return duelType_; }
  bool isGuildBattle() const;

  // The fighters on the field. The player's hero is the first Character, the boss or opponent the first
  // Monster.
  const std::vector<BattleUnit*>& units(BattleTag tag) const { return units_[int(tag)]; }
  void AddBattleUnit(BattleTag tag, BattleUnit& unit);
  void RemoveBattleUnit(BattleTag tag, const BattleUnit& unit);
  int GetBattleUnitCount(BattleTag tag) const { return static_cast<int>(units(tag).size()); }
  BattleUnit* GetBattleUnit(BattleTag tag, int index) const;
  int GetAliveBattleUnitCount(BattleTag tag) const;
  BattleUnit* GetBattleUnitByInstanceId(BattleTag tag, int64 instanceId) const;
  BattleUnit* GetEnemyBattleUnit() const { return GetBattleUnit(BattleTag::Monster, 0); }
  BattleUnit* GetHeroBattleUnit(CreatureType type) const;
  Soldier* GetCharacter() const { return hero_; }
  int32 GetTerritorySoldierKillCount(int32 creatureId) const;
  int32 GetTerritorySoldierCount() const;
  Pet* pet(int side) const { return pets_[side]; }

  // The hero's power and speed
  double TotalBattlePower = 0;
  float CharacterMoveSpeed = 0;
  void UpdateBattlePower();

  // Rewards that drop. ItemDropEffect() shows an icon that flies out of the enemy with this id. If this enemy
  // is gone, the icon comes from the place where a unit last left the field.
  void AddDropInfo(ItemType type, int32 dataId, double value) { OnItemDropped(type, dataId, value); }
  void ItemDropEffect(const RewardData& reward, int64 instanceId);

  // The field. Positions are in world units. At normal scale, one world unit is 100 canvas units.
  Node& Earth() const { return *earth_; }      // the parent of all fighters
  Node& effects() const { return *effects_; }  // parent of the effects that are above the fighters
  Rect walkArea() const { return walkArea_; }
  Node* GetHeroPartySpawnPos(HeroPartySpawnPosType type) const;
  Node* GetMonsterPartySpawnPos(MonsterPartySpawnPosType type) const;
  Node* GetHeroPartyWorldBossSpawnPos(int slot) const;
  Vec2 onCanvas(Vec2 world) const;
  float nearestInSight(float x) const;     // the position nearest to `x` where the hero is on the screen
  Vec2 camera() const { return camera_; }  // the world point in the middle of the screen
  MonsterSpawner& spawner() const { return *spawner_; }

  // These events happen many times a second, so playSound() skips most of their sounds.
  enum class Sound { Swing, Critical, Coin };
  void playSound(Sound sound);

  // Results
  void FinishWorldBoss(bool killed);

  // Returns the random numbers for rules. Effects that are only seen use the engine's visualRandom.
  Random& chance() const;

  void shown() override;
  void frame() override;
  void fixedStep() override;
  void lateFrame() override;

 private:
  friend struct BattleModeRows;

  // Battle.cpp
  void setUp();
  void request(::BattleContentsType type);
  void endFight(BattleMode::Step ending);

  // BattleStart.cpp
  void StartBattle(bool firstBattle);
  void EndBattle();
  Routine runBattleStart(bool firstBattle);
  Routine runBattleEnd();
  Routine goHuntingWithDelay(float delay);
  void returnToHunting(float delay) { start(goHuntingWithDelay(delay)); }
  void takeTables();
  bool initBattle();
  int32 chooseStage() const;
  bool validateEnemySpawn() const;
  void cleanupPreviousBattle();

  // BattleTrial.cpp
  void tryPromotion();
  void tryDuel();
  void tryWorldBoss();

  // BattleField.cpp
  Routine showMap();
  void look(Vec2 at);
  void followHero();
  void sortUnits();
  static Vec2 pushOutOfCircle(Vec2 place, Vec2 from, float distance);
  void spreadCrowd();
  void spreadSoldiers();
  void placeNumberRoom();
  Node* placeOf(std::string_view list, int index) const;
  std::string leagueMap() const, huntingMap() const, dungeonMap() const, promotionMap() const,
      duelMap() const, raidMap() const, towerMap() const, defensiveMap() const, devilsMap() const,
      relicMap() const, plunderMap() const, worldBossMap() const;

  // BattleLeague.cpp
  void makeAIUser();
  int32 chooseLeagueStage() const;
  void updateAIUserInfo();
  void leagueWon();
  void leagueLost();

  // BattleResults.cpp: the ends of fights that BattleModes names, and the server's answers
  void listenToReplies();
  void Victory();
  void Defeat();
  void timedOutStanding();  // time is over: the hero keeps standing, then Defeat
  void timedOut();          // time is over: the hero dies, then Defeat
  void huntLost();          // hunting continues after 1 s
  void endAndHunt();
  void worldBossLost();
  void FinishDungeon();
  void FinishRaid();
  void FinishTower();
  void FinishDefensiveBattle();
  void FinishDevilsWorld();
  void FinishRelicWar();
  void FinishDimensionPlunder();
  void promoted();
  void FinishDuel(bool won);
  void duelWon() { FinishDuel(true); }
  void duelLost() { FinishDuel(false); }
  void duelTimedOut();
  void duelCalledOff();
  void duelGranted(const RequestDuelSuccessResPacket& granted);
  void duelAnswered(const FinishDuelSuccessResPacket& result);
  void duelAnsweredLost();
  void worldBossLeft() { FinishWorldBoss(false); }
  void waitForServerNews() {}  // does nothing: the server's news of the boss's death ends the fight
  void leaveWorldBoss(float pause);
  bool awaitsResult(::BattleContentsType type) const;
  template <class Result>
  void report(const Result& result);

  // BattlePetsAndSoldiers.cpp
  void listenToPetsAndSoldiers();
  void updatePet();
  void changePetState(int side, CreatureState state);
  void removePet(int side);
  void removePets();
  bool soldiersHelp() const { return mode().soldiersHelp || isGuildBattle(); }
  void initTerritorySoldiers();
  void returnAllTerritorySoldier();
  void ChangeTerritorySoldier(CreatureType type, int32 creatureId, uint8 equipState);
  void recallSoldier(int32 creatureId);
  Vec2 placeOfSoldier() const;

  std::shared_ptr<const CommonData> tables_;
  BattleRules rules_;
  ::BattleContentsType type_ = ::BattleContentsType::NONE, reserved_ = ::BattleContentsType::HUNTING;
  int32 battleId_ = 0;
  const ::BattleContentsData* contents_;
  const ::LeagueData* league_ = nullptr;
  bool inBattle_ = false, battleSetupComplete_ = false, isDeadInHunt_ = false, continuous_ = false;
  int32 kills_ = 0;

  std::array<std::vector<BattleUnit*>, 3> units_;  // indexed by BattleTag
  Vec2 enemyPos_;                                  // where a unit has last left the field
  Soldier* hero_ = nullptr;
  std::map<int32, Character*> territorySoldiers_;  // by creature id
  std::array<Pet*, 2> pets_{};                     // the hero's pet and the opponent's pet

  std::array<std::shared_ptr<PropertyStorage>, LEAGUE_ENEMY_COUNT> opponents_;
  int32 enemyPetId_ = 0;
  std::shared_ptr<PropertyStorage> duelUser_;
  ::ContentsType duelType_ = ::ContentsType::DUEL;
  int64 guildAssaultInstanceId_ = 0;

  RoutineHandle startRoutine_, endRoutine_;
  Subscription trial_;  // for the answer that Try() waits for
  MonsterSpawner* spawner_ = nullptr;
  Node *field_ = nullptr, *mapParent_ = nullptr, *earth_ = nullptr, *effects_ = nullptr, *map_ = nullptr;
  Rect walkArea_{-6, -8, 12, 16}, viewArea_;
  Vec2 camera_;
  std::array<double, 3> silentUntil_{};  // indexed by Sound
  struct Layer {
    Node* node;
    float lag;  // the share of the camera's movement that the layer follows
  };
  std::vector<Layer> farLayers_;
};
