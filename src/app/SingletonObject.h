// The managers: one of each, reached through its Instance as long as the game that made it lives.
//
//   class SoundManager : public SingletonObject<SoundManager> { ... };
//   SoundManager::Instance->PlaySFX("SOUND_SFX_BUTTON");
//
// They hang on nodes that live through scene changes. PreInit runs when a manager is made, Init before its
// first frame, when all the others are there, and Release at its end. IsInitialized says that it is ready:
// start-up waits for that, however long it takes.
#pragma once

#include <atomic>

#include "engine/Engine.h"

class Manager : public Component {
 public:
  std::atomic<bool> IsInitialized = false;  // some become ready on another thread

  virtual void PreInit() {}
  virtual void Init() { IsInitialized = true; }
  virtual void Release() {}

  void started() override { Init(); }
};

// Makes a manager that lives as long as the engine. Those that are made later are drawn over it.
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
