// Plays the game step by step, for tests, pictures and development:
//
//   tap btnMainMenu; tap itemList/Row#2/upgradeBtn; wait 0.5; shot menu.png; back
//
// A widget is named by a path of shown nodes. Each name is searched at any depth below the one before, and
// "#2" means the third node with that name.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/Geometry.h"
#include "records/GameEnums.h"

class GameServer;
class Node;
class Shell;

class Script {
 public:
  static constexpr std::string_view guidePointer = "TutorialQuestPopup/pointer";

  // `server` is null if the game uses another server.
  Script(Shell& shell, GameServer* server, std::function<std::string()> report)
      : shell_(shell), server_(server), report_(std::move(report)) {}

  // Runs steps that are separated by ";". Throws if a step isn't possible.
  void play(std::string_view steps);
  static std::string help();

  Node* find(std::string_view path) const;  // null if it isn't shown
  Node& await(std::string_view path);
  std::string text(std::string_view path);   // of the widget's first label; waits until it is shown
  bool isReachable(const Node& node) const;  // whether a finger can reach it
  void tap(std::string_view path);
  void hold(std::string_view path, double seconds);
  // Drags from the widget's middle, in canvas units with y growing upwards. At the end, the finger stays
  // there for `rest` seconds before it is lifted.
  void drag(std::string_view path, Vec2 by, double rest = 0);
  void type(std::string_view path, std::string_view text);  // replaces the content of a text field
  void enter();                                             // presses the return key
  void away(double hours);  // as if the computer was asleep; only in fast runs
  void wait(double seconds);
  // Runs frames until the condition is true. Returns false if that takes more than `within` seconds of game
  // time, or if the game ends.
  bool comes(const std::function<bool()>& condition, double within = 60);

  GameServer& server() const;  // throws if the game uses another server
  bool ended() const;          // whether the game has been closed
  std::string scene() const;
  void reachScene(std::string_view name);
  void logIn();       // if the game asks, loads the saved state from the server
  void reachFight();  // skips the prologue
  void arrive();      // also closes windows that cover the main screen
  void reachResult();

  // These functions wait for the login and then change the player's state, without any conditions.
  void reachStage(int32 stage);
  void give(std::string_view goods, double count);  // GOLD, DIAMOND, ITEM_WILD_ESSENCE, "EQUIPMENT 3"

  static std::string battleModes();                             // their names, separated by commas
  static BattleContentsType battleMode(std::string_view name);  // throws std::invalid_argument
  void startBattle(BattleContentsType mode);

 private:
  struct Step;
  static const Step steps[];
  Vec2 reach(std::string_view path);  // waits until a finger can reach the widget, and returns its middle
  Node* hitAt(const Node& node) const;

  Shell& shell_;
  GameServer* server_;
  std::function<std::string()> report_;
};
