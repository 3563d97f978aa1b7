// Gives a node its behaviour. A component overrides the hooks that it needs:
//
//   created   once, when the node is first shown, or earlier by Node::create(); parents come first, and
//             widgets and rows are already bound
//   shown     after `created`, and each time the node and all its parents are active again
//   started   once, before the first frame
//   frame     each frame; fixedStep: each 1/30 s of game time; lateFrame: after all frames and tweens
//   settle    at the end of the frame, before layout and drawing
//   hidden    when the node or one of its parents is no longer active; its routines have already ended
//   destroyed once, at the end, if `created` has run
//
// Hidden components get no frames, but still receive events. If you override frame(), fixedStep(),
// lateFrame() or settle(), don't call the base's version: it marks the hook as unused.
#pragma once

#include <concepts>
#include <functional>
#include <string_view>
#include <vector>

#include "base/Event.h"
#include "engine/Geometry.h"
#include "engine/Living.h"
#include "engine/Routine.h"

class Engine;
class Node;
class Painter;

class Component : public Living {
 public:
  virtual void created() {}
  virtual void shown() {}
  virtual void started() {}
  virtual void frame() { hooks_ &= ~Frame; }
  virtual void fixedStep() { hooks_ &= ~FixedStep; }
  virtual void lateFrame() { hooks_ &= ~LateFrame; }
  virtual void settle() { hooks_ &= ~Settle; }
  virtual void hidden() {}
  virtual void destroyed() {}

  virtual void draw(Painter&, const Placement&, float /*opacity*/) {}
  // Whether this component stops touches on the node's rectangle, so that nothing below it gets them.
  virtual bool takesTouch() const { return false; }
  // Sets an attribute from the template. Returns false if the component has no such attribute.
  virtual bool set(std::string_view /*attribute*/, std::string_view /*value*/) { return false; }
  // Called when the node and all its children have been built from their template.
  virtual void bind() {}

  Node& node() const { return *node_; }
  Engine& engine() const;
  bool isShown() const { return shown_; }
  float delta() const;  // seconds since the last frame, in real time if the node runs in real time

  // Runs the routine's first step in this call and the rest in later frames, until the component is hidden.
  // If the component is already hidden, the routine doesn't run, and the returned handle is empty.
  RoutineHandle start(Routine routine);
  void stopRoutines();

  // Calls the handler each time the event is raised, also while the component is hidden, until the component
  // is destroyed. The handler takes all arguments of the event or none.
  template <class... Args, class Handler>
  void listen(Event<Args...>& event, Handler handler) {
    subscriptions_.push_back(event.subscribe([this, handler](Args... args) {
      if (alive()) callWith(handler, args...);
    }));
  }

 protected:
  bool appeared_ = false;  // the node has become active; the code that checks this resets it

  template <class Handler, class... Args>
  void callWith(const Handler& handler, Args&... args) {
    if constexpr (std::is_member_function_pointer_v<Handler>)
      callMember(handler, args...);
    else if constexpr (std::invocable<const Handler&, Args&...>)
      handler(args...);
    else
      handler();
  }

 private:
  template <class Class, class... Wanted, class... Args>
  void callMember(void (Class::*member)(Wanted...), Args&... args) {
    Class& self = static_cast<Class&>(*this);
    static_assert(sizeof...(Wanted) == sizeof...(Args) || sizeof...(Wanted) == 0,
                  "a handler takes all arguments of its event or none");
    if constexpr (sizeof...(Wanted) == sizeof...(Args))
      (self.*member)(args...);
    else
      (self.*member)();
  }

  friend class Engine;
  friend class Node;
  enum Hook : uint8 { Frame = 1, FixedStep = 2, LateFrame = 4, Settle = 8 };
  Node* node_ = nullptr;
  uint8 hooks_ = Frame | FixedStep | LateFrame | Settle;
  uint8 listed_ = 0;  // the engine's lists that contain this component
  bool created_ = false;
  bool shown_ = false;
  bool started_ = false;
  std::vector<Subscription> subscriptions_;
};
