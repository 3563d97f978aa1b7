/*
 * Prepares and places the enemies of a fight. fillPools() chooses the crowd for the mode and waits
 * for the object pools; SummonMonster() then runs the function that the mode names. In modes with
 * a crowd, frame() goes on to replace missing monsters from the same crowd_. League opponents and
 * world boss participants are kept in lists of their own, because they must be returned to the
 * pool by the cleanup functions. Random places and kinds come from the battle's generator, while
 * the participants' show uses the visual one.
 */
#include "battle/MonsterSpawner.h"

#include "battle/Enemy.h"
#include "battle/EnemyHero.h"
#include "battle/FieldPlaces.h"
#include "battle/PooledPart.h"
#include "battle/Soldier.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "player/Player.h"
#include "player/challenge/WorldBossContext.h"
#include "records/PropertyStorage.h"
#include "tables/CommonData.h"

namespace {
constexpr float refillInterval = 0.1f;
constexpr int crowdSize = 10, huntingCrowdSize = 20;
constexpr float towerScale = 0.75f;
constexpr int maxDraws = 30;
constexpr std::size_t maxParticipants = 10;
// Must stay below 1: attackForShow() subtracts it from a pause of at least 1 second.
constexpr double showBlowSeconds = 0.8;
constexpr float queueDistance = 15, continuousQueueDistance = 4.5f;

Battle& battle() { return *Battle::Instance; }

// Returns the size of the shortest list. If a table row lacks a value, its lists have different sizes.
std::size_t shortest(const auto&... lists) { return std::min({lists.size()...}); }

// Whether the fight's table row asks for a field boss. No current row does: guild battles use the row of
// duels.
bool wantsFieldBoss() {
  const ContentsType type = battle().BattleContentsData().ContentsType;
  return type == ContentsType::GUILD_ASSAULT || type == ContentsType::GUILD_REVENGE;
}

// Returns where an attacker of a siege starts. Attackers walk straight ahead, so each one gets the lane with
// the fewest others.
Vec2 placeOfAttacker() {
  constexpr float lanes[] = {0, 0.55f, -0.55f, 1.1f, -1.1f};
  Vec2 gate = battle().GetMonsterPartySpawnPos(MonsterPartySpawnPosType::LEAGUE)->position;
  // Counts the living monsters within 0.1 of each lane and takes the lane with the smallest count.
  // On a tie the earlier entry wins, so an empty field gives the middle lane, and with one
  // attacker there the next gets 0.55.
  float lane = std::ranges::min(lanes, {}, [&](float height) {
    return std::ranges::count_if(battle().units(BattleTag::Monster), [&](const BattleUnit* other) {
      return !other->IsDied() && std::abs(other->getCenterPos().y - gate.y - height) < 0.1f;
    });
  });
  return gate + Vec2{anyBetween(1, 7, battle().chance()), lane};
}
}  // namespace

// A field boss takes precedence over the function in the mode's row.
void MonsterSpawner::SummonMonster() {
  if (wantsFieldBoss()) return SummonFieldBoss(battle().StageNo);
  (this->*battle().mode().summon)();
}

// Crowds

void MonsterSpawner::chooseCrowd() {
  // Modes without a case below keep an empty list of kinds, and that turns off addToCrowd() and
  // the refill in frame().
  crowd_ = {};
  untilRefill_ = refillInterval;
  const CommonData& tables = battle().tables();
  // Sizes a pool by the share of the kind: a weight of 50 gives (0.5 + 0.1) * 20 = 12 objects. The
  // added 0.1 leaves two objects even for a weight near 0.
  auto poolOf = [](int32 weight) { return static_cast<int>((weight * 0.01 + 0.1) * 20); };
  switch (battle().BattleContentsType()) {
    case BattleContentsType::HUNTING:
      if (const HuntingData* region = battle().huntingRegion(battle().StageNo))
        for (std::size_t i = 0; i < shortest(region->CreatureIdList, region->CreatureProbList,
                                             region->CreatureScaleList, region->CreatureAbilityList);
             ++i)
          crowd_.kinds.push_back({region->CreatureIdList[i], region->CreatureProbList[i],
                                  region->CreatureScaleList[i], region->CreatureAbilityList[i],
                                  poolOf(region->CreatureProbList[i])});
      crowd_.size = huntingCrowdSize;
      crowd_.rim = fieldRim;
      break;
    case BattleContentsType::TOWER:
      // The last two digits of StageNo select the floor. Its single kind has a weight of 100, so
      // it is the one drawn, and an ability of 0 leaves its stats as they are.
      if (const DimensionTowerData* floor = tables.GetDimensionTowerData(battle().StageNo % 100))
        crowd_.kinds = {{floor->CreatureId, 100, towerScale, 0, 20}};
      crowd_.size = crowdSize;
      crowd_.appearsAlone = false;
      break;
    case BattleContentsType::DEFENSIVE_BATTLE:
      if (const DefensiveBattleData* defence = tables.GetDefensiveBattleDataByBattleId(battle().StageNo))
        for (std::size_t i = 0; i < shortest(defence->MonsterIdList, defence->MonsterSpawnProbList,
                                             defence->MonsterAbilityScaleList);
             ++i)
          crowd_.kinds.push_back({defence->MonsterIdList[i], defence->MonsterSpawnProbList[i], 1,
                                  defence->MonsterAbilityScaleList[i],
                                  poolOf(defence->MonsterSpawnProbList[i])});
      crowd_.size = crowdSize;
      crowd_.comes = true;
      break;
    default:
      break;
  }
}

