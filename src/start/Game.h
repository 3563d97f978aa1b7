// The whole game. It owns the engine and all managers, and is created and destroyed as a whole.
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

  // Runs until the player leaves or the time is over. Returns false if the game couldn't start or a tour has
  // found faults.
  bool run();
  // Whether the player has left the game. False if the game has only run out of time.
  bool wasLeft() const { return shell_.quitting(); }
  // Saves everything. The destructor does this, too. Returns false if writing fails.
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
  void bringHero();
  void continueFastClock(const std::filesystem::path& data, double hoursLater);

  Shell shell_;
  std::optional<FolderLock> folder_;
  std::unique_ptr<GameServer> server_;
  bool running_ = false;
  Options options_;
  std::filesystem::path fastClock_;  // empty if the game runs in real time
};
