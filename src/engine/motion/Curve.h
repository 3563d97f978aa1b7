// A value that changes over time, as it is written in a clip or an effect.
//
//   "0 -20, .12 60 out, .3 0"   keys: second, value and how to get there: smooth (the default), line,
//                               in (starts slowly), out (ends slowly), back (first a little too far),
//                               bounce, hold (stays, then jumps)
//   "wave 12 .25 2 5"           a wave: 12 to both sides of the value 5, starting at a quarter of a swing,
//                               with two swings from the start to the end of the curve
//
// If there is no key at the start or at the end, the curve begins or ends at the value `rest`.
#pragma once

#include <optional>
#include <string_view>
#include <vector>

class Curve {
 public:
  // Returns the curve that the text describes, or nothing if the text isn't a curve.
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
  float swing_ = 0, phase_ = 0, turnsPerSecond_ = 0, middle_ = 0;  // a wave, if there are no keys
};

// Returns the words between any of the separators, without empty ones.
std::vector<std::string_view> splitWords(std::string_view text, std::string_view separators = " \t\n\r");
// Returns nothing unless the whole text is a finite number.
std::optional<float> toNumber(std::string_view text);
