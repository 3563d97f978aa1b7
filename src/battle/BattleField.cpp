// The field: the ground, the places on it, the camera, and effects above it.
#include "app/Items.h"
#include "app/ObjectPool.h"
#include "app/Popup.h"
#include "app/SoundManager.h"
#include "battle/Battle.h"
#include "battle/FieldPlaces.h"
#include "battle/ItemDropEffectController.h"
#include "battle/PooledPart.h"
#include "battle/Soldier.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/widgets/Image.h"
#include "player/Player.h"
#include "records/PropertyStorage.h"
#include "tables/CommonData.h"
#include "widgets/RisingNumber.h"

namespace {
constexpr float canvasUnits = 100;  // per world unit, unless the map zooms in
constexpr float cameraFollowSpeed = 10, cameraFollowYOffset = 1.2f;
constexpr float widestView = 1080;  // canvas units
constexpr int32 devilsMapId = 104, duelMapId = 301, guildMapId = 302;

Rect areaOf(const Node& node) {
  Rect box = node.box();
  return {node.position.x + box.x, node.position.y + box.y, box.w, box.h};
}
}  // namespace

Vec2 Battle::onCanvas(Vec2 world) const { return field_->onCanvas()(world); }

// The ground

Routine Battle::showMap() {
  ObjectPool& pool = *ObjectPool::Instance;
  if (map_) pool.ReleaseObject(std::exchange(map_, nullptr));
  farLayers_.clear();
  std::string address = (this->*mode().mapTemplate)();
  if (!engine().templates->has(address)) {
    logError("fight {} has no background: {}", StageNo, address);
    co_return;
  }
  if (pool.GetPoolCount(address) == 0) pool.CreatePool(address, 1);
  const std::string* name = &address;
  co_await until([&pool, name] { return pool.GetPoolCount(*name) > 0; });
  map_ = pool.GetObject(address, *mapParent_).get();

  if (const Node* area = map_->child("BattleArea")) walkArea_ = areaOf(*area);
  if (const Node* view = map_->child("View")) viewArea_ = areaOf(*view);
  const Node* zoom = map_->find("Zoom");
  field_->scale = (zoom ? zoom->scale : Vec2{1, 1}) * canvasUnits;
  for (auto [layer, lag] :
       {std::pair("Sky", 0.9f), {"Lights", 0.9f}, {"Far", 0.6f}, {"Near", 0.3f}, {"Air", 0.7f}})
    if (Node* node = map_->find(layer)) farLayers_.push_back({node, lag});
  look(zoom && !mode().openField ? zoom->position : camera_);
}

std::string Battle::leagueMap() const { return tables_->GetMapData(league_->MapId).TemplateName; }
std::string Battle::huntingMap() const {
  const HuntingData* region = huntingRegion(StageNo);
  return region ? tables_->GetMapData(region->MapId).TemplateName : "";
}
std::string Battle::towerMap() const {
  const DimensionTowerData* floor = tables_->GetDimensionTowerData(StageNo % 100);
  return floor ? floor->MapTemplate : "";
}
std::string Battle::duelMap() const {
  return tables_->GetMapData(duelType_ == ::ContentsType::DUEL ? duelMapId : guildMapId).TemplateName;
}
std::string Battle::devilsMap() const {
  const DevilAbilityData* devil = tables_->GetDevilAbilitydDataByBattleId(StageNo);
  return tables_->GetMapData(devil && devil->MapId >= 1 ? devil->MapId : devilsMapId).TemplateName;
}

namespace {
template <class Row>
std::string mapOf(const CommonData& tables, const Row* row) {
  return row ? tables.GetMapData(row->MapId).TemplateName : "";
}
}  // namespace
std::string Battle::dungeonMap() const { return mapOf(*tables_, tables_->GetDungeonDataByBattleId(StageNo)); }
std::string Battle::promotionMap() const {
  return mapOf(*tables_, tables_->GetMilitaryRankByBattleId(StageNo));
}
std::string Battle::raidMap() const { return mapOf(*tables_, tables_->GetRaidDataByBattleId(StageNo)); }
std::string Battle::defensiveMap() const {
  return mapOf(*tables_, tables_->GetDefensiveBattleDataByBattleId(StageNo));
}
std::string Battle::relicMap() const { return mapOf(*tables_, tables_->GetRelicWarDataByBattleId(StageNo)); }
std::string Battle::plunderMap() const {
  return mapOf(*tables_, tables_->GetDimensionPlunderDataByBattleId(StageNo));
}
std::string Battle::worldBossMap() const {
  return mapOf(*tables_, tables_->GetWorldBossDataByBattleId(StageNo));
}

