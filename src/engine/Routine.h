// Routines: functions that go on over several frames.
//
//   Routine fadeOut(float duration) {
//     co_await seconds(0.5);
//     while (node().opacity > 0) {
//       node().opacity -= delta() / duration;
//       co_await nextFrame();
//     }
//     co_await shrink();  // another routine
//   }
//   ...
//   start(fadeOut(2));
//
// A routine must be a member function of a component and take its parameters by value. A lambda with captures
// doesn't work: its captures are destroyed with the lambda.
#pragma once

#include <coroutine>
#include <exception>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/Living.h"

class Component;
struct Time;
struct RoutineState;

struct RoutineWait {
  enum Kind { Frame, Seconds, RealSeconds, Condition, Routine } kind = Frame;
  double until = 0;
  bool (*test)(void*) = nullptr;
  void* condition = nullptr;
};

class Routine {
 public:
  struct promise_type;
  using Coroutine = std::coroutine_handle<promise_type>;

  explicit Routine(Coroutine coroutine) : coroutine_(coroutine) {}
  Routine(Routine&& other) noexcept : coroutine_(std::exchange(other.coroutine_, nullptr)) {}
  ~Routine() {
    if (coroutine_) coroutine_.destroy();
  }

 private:
  friend class Routines;
  Coroutine coroutine_;
};

// A started routine. Stopping it also stops the routine that it waits for.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(std::shared_ptr<RoutineState> state) : state_(std::move(state)) {}
  bool running() const;
  void stop();

 private:
  std::shared_ptr<RoutineState> state_;
};

struct NextFrame {};
struct Seconds {
  double seconds;
};
template <class F>
struct Until {
  F test;
};

inline NextFrame nextFrame() { return {}; }
inline Seconds seconds(double seconds) { return {seconds}; }  // with 0, goes on in this frame or the next
// Waits until `test` returns true. If it does so at once, the routine goes on in the same frame.
template <class F>
Until<F> until(F test) {
  static_assert(std::is_trivially_copyable_v<F>,
                "capture pointers and numbers only: g++ 12 destroys others twice");
  return {test};
}

class Routines {
 public:
  explicit Routines(const Time& time) : time_(time) {}
  ~Routines();

  RoutineHandle start(Component& owner, Routine routine);
  void stopAll(const Component& owner);
  void resumeDue();
  std::size_t count() const { return all_.size(); }

 private:
  friend struct RoutineState;
  friend struct Routine::promise_type;
  std::shared_ptr<RoutineState> begin(Weak<Component> owner, Routine routine);
  bool due(RoutineState& state) const;

  const Time& time_;
  std::vector<std::shared_ptr<RoutineState>> all_;
};

struct RoutineState : std::enable_shared_from_this<RoutineState> {
  Routines* routines = nullptr;
  Routine::Coroutine coroutine;
  Weak<Component> owner;
  RoutineWait wait;
  std::shared_ptr<RoutineState> waitsFor;  // the routine that this one awaits
  std::weak_ptr<RoutineState> waiter;      // the one that awaits this one
  std::exception_ptr error;
  bool stepping = false;
  bool ended = false;

  ~RoutineState() { release(); }
  void step();
  void stop();
  void release();
};

struct Routine::promise_type {
  RoutineState* state = nullptr;
  std::exception_ptr error;

  Routine get_return_object() { return Routine(Coroutine::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() { error = std::current_exception(); }

  struct Wait {
    RoutineState* state;
    RoutineWait wait;
    bool await_ready() const { return false; }
    void await_suspend(Coroutine) const { state->wait = wait; }
    void await_resume() const {}
  };
  template <class F>
  struct WaitUntil {
    RoutineState* state;
    F test;
    bool await_ready() { return test(); }
    void await_suspend(Coroutine) {
      state->wait = {RoutineWait::Condition, 0,
                     [](void* condition) { return (*static_cast<F*>(condition))(); }, &test};
    }
    void await_resume() const {}
  };
  struct WaitFor {
    RoutineState* state;
    std::shared_ptr<RoutineState> other;
    bool await_ready() const { return other->ended; }
    void await_suspend(Coroutine) {
      state->wait = {RoutineWait::Routine};
      state->waitsFor = other;
      other->waiter = state->weak_from_this();
    }
    void await_resume() const {
      if (other->error) std::rethrow_exception(other->error);
    }
  };

  Wait await_transform(NextFrame) { return {state, {RoutineWait::Frame}}; }
  Wait await_transform(Seconds wait);
  template <class F>
  WaitUntil<F> await_transform(Until<F> until) {
    return {state, until.test};
  }
  WaitFor await_transform(Routine other) {
    return {state, state->routines->begin(state->owner, std::move(other))};
  }
};
