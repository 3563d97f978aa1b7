#include "ui/guide/TutorialQuest.h"

#include "engine/Templates.h"
#include "player/quests/QuestState.h"
#include "ui/guide/TutorialQuestPopup.h"
#include "ui/main/Navigation.h"

namespace {

constexpr auto firstQuest = static_cast<int32>(AchievementDataId::TUTORIAL_TYPE_START);
constexpr auto lastQuest = static_cast<int32>(AchievementDataId::TUTORIAL_TYPE_END);
constexpr auto allFinished = static_cast<int32>(AchievementDataId::TUTORIAL_ALL_QUEST_FINISHED);

void showAllClearPopup() { openPopup("TutorialQuestFinished"); }

}  // namespace

void TutorialQuest::created() {
  QuestWidget::created();
  listen(Player::OnTutorialAllCleared, [] { showAllClearPopup(); });
  listen(Player::OnTutorialGetReward, &TutorialQuest::showGuide);
}

void TutorialQuest::started() {
  // If the game was closed before the player claimed the last reward, opens its window again: there is no
  // other way to get it.
  if (isReached(allFinished)) showAllClearPopup();
  update();
  if (int32 quest = player().OngoingTutorialQuestId)
    player().StartTutorial(static_cast<AchievementDataId>(quest));
}

// Opens the guide on the top canvas, because it also has to point to things in windows.
void TutorialQuest::showGuide(AchievementDataId quest) {
  guide_ = PopupManager::Instance->ShowPopup<TutorialQuestPopup>("TutorialQuestPopup", true,
                                                                 PopupManager::CanvasType::Top);
  guide_->Show(quest, node());
}

void TutorialQuest::destroyed() {
  if (guide_) guide_->node().destroy();
}

void TutorialQuest::update() {
  if (player().IsTutorialQuestFinished()) return node().setActive(false);
  QuestWidget::update();
  const AchievementData* quest = shownQuest();
  const bool runs = quest && isRunning(quest->Id);
  player().OngoingTutorialQuestId = runs ? quest->Id : 0;
  if (!quest) return;
  player().CurrentTutorialQuestId = quest->Id;
  if (guide_ && guide_->isShown()) return;
  // Shows the guide if no event has done so: for quests that ask to wear something, for lessons that were
  // completed without the guide or in an earlier session, and for the chest with the reward for time away.
  if (PlayerTutorial::AsksToWear(quest->Id) || (!runs && quest->Id <= TutorialQuestPopup::lastLesson) ||
      engine().findShown("offlineReward"))
    showGuide(static_cast<AchievementDataId>(quest->Id));
}

// Returns the first quest whose reward wasn't claimed. Most earlier quests have no record any more.
const AchievementData* TutorialQuest::findQuest() {
  const auto current = static_cast<int32>(player().GetCurrentTutorialQuestId());
  for (int32 id = firstQuest; id <= lastQuest; ++id) {
    const bool over = store().GetAchievement(id) ? isRewarded(id) : id < current;
    if (const AchievementData* quest = over ? nullptr : tables().GetAchievementData(id, 0)) return quest;
  }
  return nullptr;
}

std::string TutorialQuest::nameOfQuest(const AchievementData& quest) const {
  return GetText(quest.NameAlias);
}

// Quests for wearing something show no count: "Equip a weapon (1/2)" would ask for two weapons.
bool TutorialQuest::showsCount(const AchievementData& quest) const {
  return quest.QuestType != TutorialQuestType::SKILL_EQUIP && !PlayerTutorial::AsksToWear(quest.Id);
}

bool TutorialQuest::claim() { return player().GetTutorialQuestReward(); }

void TutorialQuest::lead(const AchievementData& quest) {
  player().TriggerTutorialQuestEvent(quest.QuestType);
}

COMPONENT(TutorialQuest)
