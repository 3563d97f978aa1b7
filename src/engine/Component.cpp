/*
 * Passes calls on to the node and its engine, so `node_` must be set before any of these are used.
 */
#include "engine/Component.h"

#include "engine/Engine.h"

Engine& Component::engine() const { return node_->engine(); }

float Component::delta() const {
  const Time& time = engine().time;
  return static_cast<float>(node_->runsOnRealTime() ? time.realDelta : time.delta);
}

RoutineHandle Component::start(Routine routine) { return engine().routines.start(*this, std::move(routine)); }
void Component::stopRoutines() { engine().routines.stopAll(*this); }
