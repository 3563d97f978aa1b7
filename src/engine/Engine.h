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
  Random show;  // chance for what is only seen; the game's rules have their own

  // What lives through scene changes, drawn over the scene.
  Node& root() { return *root_; }
  Node& lasting() { return *lasting_; }
  Node& scene() { return *scene_; }
  // The old scene goes with all that hangs on it, then an empty one of that name takes its place.
  Node& replaceScene(std::string name);
  // By name, among all shown nodes.
  Node* findShown(std::string_view name) const;

  // Input, posted calls and `beforeSteps`, fixed steps, first frames, frames, routines, tweens, late frames.
  void update(double seconds);
  // Late first frames, redraws, layout, drawing (without a painter none), end-of-frame waits, and the memory
  // of what is gone.
  void finish(Painter* painter);

  // The network's place in the frame: after posted calls, before the fixed step.
  Event<> beforeSteps;
  // Before drawing, once layouts are settled: what depends on where things are.
  Event<> beforeDrawing;

  // From any thread: runs the call in the next frame, unless the owner is gone by then. Make the reference
  // on the engine's thread.
  void post(Weak<Living> owner, std::function<void()> call);

  Vec2 canvasSize() const { return root_->size(); }
  void setCanvasSize(Vec2 size) { root_->resize(size); }

  // What the game has at hand; null or empty where there is none, as in a test.
  Art* art = nullptr;
  Rigs* rigs = nullptr;
  Effects* effects = nullptr;
  Templates* templates = nullptr;
  Audio* audio = nullptr;
  std::string font = "Noto Sans";  // families for the chosen language
  std::function<std::string(std::string_view alias)> translate;
  int translations = 0;  // counts up when `translate` has new answers
  std::function<void(std::string_view alias)> playSound;

  Input input{*this};
  Tweens tweens{time};
  Routines routines{time};

  // Runs a piece of the game; an exception ends that piece alone and is logged.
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
