#include "engine/motion/Particles.h"

#include <algorithm>
#include <cmath>

#include "engine/window/Painter.h"

namespace {
constexpr float longestStep = 1.f / 20;

Vec2 towards(float degrees) {
  float angle = degrees * std::numbers::pi_v<float> / 180;
  return {std::cos(angle), std::sin(angle)};
}

Placement inverse(const Placement& p) {
  float det = p.determinant();
  Placement back{p.d / det, -p.b / det, -p.c / det, p.a / det};
  Vec2 origin = back({p.x, p.y});
  back.x = -origin.x, back.y = -origin.y;
  return back;
}
}  // namespace

Particles::Particles(const Effect* effect, Random& show) : effect_(effect), show_(&show) {
  if (!effect_) return;
  for (const Effect::Emitter& emitter : effect_->emitters()) {
    // Reserves space for the largest number of particles that can fly at the same time.
    float rounds =
        effect_->loops() ? std::ceil(emitter.life.high / std::max(effect_->seconds(), 0.1f)) + 1 : 1;
    float most = static_cast<float>(emitter.count) * rounds + emitter.rate * emitter.life.high + 2;
    sources_.push_back({&emitter, {}, 0});
    sources_.back().flying.reserve(static_cast<std::size_t>(std::min(most, 4000.f)));
  }
}

void Particles::play() {
  clear();
  if (!effect_) return;
  emitting_ = true;
  for (float left = effect_->warm(); left > 0; left -= longestStep) step(std::min(left, longestStep));
}

void Particles::clear() {
  emitting_ = false;
  time_ = 0;
  for (Source& source : sources_) source.flying.clear(), source.due = 0;
}

bool Particles::running() const {
  return emitting_ ||
         std::any_of(sources_.begin(), sources_.end(), [](auto& one) { return !one.flying.empty(); });
}

void Particles::update(float seconds, const Placement& inWorld) {
  place_ = inWorld;
  // After a long pause, at most one second is caught up.
  for (float left = std::min(seconds, 1.f); left > 0; left -= longestStep) step(std::min(left, longestStep));
}

void Particles::step(float seconds) {
  for (Source& source : sources_) {
    const Effect::Emitter& emitter = *source.emitter;
    float slower = std::exp(-emitter.drag * seconds);
    for (Particle& one : source.flying) {
      one.age += seconds;
      one.speed = one.speed * slower;
      one.speed.y += emitter.gravity * seconds;
      one.at += one.speed * seconds;
      one.turn += one.spin * seconds;
    }
    std::erase_if(source.flying, [](const Particle& one) { return one.age >= one.life; });
  }
  if (!emitting_) return;
  float end = time_ + seconds, round = effect_->seconds();
  for (Source& source : sources_) {
    emit(source, time_, end);
    if (effect_->loops() && end >= round) emit(source, 0, end - round);
  }
  time_ = end;
  if (end < round) return;
  if (effect_->loops())
    time_ = end - round;
  else
    emitting_ = false;
}

void Particles::emit(Source& source, float from, float to) {
  const Effect::Emitter& emitter = *source.emitter;
  if (emitter.after >= from && emitter.after < to)
    for (int i = 0; i < emitter.count; ++i) add(source, to - emitter.after);
  float start = std::max(from, emitter.after), end = std::min(to, emitter.after + emitter.lasts);
  if (effect_->loops()) end = std::min(end, effect_->seconds());
  if (end <= start) return;
  source.due += emitter.rate * (end - start);
  for (; source.due >= 1; source.due -= 1) add(source, source.due / emitter.rate);
}

void Particles::add(Source& source, float age) {
  const Effect::Emitter& emitter = *source.emitter;
  if (source.flying.size() == source.flying.capacity()) return;
  Vec2 direction = towards(emitter.direction + any({-emitter.spread / 2, emitter.spread / 2}));
  Particle one;
  one.speed = direction * any(emitter.speed);
  one.at = emitter.at + direction * Vec2{1, emitter.flat} * any(emitter.ring) + one.speed * age;
  one.age = age;
  one.life = any(emitter.life);
  one.turn = any(emitter.turn);
  one.spin = any(emitter.spin);
  one.size = any(emitter.size);
  one.origin = place_;
  source.flying.push_back(one);
}

void Particles::draw(Painter& painter, const Placement& at, float opacity) {
  bool flat = std::abs(place_.determinant()) < 1e-12f;  // invisible because of its scale
  Placement fromWorld = flat ? at : at * inverse(place_);
  for (const Source& source : sources_) {
    const Effect::Emitter& emitter = *source.emitter;
    if (!emitter.sprite || !emitter.sprite->place) continue;
    bool world = emitter.world && !flat;
    for (const Particle& one : source.flying) {
      float part = one.age / one.life;
      auto factor = [part](const std::optional<Curve>& curve) { return curve ? curve->at(part) : 1; };
      float size = one.size / emitter.spriteSize * factor(emitter.grow);
      Color color;
      if (!emitter.colors.empty()) {
        float place = part * static_cast<float>(emitter.colors.size() - 1);
        auto first = std::min(static_cast<std::size_t>(place), emitter.colors.size() - 1);
        const Color &a = emitter.colors[first],
                    &b = emitter.colors[std::min(first + 1, emitter.colors.size() - 1)];
        float t = place - static_cast<float>(first);
        color = {lerp(a.r, b.r, t), lerp(a.g, b.g, t), lerp(a.b, b.b, t), lerp(a.a, b.a, t)};
      }
      color.a *= opacity * factor(emitter.fade);
      if (color.a <= 0) continue;
      float turn = one.turn;
      if (emitter.aimed) turn += std::atan2(one.speed.y, one.speed.x) * 180 / std::numbers::pi_v<float>;
      // Converts from the drawing, where y grows downwards, to the canvas.
      Placement own = Placement::of({one.at.x, -one.at.y}, -turn,
                                    {size * factor(emitter.wide), size * factor(emitter.high)});
      if (emitter.lying) own.b *= emitter.flat, own.d *= emitter.flat;
      painter.sprite(*emitter.sprite, (world ? fromWorld * one.origin : at) * own, emitter.sprite->box(),
                     color, emitter.glow);
    }
  }
}