// Has to finish before SummonMonster(). It also chooses the crowd, and until then SummonCrowd()
// has a size of 0 and adds nothing.
Routine MonsterSpawner::fillPools() {
  chooseCrowd();
  const int32 stage = battle().StageNo;
  if (wantsFieldBoss()) co_await fillPool(getBossMonsterId(stage), 1);
  if (auto* boss = battle().mode().boss) co_await fillPool(boss(battle().tables(), stage), 1);
  for (std::size_t i = 0; i < crowd_.kinds.size(); ++i)
    co_await fillPool(crowd_.kinds[i].creature, crowd_.kinds[i].pool);
}

Routine MonsterSpawner::PoolingMonster(int32 monsterPartyId, int count) {
  if (const MonsterPartyData* party = battle().tables().GetMonsterParty(monsterPartyId))
    co_await fillPool(party->MonsterId, count);
}

// Returns at once if the creature or its template is unknown, or if the pool is large enough
// already. Otherwise it orders the pool and waits until the count is reached. Kinds that share a
// template share one pool, which then needs to hold only the largest of their counts.
Routine MonsterSpawner::fillPool(int32 creatureId, int count) {
  ObjectPool* pool = ObjectPool::Instance;
  const CreatureData* creature = battle().tables().GetCreature(creatureId);
  if (!creature || !engine().templates->has(creature->Template)) co_return;
  const std::string address = creature->Template;
  if (pool->GetPoolCount(address) >= count) co_return;
  pool->CreatePool(address, count);
  // The condition holds a pointer to `address`, which lives in the routine's frame and so outlasts
  // the wait.
  const std::string* name = &address;
  co_await until([pool, name, count] { return pool->GetPoolCount(*name) >= count; });
}

void MonsterSpawner::SummonCrowd() { addToCrowd(crowd_.size, true); }

void MonsterSpawner::frame() {
  // Refills stop when the fight does, and modes without a crowd never start them.
  if (!battle().InBattle() || crowd_.kinds.empty()) return;
  untilRefill_ -= delta();
  if (untilRefill_ > 0) return;
  // Adding the interval, instead of setting it, carries a late frame's delay over, so the average
  // rate stays the same.
  untilRefill_ += refillInterval;
  // With a crowd of 20 and 17 alive, three monsters are added. If none is missing, the count is 0
  // or less and the loop doesn't run.
  addToCrowd(crowd_.size - battle().GetAliveBattleUnitCount(BattleTag::Monster), false);
}

// Walks through the weights and subtracts each one that the draw has passed. With weights of 60,
// 30 and 10, a draw of 75 passes the first, leaves 15, and selects index 1. If the weights add up
// to less than the draw, index 0 is the fallback, so the list must not be empty.
int MonsterSpawner::anyKind() const {
  int32 drawn = battle().chance().range(0, 100);
  for (std::size_t i = 0; i < crowd_.kinds.size(); ++i) {
    if (drawn < crowd_.kinds[i].weight) return static_cast<int>(i);
    drawn -= crowd_.kinds[i].weight;
  }
  return 0;
}

