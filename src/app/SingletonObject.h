// The managers. There is one of each, and Instance points to it as long as the game exists.
//
//   class SoundManager : public SingletonObject<SoundManager> { ... };
//   SoundManager::Instance->PlaySFX("SOUND_SFX_BUTTON");
//
// Managers are on nodes that survive scene changes. PreInit runs when a manager is made, Init before its
// first frame, when all other managers exist, and Release at its end. Start-up waits until IsInitialized is
// true for all managers that it needs, however long that takes.
#pragma once

#include <atomic>

#include "engine/Engine.h"

class Manager : public Component {
 public:
  std::atomic<bool> IsInitialized = false;

  virtual void PreInit() {}
  virtual void Init() { IsInitialized = true; }
  virtual void Release() {}

  void started() override { Init(); }
};

// Makes a manager that exists as long as the engine. Each manager has its own layer on the screen; later
// layers cover earlier ones.
template <class T, class... Args>
T& addManager(Engine& engine, const char* name, Args&&... args) {
  return engine.lasting().addLayer(name).template add<T>(std::forward<Args>(args)...);
}

template <class T>
class SingletonObject : public Manager {
 public:
  inline static T* Instance = nullptr;

  void created() final {
    if (!Instance) Instance = static_cast<T*>(this);
    PreInit();
  }
  void destroyed() final {
    Release();
    Instance = nullptr;
  }
};
