#include "ui/guide/DialoguePopup.h"

#include <algorithm>
#include <optional>

#include "app/DataGame.h"
#include "app/PopupManager.h"
#include "app/SoundManager.h"
#include "battle/Battle.h"
#include "engine/Templates.h"

namespace {

constexpr float fadeDuration = 1;
// The box still takes taps while it fades out, because a tap too many would open what is below it.
constexpr float fadeOutDuration = 0.3f;

struct Talk {
  DialogueType type;
  const char* alias;  // {0} is the number of the line, {1} the league
  int lines;
  std::optional<Reserved::Bool> heard = {};  // set and saved when the dialogue ends
  bool praise = false;
};
constexpr Talk talks[] = {
    {DialogueType::PROLOGUE, "TEXT_NPC_PROLOGUE_TAKL_{0}", 4, Reserved::PrologueTalkOver},
    {DialogueType::FIRST_PLACE, "TEXT_LEAGUE_{1}_ACHIEVED_FIRST", 1, {}, true},
    {DialogueType::PROMOTED, "TEXT_LEAGUE_{1}_PROMETED", 1, {}, true},
    {DialogueType::HUNTING_GROUND, "TEXT_NPC_HUNTING_GROUND_TAKL_{0}", 2, Reserved::HuntingGroundTalkOver},
};

const Talk* talkOf(DialogueType type) {
  const Talk* talk = std::ranges::find(talks, type, &Talk::type);
  return talk == std::end(talks) ? nullptr : talk;
}

}  // namespace

void DialoguePopup::Show(DialogueType type, int subIndex, float delay) {
  if (!talkOf(type)) return;  // Ella has no lines for the other types
  auto* box = PopupManager::Instance->ShowPopup<DialoguePopup>("DialoguePopup");
  box->queue_.push_back({type, subIndex, delay});
  if (box->queue_.size() == 1) box->begin();
}

void DialoguePopup::created() {
  btnAction->clicked = [this] { touchAction(); };
  listen(Battle::OnBattleReady, &DialoguePopup::dropPraise);
}

void DialoguePopup::dropPraise() {
  if (queue_.empty() || Battle::Instance->BattleContentsType() == BattleContentsType::HUNTING) return;
  const bool speaks = !talkOf(queue_.front().type)->praise;
  std::erase_if(queue_, [](const ShowRequest& request) { return talkOf(request.type)->praise; });
  if (!speaks) goOn();
}

void DialoguePopup::begin() {
  line_ = 0;
  fadedIn_ = -std::max(queue_.front().delay, 0.f);
  node().opacity = 0;
  next->setActive(false);
  showLine();
}

void DialoguePopup::showLine() {
  const ShowRequest& request = queue_.front();
  text->setText(GetText(formatText(talkOf(request.type)->alias, line_, request.subIndex)));
}

void DialoguePopup::frame() {
  const bool isOver = queue_.empty();
  fadedIn_ += isOver ? -delta() * fadeDuration / fadeOutDuration : delta();
  fadedIn_ = std::min(fadedIn_, fadeDuration);
  node().opacity = std::max(fadedIn_, 0.f) / fadeDuration;
  next->setActive(!isOver && fadedIn_ >= fadeDuration);
  if (isOver && fadedIn_ <= 0) node().setActive(false);
}

void DialoguePopup::touchAction() {
  if (queue_.empty() || fadedIn_ < fadeDuration) return;
  SoundManager::Instance->PlaySFX("SOUND_SFX_BUTTON");
  const Talk& talk = *talkOf(queue_.front().type);
  if (++line_ < talk.lines) return showLine();

  DataGame& game = *DataGame::Instance;
  if (talk.heard && !std::exchange(game.clientStoredData.ReservedBoolValues[*talk.heard], true))
    game.SaveClientStoredData();
  queue_.pop_front();
  goOn();
}

void DialoguePopup::goOn() {
  if (!queue_.empty()) begin();
}

COMPONENT(DialoguePopup)