// A negative index becomes a huge one in the cast, so it also gets 0, as any index outside the
// crowd does.
double MonsterSpawner::abilityOf(int kind) const {
  auto index = static_cast<std::size_t>(kind);
  return index < crowd_.kinds.size() ? crowd_.kinds[index].ability : 0;
}

void MonsterSpawner::addToCrowd(int count, bool first) {
  if (crowd_.kinds.empty()) return;
  // Only the first crowd of a mode whose monsters appear alone keeps the wide distance.
  // Replacements may appear as near as 2 to the hero's starting place.
  float distance = first && crowd_.appearsAlone ? 5.5f : 2;
  int draws = 0;
  for (int i = 0; i < count; ++i) {
    int index = anyKind();
    const Kind& kind = crowd_.kinds[static_cast<std::size_t>(index)];
    const CreatureData* creature = battle().tables().GetCreature(kind.creature);
    Lease object =
        creature ? ObjectPool::Instance->GetObject(creature->Template, battle().Earth(), true) : Lease();
    auto* monster = partOf<FieldMonster>(object);
    // Without a usable object the rest of this batch is dropped. In a running fight, frame()
    // counts the missing monsters again at the next refill.
    if (!monster) return;
    object->scale = {kind.scale, kind.scale};
    // In the other case `draws` runs on through the batch. Once it is used up, each further
    // monster gets one draw, which only sets the direction for its fallback place.
    if (crowd_.appearsAlone) draws = 0;
    monster->ResetPos(placeInCrowd(draws, distance));
    monster->Init(CreatureType::MONSTER, kind.creature, battle().StageNo, false, index);
    monster->SetRandomTargetPos();
    // Attackers of a siege are counted per lane among the battle's units, so each must be added
    // before the next one's place is chosen.
    battle().AddBattleUnit(BattleTag::Monster, *monster);
    if (crowd_.appearsAlone) monster->SpawnEffect();
  }
}

// Returns a place for a new monster: in a siege that of an attacker, otherwise a random one at least
// `distance` from the hero's starting place. `draws` counts the tries. After `maxDraws`, returns a place at
// about `distance` instead.
Vec2 MonsterSpawner::placeInCrowd(int& draws, float distance) {
  if (crowd_.comes) return placeOfAttacker();
  Random& chance = battle().chance();
  Rect area = inset(battle().walkArea(), crowd_.rim);
  Vec2 hero = battle().GetHeroPartySpawnPos(HeroPartySpawnPosType::TOWER)->position, point;
  do {
    point = anyIn(area, chance);
    // The counter goes up before the comparison, so a thirtieth point is never accepted, even at a
    // good distance. It only gives the direction for the place below.
    if (++draws < maxDraws && (point - hero).length() >= distance) return point;
  } while (draws < maxDraws);
  Vec2 way = point - hero;
  // A point almost on the hero's starting place gives no usable direction, so a random one
  // replaces it.
  if (way.length() < 0.01f) way = anyInCircle(chance);
  // Stretches the way to just beyond `distance`: with 2 and a point 1 to the right, the factor is
  // 2.1 and the place lies 2.1 to the right. The lower limit prevents a division by 0. Near the
  // rim, clamping can bring the place closer to the hero.
  return clampTo(area, hero + way * ((distance + 0.1f) / std::max(way.length(), 0.01f)));
}

// Bosses

template <class Unit>
Unit* MonsterSpawner::take(const std::string& address, MonsterPartySpawnPosType type) {
  // The place is looked up first, so that no object leaves the pool when there is nowhere to put
  // it.
  const Node* place = battle().GetMonsterPartySpawnPos(type);
  Lease object = place ? ObjectPool::Instance->GetObject(address, battle().Earth(), true) : Lease();
  auto* unit = partOf<Unit>(object);
  if (unit) unit->ResetPos(place->position);
  return unit;
}

// Needs a mode whose row has a function for the boss, since it is called here unchecked. The pool
// is filled from the same function in fillPools(), so both arrive at the same creature.
void MonsterSpawner::SummonBoss() {
  const BattleMode& mode = battle().mode();
  int32 stage = battle().StageNo, id = mode.boss(battle().tables(), stage);
  const CreatureData* creature = battle().tables().GetCreature(id);
  auto* boss = creature ? take<RaidBoss>(creature->Template, mode.enemyPlace) : nullptr;
  if (!boss) return;
  boss->Init(mode.bossType, id, stage, true, 0);
  boss->Immovable = true;
  battle().AddBattleUnit(BattleTag::Monster, *boss);
}

