// The engine: the tree of nodes and the order in which a frame goes through it.
#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <vector>

#include "base/Random.h"
#include "engine/Node.h"
#include "engine/Routine.h"
#include "engine/Time.h"
#include "engine/input/Input.h"
#include "engine/motion/Tween.h"

class Art;
class Audio;
class Effects;
class Painter;
class Rigs;
class Templates;

class Engine {
 public:
  Engine();
  ~Engine();

  Time time;
  Random visualRandom;  // for visual effects only; the game's rules have their own

  // Nodes in lasting() survive scene changes and are drawn above the scene.
  Node& root() { return *root_; }
  Node& lasting() { return *lasting_; }
  Node& scene() { return *scene_; }
  // Destroys everything in the scene and gives the scene this name. Returns the empty scene.
  Node& replaceScene(std::string name);
  // Returns the first shown node with this name, or null.
  Node* findShown(std::string_view name) const;

  // Runs a frame after the input was handled: posted calls, `beforeSteps`, fixed steps, started(), frames,
  // routines, tweens, late frames.
  void update(double seconds);
  // Ends the frame: started() of components that have appeared since, redraw() of views that have to show
  // something new, layout, and drawing if there is a painter. Then it frees the memory of destroyed nodes.
  void finish(Painter* painter);

  // Raised after posted calls and before the fixed steps. The game handles messages from the server here.
  Event<> beforeSteps;
  // Raised in each frame, drawn or not, when all its sizes and positions are final.
  Event<> beforeDrawing;

  // Runs the call in the next frame, unless the owner has been destroyed by then. Any thread may call this,
  // but the reference to the owner must be made on the engine's thread.
  void post(Weak<Living> owner, std::function<void()> call);

  Vec2 canvasSize() const { return root_->size(); }
  void setCanvasSize(Vec2 size) { root_->resize(size); }

  // Services of the game. Each is null or empty if there is none, as in some tests.
  Art* art = nullptr;
  Rigs* rigs = nullptr;
  Effects* effects = nullptr;
  Templates* templates = nullptr;
  Audio* audio = nullptr;
  std::string font = "Noto Sans";  // font families for the chosen language
  std::function<std::string(std::string_view alias)> translate;
  int translations = 0;  // changes when `translate` returns other texts
  std::function<void(std::string_view alias)> playSound;

  Input input{*this};
  Tweens tweens{time};
  Routines routines{time};

  // Runs the call. If the call throws an exception, the exception is logged, and the game goes on.
  static void guard(const char* what, const std::function<void()>& call);

 private:
  friend class Node;
  friend class Component;
  using Hook = void (Component::*)();
  void list(Component& component);
  void run(std::vector<Component*>& components, uint8 flag, Hook hook, const char* name);
  void startNew();
  void free();

  struct Posted {
    Weak<Living> owner;
    std::function<void()> call;
  };
  std::mutex postedMutex_;
  std::vector<Posted> posted_;

  std::vector<Component*> frames_, fixedSteps_, lateFrames_, settles_;
  std::vector<Weak<Component>> starting_;
  std::vector<std::unique_ptr<Node>> gone_;
  double fixedDebt_ = 0;

  std::unique_ptr<Node> root_;
  Node* scene_ = nullptr;
  Node* lasting_ = nullptr;
};
