// The whole game. It is made and torn down as one: the managers hang on it, and everything else on them.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "app/SingletonObject.h"
#include "base/FolderLock.h"
#include "start/Options.h"
#include "workshop/Script.h"

class Game {
 public:
  explicit Game(Options options);
  ~Game();
  Game(const Game&) = delete;

  // Until the player leaves, or the time is over. False when it couldn't start, or a tour has found faults.
  bool run();
  bool wasLeft() const { return shell_.quitting(); }  // and not just over
  // Saves everything; the destructor does so, too. False when the disk refuses.
  bool leave();
  std::string report();  // a line of JSON
  Script script() {
    return {shell_, server_.get(), [this] { return report(); }};
  }

 private:
  template <class T, class... Args>
  T& add(const char* name, Args&&... args) {
    return addManager<T>(shell_.engine, name, std::forward<Args>(args)...);
  }

  void takeFolder(Options& options);
  void refuseToStart(const char* alias, const std::string& why, Settings settings);
  void addManagers(const Options& options);
  bool isServerWorking();
  void autoplay();
  void fuzz();
  void findServer(Options& options);
  void playAs(const std::string& account);
  void continueFastClock(const std::filesystem::path& data, double hoursLater);

  Shell shell_;
  std::optional<FolderLock> folder_;
  std::unique_ptr<GameServer> server_;
  bool running_ = false;
  Options options_;
  std::filesystem::path fastClock_;  // the file; empty when the time is real
};
