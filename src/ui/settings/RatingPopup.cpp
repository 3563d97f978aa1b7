#include "ui/settings/RatingPopup.h"

#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "player/Rules.h"
#include "ui/main/Navigation.h"
#include "ui/settings/Links.h"

namespace {

// One after the other. Who has gone to the store is never asked again.
struct Request {
  std::string_view closedWindow;
  int32 quest = 0;  // of the guide, that the player has come to
  int32 stage = 0;  // that he has reached
};
constexpr Request requests[] = {
    {.closedWindow = "CharacterInfo", .quest = 2051},
    {.closedWindow = "EventPopup", .stage = 100},
    {.closedWindow = "EventPopup", .stage = 200},
};

class RatingPopup : public StackPopup {
  PARTS((Button, confirmBtn), (Button, exitBtn))

  void created() override {
    confirmBtn->clicked = [] {
      DataGame::Instance->clientStoredData.ReviewOk = true;
      DataGame::Instance->SaveClientStoredData();
      Application::OpenURL(Application::addresses().storePage);
    };
    exitBtn->clicked = [this] { Hide(); };
  }
};

}  // namespace

COMPONENT(RatingPopup)

void askForRating(std::string_view closedWindow) {
  ClientStoredData& saved = DataGame::Instance->clientStoredData;
  const auto asked = static_cast<std::size_t>(saved.ReviewShowingCount);
  if (saved.ReviewOk || asked >= std::size(requests) || Application::addresses().storePage.empty()) return;
  if (!allowsMenus(player().Fight.mode)) return;  // a challenge has closed it
  const Request& request = requests[asked];
  if (request.closedWindow != closedWindow || account().MaxStageNo < request.stage ||
      static_cast<int32>(player().GetCurrentTutorialQuestId()) < request.quest)
    return;
  ++saved.ReviewShowingCount;
  DataGame::Instance->SaveClientStoredData();
  openPopup("RatingPopup");
}
