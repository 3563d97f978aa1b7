// What a node does. A component overrides the hooks that it needs:
//
//   created   once, in the call that first makes the node active with all its parents, parents first;
//             its widgets and rows are bound before
//   shown     after that, and each time the node becomes active again
//   started   once, before the first frame
//   frame     each frame; fixedStep: each 1/30 s of game time; lateFrame: after all frames and tweens
//   settle    before drawing, after everything else of the frame has changed what it will
//   hidden    the node is no longer active with all its parents; its routines have ended
//   destroyed at the end
//
// Hidden components get no frames, but events still reach them. Who overrides one of the hooks that run each
// frame does not call the base's version: that one says that the hook isn't needed.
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
  // Whether a touch on the node's rectangle ends here.
  virtual bool takesTouch() const { return false; }
  // An attribute of the template. False when there is no such attribute.
  virtual bool set(std::string_view /*attribute*/, std::string_view /*value*/) { return false; }
  // The node and all its children are built from their template.
  virtual void bind() {}

  Node& node() const { return *node_; }
  Engine& engine() const;
  bool isShown() const { return shown_; }
  float delta() const;  // seconds since the last frame, in the time that the node runs in

  // Runs the routine's first step in this call and the rest in later frames, until the component is hidden.
  // On a hidden component nothing runs, and the handle is empty.
  RoutineHandle start(Routine routine);
  void stopRoutines();

  // Hears the event for the rest of its life, hidden or not. A handler takes all arguments or none.
  template <class... Args, class Handler>
  void listen(Event<Args...>& event, Handler handler) {
    subscriptions_.push_back(event.subscribe([this, handler](Args... args) {
      if (alive()) callWith(handler, args...);
    }));
  }

 protected:
  bool appeared_ = false;  // became active; whoever looks for it sets it back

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
  uint8 listed_ = 0;  // the engine's lists that it stands in
  bool created_ = false;
  bool shown_ = false;
  bool started_ = false;
  std::vector<Subscription> subscriptions_;
};
