// Lets the clips of a figure play sounds and start other clips:
//
//   <figure class="SpriteAnimation" rig="..." sounds="SOUND_SFX_HIT SOUND_SFX_MAGIC"/>
//
// These events are in the rig's clips. The first plays sound 1 of the list, counted from 0; the second starts
// the clip "idle":
//
//   <event at=".2" name="soundeffect" number="1"/>  <event at="1" name="Aniwa" text="idle"/>
#include "app/SoundManager.h"
#include "engine/Templates.h"
#include "engine/motion/Figure.h"

namespace {

class SpriteAnimation : public Component {
  void started() override {
    Skeleton& skeleton = node().get<Figure>()->skeleton();
    listen(skeleton.happened, [this, &skeleton](const SkeletonEvent& event) {
      auto sound = static_cast<std::size_t>(event.number);
      if (event.name == "soundeffect" && sound < sounds_.size())
        SoundManager::Instance->PlaySFX(sounds_[sound]);
      if (event.name == "Aniwa") skeleton.play(event.text, false);
    });
  }
  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute != "sounds") return false;
    for (std::string_view alias : splitWords(value)) sounds_.emplace_back(alias);
    return true;
  }

  std::vector<std::string> sounds_;
};
COMPONENT(SpriteAnimation)

}  // namespace
