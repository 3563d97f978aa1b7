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

#include "engine/Geometry.h"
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
  void hold(std::string_view path, double seconds);
  // From its middle, by canvas units with y up. The finger rests there for some seconds before it lets go.
  void drag(std::string_view path, Vec2 by, double rest = 0);
  void type(std::string_view path, std::string_view text);  // into a text field, in place of what it holds
  void enter();                                             // the return key
  void away(double hours);                                  // as when the computer sleeps; for fast runs
  void wait(double seconds);
  // Frames until the condition holds; false when that hasn't come in so many seconds of game time.
  bool comes(const std::function<bool()>& condition, double within = 60);

  GameServer& server() const;  // throws when the game plays on another one
  bool ended() const;          // the game has been left
  std::string scene() const;
  void reachScene(std::string_view name);
  void logIn();       // takes the server's copy when the game asks
  void reachFight();  // skips the prologue on the way
  void arrive();      // and closes what covers the main screen
  void reachResult();

  // Shortcuts for a player who is logged in. They bring nothing but what is asked for.
  void reachStage(int32 stage);
  void give(std::string_view goods, double count);  // GOLD, DIAMOND, ITEM_WILD_ESSENCE, "EQUIPMENT 3"

  static std::string battleModes();                             // their names, with commas between
  static BattleContentsType battleMode(std::string_view name);  // throws std::invalid_argument
  void startBattle(BattleContentsType mode);

 private:
  struct Step;
  static const Step steps[];
  Vec2 reach(std::string_view path);  // its middle, as soon as a finger gets there
  Node* hitAt(const Node& node) const;

  Shell& shell_;
  GameServer* server_;
  std::function<std::string()> report_;
};
