// The goddess says a few lines. Each tap shows the next one.
#pragma once

#include "app/PopupManager.h"
#include "engine/motion/Tween.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "ui/guide/DialoguePopup.h"

class SummonerDialoguePopup : public NonStackPopup {
 public:
  // Shows her greeting, or what she says about her dress.
  static void Show(DialogueType type);

  void created() override;
  void started() override;
  void hidden() override { fade_.complete(); }

 private:
  PARTS((Button, btnAction), (Label, text))

  void touchAction();

  std::vector<std::string> lines_;  // aliases of texts
  std::size_t said_ = 0;
  Tween fade_;
};
