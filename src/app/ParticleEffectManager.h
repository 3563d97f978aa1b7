// Provides pooled effects and remembers which of them are in use.
#pragma once

#include <vector>

#include "app/ObjectPool.h"

class ParticleEffectManager : public SingletonObject<ParticleEffectManager> {
 public:
  Lease CreateEffect(std::string_view address, Node& parent);
  void DeleteEffect(Lease effect);
  void DeleteEffect(Lease effect, double delay);

  void Release() override;

 private:
  std::vector<Lease> usedEffects_;
};
