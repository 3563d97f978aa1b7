#include "app/SceneUtil.h"

#include "app/Application.h"
#include "engine/Engine.h"
#include "engine/Templates.h"

namespace {
// Replaces the scene. If there is no such template, the old scene is kept.
void load(Engine& engine, const std::string& name) {
  // The old scene's nodes stay in memory until the end of the frame, so that their code can finish if it has
  // called this.
  if (auto blueprint = engine.templates->find(name)) build(engine.replaceScene(name), blueprint, false);
}
}  // namespace

void SceneUtil::Loading(const std::string& name, bool useFadeEffect) {
  SceneFadeController* fade = SceneFadeController::Instance;
  if (fade && useFadeEffect)
    fade->LoadSceneWithFade(name);
  else if (!fade || !fade->isTransitioning())
    load(Application::Instance->engine(), name);
}

void SceneFadeController::PreInit() {
  layer_ = engine().templates->make("SceneFade", node());
  if (layer_) layer_->setActive(false);
}

void SceneFadeController::LoadSceneWithFade(const std::string& name, double fadeTime) {
  constexpr double defaultFadeTime = 0.5;
  if (!isTransitioning_) start(change(name, fadeTime > 0 ? fadeTime : defaultFadeTime));
}

Routine SceneFadeController::change(std::string name, double fadeTime) {
  isTransitioning_ = true;
  co_await fade(0, 1, fadeTime);
  load(engine(), name);
  co_await nextFrame();
  co_await fade(1, 0, fadeTime);
  isTransitioning_ = false;
}

// Changes the opacity of the dark layer. The layer blocks all touches until the new scene is fully visible.
Routine SceneFadeController::fade(float from, float to, double seconds) {
  if (!layer_) co_return;
  layer_->setActive(true);
  for (double elapsed = 0; elapsed < seconds;) {
    elapsed += engine().time.realDelta;  // so that the layer doesn't hide a message that stops the game
    layer_->opacity = lerp(from, to, static_cast<float>(std::min(elapsed / seconds, 1.0)));
    co_await nextFrame();
  }
  layer_->opacity = to;
  layer_->setActive(to > 0);
}
