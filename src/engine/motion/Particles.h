// Plays an effect. All its memory is allocated when the object is created, none while the effect is playing.
#pragma once

#include <vector>

#include "base/Random.h"
#include "engine/motion/Effect.h"

class Painter;

class Particles {
 public:
  // `show` is the source of random numbers for visual effects.
  Particles(const Effect* effect, Random& show);

  void play();   // starts again and removes what is still flying
  void clear();  // removes everything at once
  bool running() const;

  // `inWorld` is the effect's placement now. Particles of an emitter with `world` stay at the placement that
  // the effect had when they were created.
  void update(float seconds, const Placement& inWorld = {});
  void draw(Painter& painter, const Placement& at, float opacity = 1);

 private:
  struct Particle {
    Vec2 at, speed;
    float age, life, turn, spin, size;
    Placement origin;  // for particles that don't move with the effect: where the effect was
  };
  struct Source {
    const Effect::Emitter* emitter;
    std::vector<Particle> flying;
    float due = 0;  // how much of the next particle is due, from 0 to 1
  };
  void step(float seconds);
  void emit(Source& source, float from, float to);
  void add(Source& source, float age);
  float any(Effect::Span span) {
    return span.low + (span.high - span.low) * static_cast<float>(show_->unit());
  }

  const Effect* effect_;
  Random* show_;
  std::vector<Source> sources_;
  Placement place_;
  float time_ = 0;
  bool emitting_ = false;
};