const HuntingData* Battle::huntingRegion(int32 stageNo) const {
  const int32 league = Player::Instance->UserProperty().CurrentLeagueNo;
  return tables_->GetHuntingData(tables_->GetHuntingId(stageNo, league));
}

// Places

Node* Battle::GetHeroPartySpawnPos(HeroPartySpawnPosType type) const {
  return placeOf("HeroPlaces", int(type));
}
Node* Battle::GetMonsterPartySpawnPos(MonsterPartySpawnPosType type) const {
  return placeOf("MonsterPlaces", int(type));
}
Node* Battle::GetHeroPartyWorldBossSpawnPos(int slot) const { return placeOf("WorldBossPlaces", slot); }

Node* Battle::placeOf(std::string_view list, int index) const {
  const Node* places = field_->child(list);
  auto place = static_cast<std::size_t>(index);
  return places && place < places->children().size() ? places->children()[place] : nullptr;
}

// Draws units that are lower on the field in front of the others. No unit covers the player's hero.
void Battle::sortUnits() {
  constexpr float foremost = -100;
  for (const auto& side : units_)
    for (BattleUnit* unit : side) unit->node().depth = unit == hero_ ? foremost : unit->getCenterPos().y;
}

// Returns the movement that brings `place` out of a circle around `from`, or zero if it is outside. The
// circle is flattened, because the ground is seen from the side.
Vec2 Battle::pushOutOfCircle(Vec2 place, Vec2 from, float distance) {
  constexpr Vec2 ground{1, 0.7f};
  const Vec2 way = (place - from) * Vec2{1 / ground.x, 1 / ground.y};
  const float length = way.length();
  if (length >= distance) return {};
  return (length > 0 ? way / length : Vec2{1, 0}) * ground * (distance - length);
}

// Moves monsters apart that overlap each other or the hero. Of two monsters the one farther from the hero
// moves, so that newcomers don't push the others towards him.
void Battle::spreadCrowd() {
  constexpr float fromHero = 1.2f;
  const float fromOthers = mode().enemiesWander ? 1 : 1.4f;  // a crowd around the hero needs more space
  const Vec2 hero = hero_->getCenterPos();
  const Rect area = inset(walkArea_, fieldRim);
  for (BattleUnit* monster : units(BattleTag::Monster)) {
    if (monster->IsDied()) continue;
    Vec2& place = monster->node().position;
    Vec2 by = pushOutOfCircle(place, hero, fromHero) * 0.8f;
    for (const BattleUnit* other : units(BattleTag::Monster))
      if (other != monster && !other->IsDied() &&
          (other->getCenterPos() - hero).length() <= (place - hero).length())
        by += pushOutOfCircle(place, other->getCenterPos(), fromOthers) * 0.4f;
    // Don't push a monster out of the field.
    place = {std::clamp(place.x + by.x, walkArea_.x, walkArea_.x + walkArea_.w),
             std::clamp(place.y + by.y, std::min(area.y, place.y), std::max(area.y + area.h, place.y))};
  }
}

// Soldiers attack from their real position, but are shown a little beside it if they would cover the hero or
// each other.
void Battle::spreadSoldiers() {
  // A soldier that is nearer to the hero than this, sideways and up or down, would cover him.
  constexpr Vec2 picture{1.8f, 2};
  constexpr float apart = 1.2f, step = 0.5f, back = 0.08f;
  for (auto [id, soldier] : territorySoldiers_) {
    const Vec2 seen = soldier->SeenAt(), way = seen - hero_->getCenterPos();
    Vec2 by = (soldier->getCenterPos() - seen) * back;
    const Vec2 part = way * Vec2{1 / picture.x, 1 / picture.y};
    if (part.length() < 1)
      by.x += (std::copysign(picture.x * std::sqrt(1 - part.y * part.y), way.x) - way.x) * step;
    for (auto [otherId, other] : territorySoldiers_)
      if (otherId < id) by += pushOutOfCircle(seen, other->SeenAt(), apart) * step;
    soldier->SeeAt(seen + by);
  }
}

