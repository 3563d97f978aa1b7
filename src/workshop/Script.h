// Plays the game step by step, for tests, for pictures and for whoever works on it:
//
//   tap btnMainMenu; tap itemList/Row#2/upgradeBtn; wait 0.5; shot menu.png; back
//
// A widget is named by a path of shown nodes. Each name is looked for at any depth below the one before, and
// "#2" takes the third of that name.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "records/GameEnums.h"

class GameServer;
class Node;
class Shell;

class Script {
 public:
  static constexpr std::string_view guidePointer = "TutorialQuestPopup/pointer";

  // The server may be null, when the game plays on another one.
  Script(Shell& shell, GameServer* server, std::function<std::string()> report)
      : shell_(shell), server_(server), report_(std::move(report)) {}

  // Steps with ";" between them. Throws when one can't be done.
  void play(std::string_view steps);
  static std::string help();

  Node* find(std::string_view path) const;  // null when it isn't shown
  Node& await(std::string_view path);
  std::string text(std::string_view path);   // of the first label there, as soon as it is shown
  bool isReachable(const Node& node) const;  // by a finger
  void tap(std::string_view path);
  void wait(double seconds);
  // Frames until the condition holds; false when that hasn't come in so many seconds of game time.
  bool comes(const std::function<bool()>& condition, double within = 60);

  bool ended() const;  // the game has been left
  std::string scene() const;
  void reachScene(std::string_view name);
  void logIn();       // takes the server's copy when the game asks
  void reachFight();  // skips the prologue on the way
  void reachResult();

  static std::string battleModes();                             // their names, with commas between
  static BattleContentsType battleMode(std::string_view name);  // throws std::invalid_argument
  void startBattle(BattleContentsType mode);

 private:
  struct Step;
  static const Step steps[];
  GameServer& server() const;
  Node* hitAt(const Node& node) const;

  Shell& shell_;
  GameServer* server_;
  std::function<std::string()> report_;
};
