// Plays the game like a regular player: follows the guide, claims rewards, uses every system that is open
// (Habits.h), and fights in the league until the hero loses. This scripted player only acts through a Hand,
// so everything that stops it would also stop a person.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "base/DateTime.h"
#include "base/Random.h"
#include "workshop/Habits.h"
#include "workshop/Hand.h"
#include "workshop/Ledger.h"
#include "workshop/Pacemaker.h"

struct AchievementData;

// The scripted player's memory between two sessions.
struct Diary {
  // Seconds after which an unfinished quest, or a red dot that is still on, is reported.
  static constexpr double longest = 24 * 3600;

  struct Dot {
    bool isFlag = false;
    DateTime since;
  };
  // Red dots that the player couldn't clear. The key is the dot's flag, or the way to its button.
  std::map<std::string, Dot> dots;
  int32 quest = 0;  // the guide's current quest
  DateTime since;
  bool complained = false;

  // How far the scripted player has come in obey().
  struct Progress {
    int32 quest = 0;
    int64 count = 0;
    int fights = 0;  // league fights if needsStages(), otherwise 0
    bool operator==(const Progress&) const = default;
  } progress;
  int64 progressAt = 0;              // start of the current standstill, in seconds of play
  int fights = 0;                    // league fights, won or not
  int defeats = 0, mostDefeats = 0;  // lost fights in a row

  std::optional<Pacemaker> pacemaker;  // for --plan: the hero wins stages at the planned pace
  Ledger ledger;

  // Returns the red dots that have been on for a day.
  std::vector<std::string> stubbornDots() const;
};

class Autoplayer {
 public:
  Autoplayer(Script script, std::function<bool()> isOver, Diary& diary)
      : script_(script), hand_(script, std::move(isOver), diary.ledger), diary_(diary) {}

  // Plays one session.
  void play();
  // Plays one session of a player who only does what the guide asks for. Logs an error if a quest makes no
  // progress for 20 minutes of play, unless the screen says what to wait for.
  void obey();
  // Does what the guide asks for, as far as possible, and claims the reward. Returns false if the quest isn't
  // completed.
  bool doQuest();

 private:
  void doQuests();
  bool followGuide(const AchievementData& quest);
  bool savesForGuide() const;
  void followHand();
  std::string describe(const AchievementData& quest) const;
  void noteQuest();
  void noteStandstill();
  void noteDots();
  void forgetDots();
  void followHabits(Habit::When when);
  void spendDiamonds();
  void climb();
  void hunt(double seconds);

  Script script_;
  Hand hand_;
  Diary& diary_;
  Random whims_;
};
