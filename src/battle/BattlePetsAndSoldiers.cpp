// The helpers of the fighters: a pet on each side, and the soldiers that the player has sent out.
#include "battle/Battle.h"
#include "battle/FieldPlaces.h"
#include "battle/Pet.h"
#include "battle/PooledPart.h"
#include "battle/Soldier.h"
#include "player/Player.h"
#include "records/PropertyStorage.h"
#include "tables/CommonData.h"

void Battle::listenToPetsAndSoldiers() {
  listen(Player::OnEquippedPetChanged, &Battle::updatePet);
  listen(Player::OnHeroEquipped, &Battle::ChangeTerritorySoldier);
  // Refreshes all soldiers in the field, not only the one whose level has changed.
  listen(Player::OnSoldierLevelChanged, [this] {
    for (auto [creatureId, soldier] : territorySoldiers_) soldier->updateSoldierBattleParameter();
  });
}

// Pets

void Battle::updatePet() {
  // Only leagues and duels give the opponent a pet; 0 means none.
  const int32 opponentsPet = type_ == BattleContentsType::LEAGUE              ? enemyPetId_
                             : type_ == BattleContentsType::DUEL && duelUser_ ? duelUser_->GetEquippedPetId()
                                                                              : 0;
  const int32 ids[] = {Player::Instance->Storage().GetEquippedPetId(), opponentsPet};
  BattleUnit* const owners[] = {hero_, GetEnemyBattleUnit()};
  for (int side : {0, 1}) {
    // In the open field both ids become 0, so pets that are still there are removed below.
    int32 id = mode().openField ? 0 : ids[side];
    Pet*& pet = pets_[static_cast<std::size_t>(side)];
    // A pet needs its owner in Init(), so without one the side stays as it is. Id 0 needs no owner
    // and goes on to the removal.
    if (id >= 1 && !owners[side]) continue;
    // The right pet is already there: it is kept and only calmed, so repeated calls don't replace
    // it.
    if (id >= 1 && pet && pet->PetId() == id) {
      pet->ChangeState(CreatureState::IDLE);
      continue;
    }
    removePet(side);
    const PetData* row = id >= 1 ? tables_->findPet(id) : nullptr;
    if (!row) continue;
    Node& place = *earth_->child(side == 0 ? "PetPlace0" : "PetPlace1");
    Lease object = ObjectPool::Instance->GetObject(row->Template, place, true);
    // `pet` refers to the slot in pets_, so this also stores it. If the object has no Pet, the
    // slot stays null.
    pet = partOf<Pet>(object);
    if (!pet) continue;
    object->position = {};
    pet->Init(static_cast<PartyType>(side), id, owners[side]);
  }
  // A loop of its own, because pets kept by the `continue` above need the scale of the current
  // mode too.
  for (Pet* pet : pets_)
    if (pet) pet->UpdateScale(mode().petScale);
}

void Battle::changePetState(int side, CreatureState state) {
  if (Pet* pet = pets_[static_cast<std::size_t>(side)]) pet->ChangeState(state);
}
void Battle::removePet(int side) {
  // The slot is emptied first, so pets_ never points to a removed pet, and a second call does
  // nothing.
  if (Pet* pet = std::exchange(pets_[static_cast<std::size_t>(side)], nullptr)) pet->RemovePet();
}
void Battle::removePets() {
  for (int side : {0, 1}) removePet(side);
}

// Soldiers

void Battle::initTerritorySoldiers() {
  for (const TerritorySoldierData& row : tables_->GetTerritorySoldierDatas())
    if (auto hired = Player::Instance->Storage().GetHero(CreatureType::SOLDIER, row.CreatureId))
      if (hired->EquipState) ChangeTerritorySoldier(CreatureType::SOLDIER, row.CreatureId, 1);
}

// Starts from the beginning each time, because recallSoldier() erases the entry and would
// invalidate an iterator.
void Battle::returnAllTerritorySoldier() {
  while (!territorySoldiers_.empty()) recallSoldier(territorySoldiers_.begin()->first);
}

void Battle::ChangeTerritorySoldier(CreatureType type, int32 creatureId, uint8 equipState) {
  // Player::OnHeroEquipped also leads here, so other types of creatures must be ignored.
  if (type != CreatureType::SOLDIER || !soldiersHelp()) return;
  if (equipState == 0) return recallSoldier(creatureId);
  // If a soldier is sent out while the field is being cleared, the soldier appears in the next fight that
  // allows soldiers.
  if (equipState != 1 || reserved_ != BattleContentsType::NONE) return;
  const CreatureData* creature = tables_->GetCreature(creatureId);
  if (!creature || territorySoldiers_.contains(creatureId)) return;
  Lease object = ObjectPool::Instance->GetObject(creature->Template, *earth_, true);
  auto* soldier = partOf<Character>(object);
  if (!soldier) return;
  soldier->SetTag(BattleTag::Character);
  soldier->Init(type, creatureId, {.isTerritorySoldier = true, .dummy = true});
  soldier->IsTargetable = false;
  // The place is chosen before the soldier enters territorySoldiers_, so the count in
  // placeOfSoldier() is 0 for the first one.
  soldier->ResetPos(placeOfSoldier());
  AddBattleUnit(BattleTag::Character, *soldier);
  territorySoldiers_[creatureId] = soldier;
}

// Returns a random place around the hero, or in guild battles a place in rows of five in front of him.
Vec2 Battle::placeOfSoldier() const {
  Vec2 hero = hero_->getCenterPos();
  if (mode().openField) {
    // The circle is flattened to 0.6 of its height: at a distance of 5, straight up means 3. The
    // walk area then limits the result.
    double angle = chance().range(0., 2 * std::numbers::pi), distance = chance().range(3., 5.);
    return clampTo(walkArea_, hero + Vec2{static_cast<float>(std::cos(angle) * distance),
                                          static_cast<float>(std::sin(angle) * distance * 0.6)});
  }
  // Counts the soldiers already out. Number 0 stands 2.5 in front and 2.6 below the hero's centre;
  // number 7 is in the second row, 3.4 in front and level with him. A negative scale means that
  // the rows go to the left.
  int number = GetTerritorySoldierCount();
  float side = hero_->node().scale.x < 0 ? -1 : 1;
  return hero + Vec2{side * (static_cast<float>(number / 5) * 0.9f + 2.5f),
                     static_cast<float>(number % 5 - 2) * 1.3f};
}

void Battle::recallSoldier(int32 creatureId) {
  auto found = territorySoldiers_.find(creatureId);
  if (found == territorySoldiers_.end()) return;
  // Copied before erase() invalidates `found`. The entry goes first, so the map never holds a
  // soldier who is back in the pool.
  Character* soldier = found->second;
  territorySoldiers_.erase(found);
  soldier->ReturnToObjectPool();
}

// Returns 0 for a soldier who isn't out, so the count must be read before he is recalled.
int32 Battle::GetTerritorySoldierKillCount(int32 creatureId) const {
  auto found = territorySoldiers_.find(creatureId);
  return found == territorySoldiers_.end() ? 0 : found->second->MonsterKillCount();
}
int32 Battle::GetTerritorySoldierCount() const { return static_cast<int32>(territorySoldiers_.size()); }
