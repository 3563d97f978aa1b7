// The whole game with its own server, without a window and as fast as possible. If it logs an error, the
// test fails. Starting a game takes seconds, so one test plays a whole story.
//
//   RunningGame game("--account mid");
//   game->play("fight; tap btnMailbox");
//   EXPECT_EQ(game->text("MailPopup/title"), "Mail");
//
// Random numbers and the date are the same in every run; the switch --seed changes the random numbers. If you
// test with a new player, give them only what the story needs:
//
//   RunningGame game("--account new");
//   game->play("server quest new TUTORIAL_DRAW_WEAPON; arrive; stage 120; give DIAMOND 500");
#pragma once

#include <gtest/gtest.h>

#include <optional>
#include <sstream>

#include "app/Application.h"
#include "app/PopupManager.h"
#include "base/Log.h"
#include "engine/widgets/Button.h"
#include "start/Game.h"
#include "support/TestFolder.h"

class RunningGame {
 public:
  explicit RunningGame(std::string switches = {}) : switches_(std::move(switches)) { restart(); }
  ~RunningGame() {
    game_.reset();
    EXPECT_EQ(loggedErrors(), errorsBefore_);
  }

  // Ends the game until the next restart(), so that another program can use its folder.
  void leave() { game_.reset(); }

  // Ends the game and starts it again with the same files.
  void restart() {
    game_.reset();
    std::istringstream line("--headless --fast --language en --ports 0,0,0 --seed 1 " + switches_);
    Options options = Options::read({std::istream_iterator<std::string>(line), {}});
    options.settings.data = folder;
    options.shell.cache.clear();
    script_.emplace(game_.emplace(options).script());
  }

  // Restarts the game, as if `hours` had passed in between.
  void restartAfter(double hours) {
    DateTime back = Application::clock().localTime().addHours(hours);
    restart();
    auto& clock = dynamic_cast<SteppedClock&>(Application::clock());
    clock.step(back.secondsSince(clock.localTime()));
  }

  // Logs in and waits for the fight. Closes all windows over the main screen.
  void arrive() { script_->arrive(); }
  bool isOn(std::string_view button) { return script_->await(button).get<Button>()->interactable(); }

  Script* operator->() { return &*script_; }
  Game& game() { return *game_; }

  const TestFolder folder{"vorn-game"};

 private:
  std::string switches_;
  int errorsBefore_ = loggedErrors();
  std::optional<Game> game_;
  std::optional<Script> script_;
};
