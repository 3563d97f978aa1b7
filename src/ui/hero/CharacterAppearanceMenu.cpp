// The hero's hair and face. Changes are free, and are visible on the field at once.
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Image.h"
#include "player/PlayerAccess.h"

namespace {

class CharacterAppearanceMenu : public StackPopup {
  ROW(Style, (Button, button, ""), (Image, image, "Image"), (Node, chosen, "Chosen"))
  ROWS((Style, hairList), (Style, faceList))
  PARTS((Toggle, helmetVisible))

  void created() override {
    helmetVisible->changed = [](bool on) { player().UpdateHelmetVisible(on); };
  }

  void redraw() override {
    const HeroProperty& hero = *player().GetMainHero();
    offer(hairList, tables().GetAppearanceHairList(), hero.AppearanceHair, &Player::UpdateAppearanceHair);
    offer(faceList, tables().GetAppearanceHeadIconList(), hero.AppearanceHead, &Player::UpdateAppearanceHead);
    helmetVisible->setOnSilently(hero.HelmetVisible);
  }

  static void offer(Rows<Style>& list, const std::vector<std::string>& icons, int current,
                    void (PlayerEquipment::*choose)(int16)) {
    list.fill(static_cast<int>(icons.size()), [&](Style& style, int index) {
      style.image->setSprite("UI_Appearance", icons[static_cast<std::size_t>(index)]);
      style.chosen->setActive(index == current);
      style.button->clicked = [=] {
        if (index != current) (player().*choose)(static_cast<int16>(index));
      };
    });
  }
};

}  // namespace

COMPONENT(CharacterAppearanceMenu)
