// Changes the scene. A scene is a template. The old scene is destroyed with all its nodes, while managers,
// popups and pooled objects are kept.
#pragma once

#include <string>

#include "app/SingletonObject.h"

namespace SceneUtil {
// Changes the scene at once or with a fade. During a fade, other changes are ignored.
void Loading(const std::string& name, bool useFadeEffect);
}  // namespace SceneUtil

// The dark layer that covers everything while the scene changes.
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
