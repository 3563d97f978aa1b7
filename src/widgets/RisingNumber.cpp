// A number over the fight. It begins above those that are in its way, and rises.
//
//   <text class="RisingNumber" share=".8" .../>   how large it is drawn
#include "engine/Attributes.h"
#include "engine/Templates.h"

namespace {

constexpr Vec2 room{130, 38};  // that one takes
constexpr int mostInAPile = 5;
constexpr float riseSpeed = 120;

class RisingNumber : public Component {
 public:
  void shown() override { placed_ = false; }

  // Not before now does it stand where it belongs.
  void lateFrame() override {
    if (placed_) {
      node().position.y += riseSpeed * delta();
      return;
    }
    for (int i = 1; i < mostInAPile && isCovered(); ++i) node().position.y += room.y;
    node().squeeze = share_;
    placed_ = true;
  }

  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute != "share") return false;
    share_ = numberOf(value);
    return true;
  }

 private:
  bool isCovered() const {
    for (const Node* other : node().parent()->children()) {
      Vec2 gap = other->position - node().position;
      if (std::abs(gap.x) >= room.x || std::abs(gap.y) >= room.y - 1 || other->opacity < 0.5f) continue;
      if (const auto* number = other->get<RisingNumber>(); number && number->placed_) return true;
    }
    return false;
  }

  float share_ = 1;
  bool placed_ = false;
};

COMPONENT(RisingNumber)

}  // namespace
