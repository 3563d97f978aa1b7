// The scripted player who lives like a regular player: follows the guide, claims rewards, uses every system
// that is open (Habits.h), and fights in the league until the hero loses. The scripted
// player only acts through a Hand, so everything that stops it would also stop a person.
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

// What the player remembers from one session to the next.
struct Diary {
  // Seconds in which a quest should be done and a dot should go out.
  static constexpr double longest = 24 * 3600;

  struct Dot {
    bool isFlag = false;
    DateTime since;
  };
  // Dots that the player couldn't clear, by their flags or by the way to the button.
  std::map<std::string, Dot> dots;
  int32 quest = 0;  // the guide's current quest
  DateTime since;
  bool complained = false;

  // How far the guide has led a player who only obeys it.
  struct Progress {
    int32 quest = 0;
    int64 count = 0;
    int fights = 0;  // in the league, while the quest asks for a stage: that may take many
    bool operator==(const Progress&) const = default;
  } progress;
  int64 progressAt = 0;  // the second of play that brought it
  int fights = 0;        // in the league, won or not

  std::optional<Pacemaker> pacemaker;  // without one, the hero climbs as far as he can
  Ledger ledger;

  // Returns the dots that have been on for a day.
  std::vector<std::string> stubbornDots() const;
};

class Autoplayer {
 public:
  Autoplayer(Script script, std::function<bool()> isOver, Diary& diary)
      : script_(script), hand_(script, std::move(isOver), diary.ledger), diary_(diary) {}

  // Plays one session.
  void play();
  // One sitting of a player who only obeys the guide: taps where its hand points, does what the quest names
  // on the page where the hand stops, claims, and fights or hunts when the quest says so. Only a lost fight
  // for a stage makes the player spend gold and points, and wear the best. It is an error if a quest makes no
  // progress for 20 minutes of play and nothing says what to wait for.
  void obey();
  // Does what the guide asks for, as far as possible, and claims the reward. Returns false if it isn't done.
  bool doQuest();

 private:
  void doQuests();
  bool followGuide(const AchievementData& quest);
  bool savesForGuide() const;
  void followHand();
  void growStronger();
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