// The stages go through 31 bosses in turn: stage 1 gives 5001, stage 31 gives 5031, and stage 32
// starts again at 5001. A multiple of 31 has the remainder 0 and therefore needs its own case.
int32 MonsterSpawner::getBossMonsterId(int32 stageNo) {
  constexpr int32 before = 5000, bosses = 31;
  return before + (stageNo % bosses == 0 ? bosses : stageNo % bosses);
}

void MonsterSpawner::SummonFieldBoss(int32 stageNo) {
  constexpr float belowPlace = 0.3f;
  const CreatureData* creature = battle().tables().GetCreature(getBossMonsterId(stageNo));
  auto* boss = creature ? take<FieldBoss>(creature->Template, MonsterPartySpawnPosType::LEAGUE) : nullptr;
  if (!boss) return;
  boss->Init(CreatureType::FIELD_BOSS, creature->Id, battle().StageNo, true, 0);
  boss->ResetPos(boss->getCenterPos() - Vec2{0, belowPlace});
  battle().AddBattleUnit(BattleTag::Monster, *boss);
}

void MonsterSpawner::SummonPromotionMonster() {
  const CommonData& tables = battle().tables();
  const MilitaryRankData* rank = tables.GetMilitaryRankByBattleId(battle().StageNo);
  // Without a next promotion in the rank's group there is nothing left to win, and no boss
  // appears.
  if (!rank || rank->BossList.empty() || Player::Instance->GetNextPromotionId(rank->GroupId) == 0) return;
  const CreatureData* creature = tables.GetCreature(rank->BossList[0]);
  auto* boss = creature ? take<EnemyHero>(creature->Template, MonsterPartySpawnPosType::LEAGUE) : nullptr;
  if (!boss) return;
  boss->Init(creature->Type, creature->Id, battle().StageNo, true, 0);
  battle().AddBattleUnit(BattleTag::Monster, *boss);
}

// Heroes of other players

namespace {
constexpr const char* heroTemplate = "Character/Hero_Classic";

// Makes `character` an opponent with the state in `storage`. Returns false if that fails: the state may come
// from another player's game and contain errors.
bool setUpOpponent(Character& character, PropertyStorage* storage, bool dummy) {
  auto hero = storage ? storage->GetEquippedHero(CreatureType::KNIGHT) : nullptr;
  // Checks the hero and its table row before the character is changed in any way.
  if (!hero || !battle().tables().GetCreature(hero->DataId)) return false;
  character.SetTag(BattleTag::Monster);
  character.SetStorage(storage);
  try {
    character.Init(CreatureType::KNIGHT, hero->DataId, {.dummy = dummy});
  } catch (const std::exception& oddity) {
    logWarning("{} can't take part in a fight: {}", storage->UserName().str(), oddity.what());
    return false;
  }
  character.RefreshScaleAndBox();
  return true;
}
}  // namespace

void MonsterSpawner::SummonDuelUser() {
  auto* opponent = take<Character>(heroTemplate, MonsterPartySpawnPosType::LEAGUE);
  if (!opponent) return;
  // A figure that can't be set up goes straight back to the pool and never joins the battle.
  if (!setUpOpponent(*opponent, battle().DuelUserStorage(), false)) return opponent->ReturnToObjectPool();
  battle().AddBattleUnit(BattleTag::Monster, *opponent);
  opponent->InitialDirectionSetting();
}

// Tops the line up to its full number, so figures left from an earlier call are used again. All of
// them are set up as waiting dummies, but only the front one becomes idle and joins the battle.
void MonsterSpawner::SummonLeagueMonster() {
  while (leagueLineup_.size() < Battle::LEAGUE_ENEMY_COUNT) {
    auto* opponent = take<Character>(heroTemplate, MonsterPartySpawnPosType::LEAGUE);
    if (!opponent) return;
    leagueLineup_.push_back(opponent);
  }
  for (int i = 0; i < Battle::LEAGUE_ENEMY_COUNT; ++i) {
    Character& opponent = *leagueLineup_[static_cast<std::size_t>(i)];
    if (!setUpOpponent(opponent, battle().GetMonsterStorage(i), true)) return;
    opponent.ChangeState(CreatureState::WAITING, true);
    opponent.SetDirection(Direction::LEFT);
  }
  lineUp();
  leagueLineup_.front()->ChangeState(CreatureState::IDLE);
  battle().AddBattleUnit(BattleTag::Monster, *leagueLineup_.front());
}

