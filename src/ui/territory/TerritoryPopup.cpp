#include "app/DataGame.h"
#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "ui/guide/DialoguePopup.h"

// The player's lands. Their keeper greets him on his first visit; the daily gifts begin with that.
class TerritoryPopup : public StackPopup {
  void created() override {
    if (!DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::PrologueTalkOver])
      DialoguePopup::Show(DialogueType::PROLOGUE);
  }
};

COMPONENT(TerritoryPopup)
