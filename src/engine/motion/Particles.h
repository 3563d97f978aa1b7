// An effect that plays. It takes its memory when it is made and none while it runs.
#pragma once

#include <vector>

#include "base/Random.h"
#include "engine/motion/Effect.h"

class Painter;

class Particles {
 public:
  // `show` is the random stream for what is only seen.
  Particles(const Effect* effect, Random& show);

  void play();   // from the start; what still flies is gone
  void clear();  // all gone at once
  bool running() const;

  // `inWorld` is where the effect stands in the world, which does not move with the camera.
  void update(float seconds, const Placement& inWorld = {});
  void draw(Painter& painter, const Placement& at, float opacity = 1);

 private:
  struct Particle {
    Vec2 at, speed;
    float age, life, turn, spin, size;
    Placement origin;  // of those that stay behind: where the effect was
  };
  struct Source {
    const Effect::Emitter* emitter;
    std::vector<Particle> flying;
    float due = 0;  // part of the next one that is thrown out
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
