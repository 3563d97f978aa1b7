// Changes of the scene. A scene is a template; the one before goes with all that hangs on it, while managers,
// popups and pooled objects stay.
#pragma once

#include <string>

#include "app/SingletonObject.h"

namespace SceneUtil {
// At once, or behind a fade. While a fade runs, other changes are ignored.
void Loading(const std::string& name, bool useFadeEffect);
}  // namespace SceneUtil

// The dark layer over everything that scenes change behind.
class SceneFadeController : public SingletonObject<SceneFadeController> {
 public:
  void LoadSceneWithFade(const std::string& name, double fadeTime = -1);
  bool isTransitioning() const { return isTransitioning_; }

  void PreInit() override;

 private:
  Routine change(std::string name, double fadeTime);
  Routine fade(float from, float to, double seconds);
  Node* layer_ = nullptr;
  bool isTransitioning_ = false;
};
