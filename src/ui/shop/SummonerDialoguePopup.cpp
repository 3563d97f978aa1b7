#include "ui/shop/SummonerDialoguePopup.h"

#include "app/DataGame.h"
#include "base/Format.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "ui/shop/Goddess.h"

void SummonerDialoguePopup::Show(DialogueType type) {
  auto* box = PopupManager::Instance->ShowPopup<SummonerDialoguePopup>("SummonerDialoguePopup", true,
                                                                       PopupManager::CanvasType::Top);
  if (type == DialogueType::SUMMONER_GREETINGS)
    box->lines_ = {"TEXT_SUMMONER_GREETINGS_0", "TEXT_SUMMONER_GREETINGS_1", "TEXT_SUMMONER_GREETINGS_2"};
  else
    box->lines_ = {formatText("TEXT_SUMMONER_COSTUME_{0}", Goddess::chosenGown())};
  box->said_ = 0;
  box->touchAction();
}

void SummonerDialoguePopup::created() {
  btnAction->clicked = [this] { touchAction(); };
}

// The goddess fades in slowly if `SummonerGreeted` isn't set yet. Taps already count during that time.
void SummonerDialoguePopup::started() {
  constexpr double fadeSeconds = 1.2;
  if (DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::SummonerGreeted]) return;
  node().opacity = 0;
  fade_ = engine().tweens.play(fadeTo(node(), 1, fadeSeconds));
}

void SummonerDialoguePopup::touchAction() {
  if (said_ == lines_.size()) return Hide();
  text->setAlias(lines_[said_++]);
}

COMPONENT(SummonerDialoguePopup)
