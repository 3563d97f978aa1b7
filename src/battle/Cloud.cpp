// A cloud that moves across the sky and comes back on the left. Its position is in world units.
//
//   <image class="Cloud" seconds="60" .../>   for one whole pass
#include "engine/Attributes.h"
#include "engine/Templates.h"

namespace {

constexpr float leftEnd = -28, rightEnd = 18, band = rightEnd - leftEnd;

class Cloud : public Component {
 public:
  void frame() override {
    float& x = node().position.x;
    x += band * delta() / duration_;
    if (x >= rightEnd) x -= band;
  }

  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute != "seconds") return false;
    duration_ = numberOf(value);
    return true;
  }

 private:
  float duration_ = 60;
};

COMPONENT(Cloud)

}  // namespace
