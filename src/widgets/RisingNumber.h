// Numbers and words above the fight, placed so that each can be read. A number starts at a free place near
// its point, and rises. Only a few of each kind are shown at a time: a new number replaces an old or smaller
// one. Equal numbers in quick succession are shown once. A number that is tiny compared to the largest one is
// small and grey.
//
//   <group name="Canvas Nearest" class="NumberRoom"/>     their parent
//   <text class="RisingNumber" .../>                      call begin(look, value) each time it appears
#pragma once

#include <optional>
#include <vector>

#include "engine/Node.h"

// The area for numbers, in the units of its node. The battle keeps it up to date.
class NumberRoom : public Component {
 public:
  Rect area{-540, -960, 1080, 1920};
  Rect hero;        // no number covers this
  float scale = 1;  // of the letters; if it is below 1, tiny numbers aren't shown

  bool coversHero(const Rect& box) const;
};

class RisingNumber : public Component {
 public:
  enum class Kind { Dealt, Taken, Word };
  struct Look {
    Kind kind;
    Color color;
    float size;  // of the letters; they grow a little if the label's font is above usualFont
  };
  static constexpr float usualFont = 50;

  void begin(const Look& look, double value = 0);
  void fadeAway();  // makes the number small and grey
  // Returns the area that the number covers, or nothing if it isn't visible.
  std::optional<Rect> box() const;

  void frame() override;
  void lateFrame() override;

 private:
  void fit();  // sets the letter size and the visibility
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
  float share_ = 1;           // part of the look's letter size that is used
  float age_ = 0;             // seconds
  std::optional<Vec2> size_;  // width and height; empty until place() has run
};
