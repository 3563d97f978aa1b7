/*
 * Finds or creates a ranking window and lets it request its data, while the window stays hidden
 * until an answer opens it.
 */
#include "ui/challenge/RankingWindow.h"

#include "engine/Templates.h"

void askForRanking(const std::string& popup, int32 subject) {
  PopupManager& popups = *PopupManager::Instance;
  auto* window = popups.GetPopup<RankingWindow>(popup);
  // False creates the window without showing it.
  if (!window) window = popups.ShowPopup<RankingWindow>(popup, false);
  // A window that still waits isn't asked again, so repeated clicks send one request.
  if (window && !window->isWaiting()) window->request(subject);
}

void RankingWindow::showOwn(std::string_view captionAlias, std::string_view value) {
  myRankText->setAlias(captionAlias);
  myScore->setText(value);
}

COMPONENT(Podium)
