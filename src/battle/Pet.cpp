#include "battle/Pet.h"

#include "app/ObjectPool.h"
#include "engine/motion/Figure.h"

void Pet::created() { figure_ = node().get<Figure>(); }

void Pet::Init(PartyType party, int32 petId, BattleUnit* owner) {
  petId_ = petId;
  owner_ = owner;
  basePos_ = node().position;
  node().scale.x = std::abs(node().scale.x) * (party == PartyType::HERO ? 1.f : -1.f);
  ChangeState(CreatureState::IDLE);
  sawAttack_ = owner && owner->State() == CreatureState::ATTACK;
}

void Pet::UpdateScale(float scale) { node().scale = {std::copysign(scale, node().scale.x), scale}; }

void Pet::ChangeState(CreatureState state) {
  if (state == CreatureState::ATTACK) {
    figure_->skeleton().play("win", true);
  } else if (state == CreatureState::IDLE) {
    node().position = basePos_;
    figure_->skeleton().play("idle", true);
  }
}

// A new pet returns to its place when its owner attacks for the first time, in case the pet still cheers. At
// the start of later fights, Battle::updatePet() does this.
void Pet::frame() {
  if (sawAttack_ || !owner_ || owner_->State() != CreatureState::ATTACK) return;
  sawAttack_ = true;
  ChangeState(CreatureState::IDLE);
}

void Pet::RemovePet() { ObjectPool::Instance->ReleaseObject(&node()); }
