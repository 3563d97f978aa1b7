// Lets a figure play one clip after another, in random order and at random speeds.
//
//   <figure class="PlayPrologueSkeleton" rig="hero" costume="3" clips="idle win attack1" speeds=".8,1.2"/>
#include "app/DataGame.h"
#include "engine/Attributes.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/motion/Figure.h"

namespace {

class PlayPrologueSkeleton : public Component {
 public:
  void started() override {
    auto tables = DataGame::Instance->CommonData();
    const CostumeData* costume = costumeId_ > 0 ? tables->GetCostumeData(costumeId_) : nullptr;
    auto skin = [&](std::string CostumeData::*part, std::string_view usual) {
      return costume && !(costume->*part).empty() ? std::string_view(costume->*part) : usual;
    };
    figure().skeleton().wear({skin(&CostumeData::Body, "costume/01"), skin(&CostumeData::Shield, "shield/01"),
                              skin(&CostumeData::OneHandWeapon, "sword/01")});
  }
  void shown() override { PlayRandomAnimation(); }
  void frame() override {
    for (const SkeletonEvent& event : figure().skeleton().events())
      if (event.completed()) return PlayRandomAnimation();
  }
  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute == "clips")
      for (std::string_view name : splitWords(value)) animationNames_.emplace_back(name);
    else if (attribute == "costume")
      costumeId_ = static_cast<int32>(numberOf(value));
    else if (attribute == "speeds")
      speeds_ = pairOf(value);
    else
      return false;
    return true;
  }

 private:
  Figure& figure() const { return *node().get<Figure>(); }
  void PlayRandomAnimation() {
    if (animationNames_.empty()) return;
    Random& show = engine().visualRandom;
    std::string name = lastPlayedAnim_;
    for (int tries = 0; tries < 11 && name == lastPlayedAnim_; ++tries)
      name =
          animationNames_[static_cast<std::size_t>(show.range(0, static_cast<int>(animationNames_.size())))];
    lastPlayedAnim_ = name;
    figure().skeleton().play(name, false,
                             static_cast<float>(show.range(double(speeds_.x), double(speeds_.y))));
  }

  int32 costumeId_ = 0;
  Vec2 speeds_{0.8f, 1.2f};
  std::vector<std::string> animationNames_;
  std::string lastPlayedAnim_;
};
COMPONENT(PlayPrologueSkeleton)

}  // namespace
