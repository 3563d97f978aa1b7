// The gallery's pages "Scenes", "Popups" and "Sounds".
#include "app/DataGame.h"
#include "app/HelpPopup.h"
#include "app/Popup.h"
#include "app/ResourceManager.h"
#include "app/SoundManager.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "widgets/AnimationController.h"
#include "widgets/CameraMover.h"
#include "widgets/FloatingTexts.h"
#include "widgets/UIDragZoom.h"
#include "widgets/UIOnlyOneEvent.h"
#include "widgets/UIPointerEvent.h"

namespace {

// The buttons act directly on the map, the controller and the traveller. The page keeps no state
// of its own: the traveller's target decides which way the next trip goes.
class GalleryScenes : public View {
  PARTS((UIDragZoom, map), (Button, zoomIn), (Button, zoomOut), (AnimationController, together),
        (Button, play), (CameraMover, traveller), (Button, travel))

  void created() override {
    zoomIn->clicked = [this] { map->ZoomIn(2.5f); };
    // The amount is negative here and positive for ZoomIn.
    zoomOut->clicked = [this] { map->ZoomOut(-2.5f); };
    play->clicked = [this] { together->Play(); };
    // A tap during a move is ignored, so the target can't flip halfway. Otherwise "east" becomes
    // "west", and any other value, even an empty one, becomes "east". The target is set before the
    // move starts.
    travel->clicked = [this] {
      if (traveller->isMoving()) return;
      traveller->target = traveller->target == "east" ? "west" : "east";
      traveller->StartMove();
    };
  }
};
COMPONENT(GalleryScenes)

class GalleryMessages : public View {
  PARTS((Button, toast), (Button, brightToast), (Button, dialog), (Button, confirm), (Button, announce),
        (Button, help), (Button, floatingText), (Button, floatingIcon), (UIPointerEvent, pad),
        (Label, padText), (UIOnlyOneEvent, guided), (Button, lead), (Button, onlyOne))

  static void tell(std::string_view alias) { Popup::Notification(GetText(alias)); }

  void created() override {
    toast->clicked = [] { tell("TEXT_CLOUD_SAVE_SUCCESS"); };
    brightToast->clicked = [] { Popup::Notification(GetText("TEXT_COMPLETED"), 2.5, true); };
    dialog->clicked = [] {
      Popup::ShowOKCancel({.title = GetText("TEXT_APP_CLOSE_TITLE"),
                           .content = GetText("TEXT_APP_CLOSE_DESC"),
                           .onOK = [] { tell("TEXT_OK"); },
                           .onCancel = [] { tell("TEXT_CANCEL"); }});
    };
    confirm->clicked = [] { Popup::Confirm(GetText("TEXT_APP_CLOSE_DESC"), [] { tell("TEXT_OK"); }); };
    announce->clicked = [] { Popup::Announce(GetText("TEXT_CLOUD_SAVE_SUCCESS"), [] { tell("TEXT_OK"); }); };
    help->clicked = [] {
      // The popup gets its data only after ShowPopup has returned it.
      PopupManager::Instance->ShowPopup<HelpPopup>("HelpPopup", true, PopupManager::CanvasType::Top)
          ->SetData("duel");
    };
    floatingText->clicked = [this] {
      TextNotify(GetText("TEXT_LEVEL_UP"), floatingText->node().canvasPosition());
    };
    floatingIcon->clicked = [this] {
      SpriteNotify(ResourceManager::Instance->GetSpriteFromAtlas("UI_Common", "star"),
                   floatingIcon->node().canvasPosition(), {120, 120});
    };

    // Each new press starts again from 0. onPressed adds 1 before it writes, so its first call
    // shows 1 and its third shows 3.
    listen(pad->onDown, [this] { held_ = 0; });
    listen(pad->onPressed, [this] { padText->setText(formatText("Held for {0} frames", ++held_)); });
    lead->clicked = [this] { guided->Init(&onlyOne->node()); };
    // The order matters: off and then on leaves the node active, while the reverse would leave it
    // off.
    onlyOne->clicked = [this] {
      guided->node().setActive(false);
      guided->node().setActive(true);
    };
  }

  int held_ = 0;
};
COMPONENT(GalleryMessages)

class GallerySounds : public View {
  ROW(Sound, (Button, button, ""), (Label, name, "Text"))
  ROWS((Sound, sounds))
  PARTS((Button, silence))

  void created() override {
    sounds.fill(DataGame::Instance->CommonData()->GetSounds(), [](Sound& row, const SoundData& sound) {
      // Drops everything up to the first underscore: "SOUND_BGM_X" is shown as "BGM_X". Without an
      // underscore, find returns npos, adding 1 wraps to 0, and the whole alias is shown.
      row.name->setText(sound.Alias.substr(sound.Alias.find('_') + 1));
      // The handler keeps its own alias, because the parameter `sound` is gone by the time the
      // button is tapped.
      row.button->clicked = [alias = sound.Alias] {
        SoundManager& manager = *SoundManager::Instance;
        // The prefix alone decides between music and effect. An alias with any other beginning is
        // played as an effect.
        if (alias.starts_with("SOUND_BGM"))
          manager.PlayBGM(alias);
        else
          manager.PlaySFX(alias);
      };
    });
    silence->clicked = [] { SoundManager::Instance->StopBGM(); };
  }
};
COMPONENT(GallerySounds)

}  // namespace