// Works from the index in the list: the third opponent stands 30 to the right of the place, or 9
// in continuous battle mode.
void MonsterSpawner::lineUp() {
  const Node* place = battle().GetMonsterPartySpawnPos(MonsterPartySpawnPosType::LEAGUE);
  float apart = battle().ContinuousBattleMode() ? continuousQueueDistance : queueDistance;
  for (std::size_t i = 0; i < leagueLineup_.size(); ++i)
    leagueLineup_[i]->ResetPos(place->position + Vec2{static_cast<float>(i) * apart, 0});
}

// Only removes the front figure. The others keep their places and states, and the next one isn't
// added to the battle here.
void MonsterSpawner::ShiftLeagueLineup() {
  if (leagueLineup_.empty()) return;
  leagueLineup_.front()->ReturnToObjectPool();
  leagueLineup_.erase(leagueLineup_.begin());
}

void MonsterSpawner::CleanupLeagueLineup() {
  // The list is emptied before the figures go back, so it never holds a figure that already
  // belongs to the pool.
  for (Character* opponent : std::exchange(leagueLineup_, {})) opponent->ReturnToObjectPool();
}

// The world boss, and the other players who fight it

void MonsterSpawner::SummonWorldBoss() {
  SummonBoss();
  // The cast gives null if no boss was placed, and then no growth starts.
  if (auto* boss = dynamic_cast<RaidBoss*>(battle().GetEnemyBattleUnit())) boss->StartWorldBossTimeScale();
  // Clears figures of an earlier call and stops their routine before a new one fills the list
  // again.
  CleanupWorldBossParticipants();
  participantsRoutine_ = start(summonParticipants());
}

Routine MonsterSpawner::summonParticipants() {
  const List<Ref<WorldBossParticipantInfo>> participants = worldBoss().Session().Participants;
  for (std::size_t slot = 0; slot < std::min(participants.size(), maxParticipants); ++slot) {
    // Spreads the work over several frames, with at most one new figure in each.
    if (slot > 0) co_await nextFrame();
    Lease object = ObjectPool::Instance->GetObject("Character/Soldier_Classic", battle().Earth(), true);
    auto* figure = partOf<Character>(object);
    if (!figure) continue;
    const Node* place = battle().GetHeroPartyWorldBossSpawnPos(static_cast<int>(slot));
    // Without a place on the map, the figures stand in a row 0.6 apart, from -3 for slot 0 to 2.4
    // for slot 9.
    figure->ResetPos(place ? place->position : Vec2{static_cast<float>(slot) * 0.6f - 3, -1});
    // Depends on the position, so it has to follow ResetPos().
    object->depth = object->position.y;
    figure->SetTag(BattleTag::Untagged);
    figure->InitWorldBossParticipant(*participants[slot]);
    bool onTheRight = slot == 0 || slot == 3 || slot == 4 || slot == 7 || slot == 9;
    figure->SetDirection(onTheRight ? Direction::LEFT : Direction::RIGHT);
    participants_.push_back(figure);
    // Runs on the figure itself, so stopping participantsRoutine_ ends the adding of figures but
    // not the attacks of those already there.
    figure->start(attackForShow(figure));
  }
}

Routine MonsterSpawner::attackForShow(Character* participant) {
  Random& show = engine().visualRandom;
  // A different start for each figure keeps them from striking in step.
  co_await seconds(show.range(0.1, 0.4));
  while (!participant->IsDied()) {
    participant->PlayWorldBossParticipantAttack();
    co_await seconds(showBlowSeconds);
    // After the fight, nothing else ends the attack animation.
    if (!battle().InBattle()) participant->ChangeState(CreatureState::IDLE, true);
    // The blow counts as part of the pause: a draw of 1.5 means 0.8 seconds before this line and
    // 0.7 here, so blows are 1 to 2 seconds apart.
    co_await seconds(show.range(1., 2.) - showBlowSeconds);
  }
}

void MonsterSpawner::CleanupWorldBossParticipants() {
  // Comes first, because a routine still running would add more figures after the list was
  // emptied.
  participantsRoutine_.stop();
  for (Character* figure : std::exchange(participants_, {})) figure->ReturnToObjectPool();
}

COMPONENT(MonsterSpawner)
