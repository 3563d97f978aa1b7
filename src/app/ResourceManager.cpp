#include "app/ResourceManager.h"

#include "engine/Engine.h"

void ResourceManager::LoadGroup(std::string_view label) {
  if (engine().art) loads_.push_back(engine().art->load(label));
}
void ResourceManager::LoadAll() {
  if (!engine().art) return;
  for (const std::string& atlas : engine().art->atlases()) LoadGroup(atlas);
}

float ResourceManager::GetLoadingProgressAll() const {
  float sum = 0;
  for (const ArtLoad& load : loads_) sum += load.progress();
  return loads_.empty() ? 1 : sum / static_cast<float>(loads_.size());
}

const Sprite* ResourceManager::GetSpriteFromAtlas(std::string_view atlas, std::string_view name) const {
  return engine().art ? engine().art->find(atlas, name) : nullptr;
}
