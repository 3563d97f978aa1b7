#include "engine/Routine.h"

#include "base/Log.h"
#include "engine/Node.h"
#include "engine/Time.h"

bool RoutineHandle::running() const { return state_ && !state_->ended; }
void RoutineHandle::stop() {
  if (state_) state_->stop();
}

void RoutineState::release() {
  if (!coroutine) return;
  std::exchange(coroutine, nullptr).destroy();
}

void RoutineState::step() {
  auto keep = shared_from_this();
  stepping = true;
  coroutine.resume();
  stepping = false;
  if (ended) return release();  // stopped by its own step
  if (!coroutine.done()) return;

  ended = true;
  error = coroutine.promise().error;
  release();
  std::shared_ptr<RoutineState> next = waiter.lock();
  if (next && !next->ended) return next->step();
  if (!error || next) return;
  try {
    std::rethrow_exception(error);
  } catch (const std::exception& failure) {
    logError("error in a routine: {}", failure.what());
  }
}

void RoutineState::stop() {
  if (ended) return;
  ended = true;
  auto keep = shared_from_this();
  if (auto other = std::exchange(waitsFor, nullptr)) other->stop();
  if (auto other = waiter.lock()) other->stop();
  if (!stepping) release();
}

Routines::~Routines() {
  for (auto& state : std::vector(all_)) state->stop();
}

std::shared_ptr<RoutineState> Routines::begin(Weak<Component> owner, Routine routine) {
  auto state = std::make_shared<RoutineState>();
  state->routines = this;
  state->coroutine = std::exchange(routine.coroutine_, nullptr);
  state->coroutine.promise().state = state.get();
  state->owner = owner;
  all_.push_back(state);
  state->step();
  // The first step has already run in this frame, so the routine goes on in the next one.
  if (state->wait.kind == RoutineWait::Frame) state->wait.until = time_.realNow;
  return state;
}

RoutineHandle Routines::start(Component& owner, Routine routine) {
  if (!owner.isShown()) return {};
  return RoutineHandle(begin(&owner, std::move(routine)));
}

void Routines::stopAll(const Component& owner) {
  for (std::size_t i = 0, count = all_.size(); i < count; ++i)
    if (auto state = all_[i]; state->owner == &owner) state->stop();
}

bool Routines::due(RoutineState& state) const {
  const RoutineWait& wait = state.wait;
  switch (wait.kind) {
    case RoutineWait::Frame:
      return time_.realNow > wait.until || time_.realDelta == 0;
    case RoutineWait::Seconds:
      return time_.now >= wait.until;
    case RoutineWait::RealSeconds:
      return time_.realNow >= wait.until;
    case RoutineWait::Condition:
      try {
        return wait.test(wait.condition);
      } catch (const std::exception& failure) {
        logError("error in the condition of a waiting routine: {}", failure.what());
        state.stop();
        return false;
      }
    case RoutineWait::Routine:
      return false;
  }
  return false;
}

// Routines that start during this call have already run their first step. They go on in the next frame at the
// earliest.
void Routines::resumeDue() {
  for (std::size_t i = 0, count = all_.size(); i < count; ++i)
    if (auto state = all_[i]; !state->ended && due(*state)) state->step();
  std::erase_if(all_, [](const auto& state) { return state->ended; });
}

Routine::promise_type::Wait Routine::promise_type::await_transform(Seconds wait) {
  const Component* owner = state->owner.get();
  const Time& time = state->routines->time_;
  if (owner && owner->node().runsOnRealTime())
    return {state, {RoutineWait::RealSeconds, time.realNow + wait.seconds}};
  return {state, {RoutineWait::Seconds, time.now + wait.seconds}};
}
