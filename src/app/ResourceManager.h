// The groups in which the game's pictures are made ready. Templates, tables and sounds are there at once.
#pragma once

#include <string>
#include <vector>

#include "app/SingletonObject.h"
#include "engine/art/Art.h"

class ResourceManager : public SingletonObject<ResourceManager> {
 public:
  void LoadGroup(std::string_view label);
  void LoadAll();
  // Of everything that was asked for, 0 to 1.
  float GetLoadingProgressAll() const;

  // Null when there is none.
  const Sprite* GetSpriteFromAtlas(std::string_view atlas, std::string_view name) const;

 private:
  std::vector<ArtLoad> loads_;
};
