// Keeps a figure busy: one clip after another, in any order and at changing speeds, hardly ever the same
// twice.
//
//   <figure class="PlayPrologueSkeleton" rig="hero" skin="costume/01 sword/01" clips="idle win attack1"/>
#include <sstream>

#include "engine/Engine.h"
#include "engine/Figure.h"
#include "engine/Templates.h"

namespace {

class PlayPrologueSkeleton : public Component {
 public:
  void shown() override { PlayRandomAnimation(); }
  void frame() override {
    for (const SkeletonEvent& event : figure().skeleton().events())
      if (event.completed()) return PlayRandomAnimation();
  }
  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute != "clips") return false;
    std::istringstream names{std::string(value)};
    for (std::string name; names >> name;) animationNames_.push_back(name);
    return true;
  }

 private:
  Figure& figure() const { return *node().get<Figure>(); }
  void PlayRandomAnimation() {
    if (animationNames_.empty()) return;
    Random& show = engine().show;
    std::string name = lastPlayedAnim_;
    for (int tries = 0; tries < 11 && name == lastPlayedAnim_; ++tries)
      name =
          animationNames_[static_cast<std::size_t>(show.range(0, static_cast<int>(animationNames_.size())))];
    lastPlayedAnim_ = name;
    figure().skeleton().play(name, false, static_cast<float>(show.range(0.8, 1.2)));
  }

  std::vector<std::string> animationNames_;
  std::string lastPlayedAnim_;
};
COMPONENT(PlayPrologueSkeleton)

}  // namespace
