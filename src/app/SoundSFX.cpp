// Plays music and sounds that are set in templates.
#include <sstream>

#include "app/SoundManager.h"
#include "engine/Templates.h"
#include "engine/motion/Figure.h"

// Plays its music when its node is first shown:  <group class="SoundBGM" alias="SOUND_BGM_TOWER"/>
class SoundBGM : public Component {
  void started() override { SoundManager::Instance->PlayBGM(alias_); }
  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute != "alias") return false;
    alias_ = value;
    return true;
  }
  std::string alias_;
};
COMPONENT(SoundBGM)

// Plays a sound each time its node is shown. On a figure, it plays sounds at the events of its clips:
//   <image class="SoundSFX" alias="SOUND_SFX_FANFARE"/>
//   <figure class="SoundSFX" alias="hit=SOUND_SFX_EQUIP land=SOUND_SFX_BUTTON"/>
class SoundSFX : public Component {
  void shown() override {
    if (!node().get<Figure>() && !sounds_.empty()) SoundManager::Instance->PlaySFX(sounds_[0].alias);
  }
  void started() override {
    auto* figure = node().get<Figure>();
    if (!figure) return;
    listen(figure->skeleton().happened, [this](const SkeletonEvent& event) {
      for (const Sound& sound : sounds_)
        if (!event.completed() && sound.event == event.name) SoundManager::Instance->PlaySFX(sound.alias);
    });
  }
  bool set(std::string_view attribute, std::string_view value) override {
    if (attribute != "alias") return false;
    std::istringstream words{std::string(value)};
    for (std::string word; words >> word;) {
      std::size_t sign = word.find('=');
      sounds_.push_back({word.substr(0, sign == word.npos ? 0 : sign), word.substr(sign + 1)});
    }
    return true;
  }

  struct Sound {
    std::string event, alias;
  };
  std::vector<Sound> sounds_;
};
COMPONENT(SoundSFX)
