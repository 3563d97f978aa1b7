#include "app/ParticleEffectManager.h"

Lease ParticleEffectManager::CreateEffect(std::string_view address, Node& parent) {
  std::erase_if(usedEffects_, [](const Lease& effect) { return !effect; });
  Lease effect = ObjectPool::Instance->GetObject(address, parent, true);
  if (effect) usedEffects_.push_back(effect);
  return effect;
}
void ParticleEffectManager::DeleteEffect(Lease effect) { effect.end(); }
void ParticleEffectManager::DeleteEffect(Lease effect, double delay) { effect.endAfter(delay); }

void ParticleEffectManager::Release() {
  if (ObjectPool::Instance)
    for (Lease& effect : usedEffects_) effect.end();
}
