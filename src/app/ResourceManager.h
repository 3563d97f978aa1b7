// Loads the game's pictures in groups. A group has one or more atlases. Templates, tables and sounds are
// loaded elsewhere.
#pragma once

#include <string>
#include <vector>

#include "app/SingletonObject.h"
#include "engine/art/Art.h"

class ResourceManager : public SingletonObject<ResourceManager> {
 public:
  void LoadGroup(std::string_view label);
  void LoadAll();
  // Returns the progress of everything that was requested, from 0 to 1.
  float GetLoadingProgressAll() const;

  // Returns null if there is no such sprite.
  const Sprite* GetSpriteFromAtlas(std::string_view atlas, std::string_view name) const;

 private:
  std::vector<ArtLoad> loads_;
};
