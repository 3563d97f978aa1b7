// The settings: sound, effects, the account, and saving the game to the cloud or loading it from there.
#pragma once

#include "app/PopupManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"

class SettingPopup : public StackPopup {
 public:
  void CloudSave() { transfer(CloudType::SAVE); }
  void CloudLoad() { transfer(CloudType::LOAD); }
  void SingInOut();
  void DeleteCharacter();  // its button is hidden

  void created() override;

 protected:
  void redraw() override;

 private:
  enum class CloudType { NONE, SAVE, LOAD };

  PARTS((Node, bgm), (Node, soundFx), (Node, pushAlarm), (Node, skillEffect), (Node, battleEffect))
  PARTS((Button, attendance), (Button, language), (Button, country), (Button, coupon), (Button, notices),
        (Button, leaderboards), (Button, achievements), (Button, goToSns), (Button, contactUs),
        (Button, ourGames), (Button, signIn), (Button, deleteCharacter))
  PARTS((Button, saveId), (Button, loadId), (Button, resetBtn), (Label, foot))

  void bindSettings();
  void bindMenu();
  void transfer(CloudType type);  // offers to sign in first, if needed
  void ConnectSocial();
  Routine ProcSelectCloudAction();
  void runCloudAction();
  void countResetTouch();

  CloudType cloudType_ = CloudType::NONE;  // the action that waits for signing in
  int resetTouchCount_ = 0;
};
