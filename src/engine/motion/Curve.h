// A value that changes over time, as a person writes it into a clip or an effect.
//
//   "0 -20, .12 60 out, .3 0"   keys: second, value and how it gets there: smooth (when nothing is said),
//                               line, in (slowly off), out (slowly in), back (a little too far first),
//                               bounce, hold (stays, then jumps)
//   "wave 12 .25 2 5"           swings: 12 to both sides, begun at a quarter, twice in the whole time, about
//   5
//
// Where no key stands at the start or the end, the value is at rest there.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

class Curve {
 public:
  // Nothing when the text can't be understood.
  static std::optional<Curve> read(std::string_view text, float rest, float end);
  float at(float time) const;

 private:
  enum class Way { Smooth, Line, In, Out, Back, Bounce, Hold };
  static float pass(Way way, float part);
  struct Key {
    float time, value;
    Way way;
  };
  std::vector<Key> keys_;
  float swing_ = 0, phase_ = 0, turnsPerSecond_ = 0, middle_ = 0;  // a wave, when there are no keys
};

// Words between any of the separators; empty ones are left out.
std::vector<std::string_view> splitWords(std::string_view text, std::string_view separators = " \t\n\r");
// Nothing unless the whole text is a finite number.
std::optional<float> toNumber(std::string_view text);