// Sets the area for damage numbers: between the buttons at the sides, below the bars, above the quest, and
// not on the hero. If a menu has moved the field up, the area is from the hero's feet to the top bar.
void Battle::placeNumberRoom() {
  constexpr float buttons = 135, lowest = -280;
  // At the world boss, the list of the best five players reaches farther down.
  const float highest = type_ == BattleContentsType::WORLD_BOSS ? 270 : 330;
  constexpr float belowTopBar = 282;  // from the upper edge, with space for a number that rises for a second
  constexpr float bodyWidth = 0.62f;  // as a share of the unit's box
  auto* room = Popup::canvasNearest().get<NumberRoom>();
  if (!room) return;
  const Rect canvas = room->node().box();
  const Vec2 feet = onCanvas(hero_->getCenterPos());
  const float middle = onCanvas({}).y, ceiling = canvas.y + canvas.h - belowTopBar;
  room->scale = node().scale.y;
  if (node().position.y > 0)
    room->area = {canvas.x, feet.y, canvas.w, ceiling - feet.y};
  else
    room->area = {canvas.x + buttons, middle + lowest, canvas.w - 2 * buttons, highest - lowest};
  const Vec2 size =
      hero_->Box2DSize() * field_->scale * node().scale * Vec2{bodyWidth, Character::overHead + 0.05f};
  room->hero = {feet.x - size.x / 2, feet.y, size.x, size.y};
}

void Battle::playSound(Sound sound) {
  constexpr struct {
    const char* alias;
    double pause;  // seconds
  } sounds[] = {{"SOUND_SFX_SWING", 0.3}, {"SOUND_SFX_CRITICAL", 1.6}, {"SOUND_SFX_COIN", 1.1}};
  const auto index = static_cast<std::size_t>(sound);
  if (engine().time.now < silentUntil_[index]) return;
  silentUntil_[index] = engine().time.now + sounds[index].pause;
  SoundManager::Instance->PlaySFX(sounds[index].alias);
}

// The camera

float Battle::nearestInSight(float x) const {
  constexpr float farthest = 440;  // canvas units from the middle
  const float reach = type_ == BattleContentsType::HUNTING ? walkArea_.w / 2 : farthest / field_->scale.x;
  return std::clamp(x, -reach, reach);
}

void Battle::look(Vec2 at) {
  camera_ = at;
  field_->position = at * -field_->scale.x;
  for (const Layer& layer : farLayers_) layer.node->position.x = at.x * layer.lag * field_->scale.x;
}

void Battle::followHero() {
  // In a wide window, the hero also stays between the buttons, even if that shows what is beyond the field.
  const Vec2 screen{std::min(engine().canvasSize().x, widestView), engine().canvasSize().y};
  const Vec2 half = screen / field_->scale.x / 2;
  Vec2 target = hero_->getCenterPos() + Vec2{0, cameraFollowYOffset};
  // If the field is smaller than the screen, the camera shows its left and lower edge.
  auto within = [](float value, float low, float high) { return std::max(low, std::min(value, high)); };
  target = {within(target.x, viewArea_.x + half.x, viewArea_.x + viewArea_.w - half.x),
            within(target.y, viewArea_.y + half.y, viewArea_.y + viewArea_.h - half.y)};
  look(lerp(camera_, target, std::min(delta() * cameraFollowSpeed, 1.f)));
}

// Drops

void Battle::ItemDropEffect(const RewardData& reward, int64 instanceId) {
  const BattleUnit* unit = GetBattleUnitByInstanceId(BattleTag::Monster, instanceId);
  Vec2 from = unit ? unit->getCenterPos() : enemyPos_;
  Lease item = ObjectPool::Instance->GetObject(
      reward.ItemType == ItemType::DIAMOND ? "Items/Diamond" : "Items/Equipment", *effects_, true);
  auto* flight = partOf<ItemDropEffectController>(item);
  if (!flight) return;
  if (reward.ItemType == ItemType::EQUIPMENT)
    if (const Sprite* icon = GetItemIconSprite(reward.ItemType, reward.DataId))
      item->get<Image>()->setSprite(icon);
  Random& show = engine().visualRandom;
  auto aside = static_cast<float>(show.range(-1.5, 1.5)), height = static_cast<float>(show.range(1., 1.5));
  flight->Play(from, from + Vec2{aside, static_cast<float>(show.range(-0.3, 0.))}, height, reward);
}
