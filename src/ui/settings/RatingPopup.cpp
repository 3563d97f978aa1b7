#include "ui/settings/RatingPopup.h"

#include "app/PopupManager.h"
#include "engine/Templates.h"
#include "player/PlayerAccess.h"
#include "ui/main/Navigation.h"
#include "ui/settings/Links.h"

namespace {

// When the player is asked for a rating: the first time, the second time and so on. A player who has opened
// the store isn't asked again.
struct Request {
  std::string_view closedWindow;
  int32 quest = 0;  // the guide's quest that the player must have reached
  int32 stage = 0;  // the stage that the player must have reached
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
  if (!allowsMenus(player().Fight.mode)) return;  // the window closed because a challenge has begun
  const Request& request = requests[asked];
  if (request.closedWindow != closedWindow || account().MaxStageNo < request.stage ||
      static_cast<int32>(player().GetCurrentTutorialQuestId()) < request.quest)
    return;
  ++saved.ReviewShowingCount;
  DataGame::Instance->SaveClientStoredData();
  openPopup("RatingPopup");
}
