#include "base/Random.h"

#include <bit>

// The random numbers come from the algorithm xoshiro256**. This function fills its state by another one,
// splitmix64.
void Random::reseed(uint64 seed) {
  for (uint64& word : state_) {
    seed += 0x9e3779b97f4a7c15;
    uint64 mixed = (seed ^ (seed >> 30)) * 0xbf58476d1ce4e5b9;
    mixed = (mixed ^ (mixed >> 27)) * 0x94d049bb133111eb;
    word = mixed ^ (mixed >> 31);
  }
}

uint64 Random::next() {
  uint64 result = std::rotl(state_[1] * 5, 7) * 9;
  uint64 shifted = state_[1] << 17;
  state_[2] ^= state_[0];
  state_[3] ^= state_[1];
  state_[1] ^= state_[2];
  state_[0] ^= state_[3];
  state_[2] ^= shifted;
  state_[3] = std::rotl(state_[3], 45);
  return result;
}

double Random::unit() {
  if (!scripted_.empty()) {
    double value = scripted_.front();
    scripted_.pop_front();
    return value;
  }
  return static_cast<double>(next() >> 11) * 0x1.0p-53;
}

int32 Random::range(int32 low, int32 high) {
  if (high <= low) return low;
  return static_cast<int32>(low + static_cast<int64>(unit() * (static_cast<double>(high) - low)));
}
