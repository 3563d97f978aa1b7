// Tells the story before the first game on this device.
#include "app/DataGame.h"
#include "app/SceneUtil.h"
#include "app/SoundManager.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/View.h"
#include "engine/motion/Figure.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "widgets/CameraMover.h"

class CanvasPrologue : public View {
  PARTS((Figure, story), (Label, caption), (CameraMover, stage), (Button, btnSkip))

  void created() override {
    btnSkip->clicked = [this] { goToMain(); };
    btnSkip->node().setActive(false);
  }

  void started() override {
    listen(story->skeleton().happened, &CanvasPrologue::tell);
    story->skeleton().play(clip(DataGame::Instance->clientStoredData.Language), false);
    start(StartPrologueSequence());
    SoundManager::Instance->PlayBGM("SOUND_BGM_PROLOGUE");
  }

  // The events of the clip set the caption and fade things in or out.
  void tell(const SkeletonEvent& event) {
    if (event.name == "line") caption->setAlias(event.text);
    Node* thing = event.name == "show" || event.name == "hide" ? node().find(event.text) : nullptr;
    if (thing) engine().tweens.play(fadeTo(*thing, event.name == "show" ? 1 : 0, 2));
  }

  static const char* clip(Language language) {
    switch (language) {
      case Language::KOREAN:
        return "Kr";
      case Language::JAPANESE:
        return "Jpn";
      case Language::CHINESE_SIMPLIFIED:
        return "Ch_sim";
      case Language::CHINESE_TRADITIONAL:
        return "Ch_tra";
      default:
        return "Eng";
    }
  }

  Routine StartPrologueSequence() {
    stage->StartMove();
    co_await seconds(1);
    btnSkip->node().setActive(true);
    co_await seconds(19.5);
    goToMain();
  }

  void goToMain() {
    if (!btnSkip->interactable()) return;
    btnSkip->setInteractable(false);
    SceneUtil::Loading("Main", true);
  }
};
COMPONENT(CanvasPrologue)
