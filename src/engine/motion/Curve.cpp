#include "engine/motion/Curve.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/ReadNumber.h"

std::vector<std::string_view> splitWords(std::string_view text, std::string_view separators) {
  std::vector<std::string_view> words;
  while (true) {
    std::size_t start = text.find_first_not_of(separators);
    if (start == text.npos) return words;
    std::size_t end = std::min(text.find_first_of(separators, start), text.size());
    words.push_back(text.substr(start, end - start));
    text.remove_prefix(end);
  }
}

std::optional<float> toNumber(std::string_view text) {
  if (text.starts_with('+')) text.remove_prefix(1);
  return readNumber<float>(text);
}

std::optional<Curve> Curve::read(std::string_view text, float rest, float end) {
  Curve curve;
  if (auto words = splitWords(text); !words.empty() && words[0] == "wave") {
    float values[4] = {0, 0, 1, rest};
    if (words.size() < 2 || words.size() > 5) return std::nullopt;
    for (std::size_t i = 1; i < words.size(); ++i) {
      auto value = toNumber(words[i]);
      if (!value) return std::nullopt;
      values[i - 1] = *value;
    }
    curve.swing_ = values[0], curve.phase_ = values[1], curve.middle_ = values[3];
    curve.turnsPerSecond_ = end > 0 ? values[2] / end : 0;
    return curve;
  }

  static constexpr std::string_view ways[] = {"smooth", "line", "in", "out", "back", "bounce", "hold"};
  for (std::string_view part : splitWords(text, ",")) {
    auto words = splitWords(part);
    if (words.size() < 2 || words.size() > 3) return std::nullopt;
    auto time = toNumber(words[0]), value = toNumber(words[1]);
    if (!time || !value || (!curve.keys_.empty() && *time < curve.keys_.back().time)) return std::nullopt;
    Way way = Way::Smooth;
    if (words.size() == 3) {
      auto found = std::find(std::begin(ways), std::end(ways), words[2]);
      if (found == std::end(ways)) return std::nullopt;
      way = static_cast<Way>(found - std::begin(ways));
    }
    curve.keys_.push_back({*time, *value, way});
  }
  if (curve.keys_.empty()) return std::nullopt;
  if (curve.keys_.front().time > 0) curve.keys_.insert(curve.keys_.begin(), {0, rest, Way::Smooth});
  if (curve.keys_.back().time < end) curve.keys_.push_back({end, rest, Way::Smooth});
  return curve;
}

float Curve::pass(Way way, float t) {
  switch (way) {
    case Way::Smooth:
      return t * t * (3 - 2 * t);
    case Way::Line:
      return t;
    case Way::In:
      return t * t;
    case Way::Out:
      return t * (2 - t);
    case Way::Back:
      return 1 + (t - 1) * (t - 1) * (2.7f * (t - 1) + 1.7f);
    case Way::Bounce: {
      if (t < 0.5f) return 4 * t * t;
      float u = t < 0.8f ? (t - 0.65f) / 0.15f : (t - 0.9f) / 0.1f;
      return 1 - (t < 0.8f ? 0.22f : 0.08f) * (1 - u * u);
    }
    case Way::Hold:
      return t < 1 ? 0 : 1;
  }
  return t;
}

float Curve::at(float time) const {
  if (keys_.empty())
    return middle_ + swing_ * std::sin(2 * std::numbers::pi_v<float> * (time * turnsPerSecond_ + phase_));
  std::size_t next = 0;
  while (next < keys_.size() && keys_[next].time <= time) ++next;
  if (next == 0) return keys_.front().value;
  if (next == keys_.size()) return keys_.back().value;
  const Key &from = keys_[next - 1], &to = keys_[next];
  return from.value + (to.value - from.value) * pass(to.way, (time - from.time) / (to.time - from.time));
}
