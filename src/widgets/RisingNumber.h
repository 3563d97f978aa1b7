// Numbers and words over the fight, laid out so that each can be read. One begins at the free place nearest
// to where it was put, and rises. Only a few of a kind are seen at a time: the old and the small give way,
// and what many suffer at once is said once. What hardly counts beside the strongest in sight is small and
// grey.
//
//   <group name="Canvas Nearest" class="NumberRoom"/>     what they hang under
//   <text class="RisingNumber" .../>                      begin(look, value) comes before it is first seen
#pragma once

#include <optional>
#include <vector>

#include "engine/Node.h"

// Where numbers may stand, in the units of its node. The battle keeps it up to date.
class NumberRoom : public Component {
 public:
  Rect area{-540, -960, 1080, 1920};
  Rect hero;        // stays free
  float scale = 1;  // of letters; when they are smaller, there is no room for what hardly counts

  bool coversHero(const Rect& box) const;
};

class RisingNumber : public Component {
 public:
  enum class Kind { Dealt, Taken, Word };
  struct Look {
    Kind kind;
    Color color;
    float size;  // of the letters; of what its font grows beyond the usual, a part is added
  };
  static constexpr float usualFont = 50;

  void begin(const Look& look, double value = 0);
  void fadeAway();  // it hardly counts
  // What it covers once it has settled; nothing when it has given way.
  std::optional<Rect> box() const;

  void frame() override;
  void lateFrame() override;

 private:
  void fit();  // to its size of this moment
  void place();
  void compareWith(const std::vector<RisingNumber*>& others);
  void yieldTo(double stronger);
  std::vector<RisingNumber*> others() const;
  const NumberRoom& room() const;
  bool makeRoomAmong(const std::vector<RisingNumber*>& others);
  void giveWay();

  Look look_{};
  double value_ = 0;
  bool slight_ = false, gaveWay_ = false;
  float share_ = 1;           // of its look's size
  float age_ = 0;             // seconds
  std::optional<Vec2> size_;  // once it is placed
};
