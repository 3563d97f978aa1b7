#include "player/quests/PlayerTutorial.h"

#include "app/FirebaseCrashInit.h"
#include "player/PlayerAccess.h"
#include "player/quests/QuestState.h"
#include "tables/CommonData.h"

using enum REWARD_STATE;

namespace {

constexpr auto firstQuest = static_cast<int32>(AchievementDataId::TUTORIAL_TYPE_START);
constexpr auto lastQuest = static_cast<int32>(AchievementDataId::TUTORIAL_TYPE_END);
constexpr auto allFinished = static_cast<int32>(AchievementDataId::TUTORIAL_ALL_QUEST_FINISHED);

const AchievementData* rowOf(int32 quest) { return tables().GetAchievementData(quest, 0); }

// Returns the quest that follows this one, or 0 if there is none.
int32 successorOf(int32 quest) {
  for (int32 next = quest + 1; next <= lastQuest; ++next)
    if (const AchievementData* row = rowOf(next)) return row->PrecedingQuest == quest ? next : 0;
  return 0;
}

int32 highestHeld(int32 first, int32 last) {
  for (int32 quest = last; quest >= first; --quest)
    if (store().GetAchievement(quest)) return quest;
  return first;
}

bool asksForWonStage(int32 quest) {
  const AchievementData* row = rowOf(quest);
  return row && row->TargetCount > 0 && account().MaxStageNo >= row->TargetCount;
}

void complete(int32 quest) {
  const int64 progress = player().getAchievementRepeatCount(static_cast<AchievementDataId>(quest));
  player().DoQuest(quest, rowOf(quest)->RepeatCount - progress);
}

void applyAllAdBuffs() {
  for (const AdBuffData& buff : tables().GetAdBuffDatas())
    if (!store().GetItem(ItemType::ADS_BUFF, buff.Id)) player().ApplyAdBuff(buff.Id);
}

// Called when the player has claimed a quest's reward. Usually the guide then leads the player to the next
// quest, but some quests have another effect instead.
void follow(Change& change, int32 quest) {
  using enum AchievementDataId;
  switch (static_cast<AchievementDataId>(quest)) {
    case TUTORIAL_LEVEL_LUCK:
      return applyAllAdBuffs();
    case TUTORIAL_D_SHIELD_ENHANCE:
      if (player().IsContentQuotaOpen(ContentQuotaType::MONSTER_RACE, 1)) break;
      [[fallthrough]];  // the race is closed: complete the quest that asks for it
    case TUTORIAL_DRAW_WEAPON:
    case TUTORIAL_DRAW_SHIELD:
    case TUTORIAL_DRAW_HELMET:
    case TUTORIAL_DRAW_ARMOR:
      return player().DoQuest(quest + 1, 1);
    case TUTORIAL_TYPE_END:
      player().DoQuest(allFinished, 1);
      store().DeleteAchievement(quest);
      change.raise(Player::OnTutorialAllCleared);
      return;
    default:
      break;
  }
  change.raise(Player::OnTutorialGetReward, static_cast<AchievementDataId>(quest + 1));
}

}  // namespace

void PlayerTutorial::prepareTutorialQuests() {
  quests_.clear();
  InvalidateTutorialQuestCache();
  for (const AchievementData& row :
       tables().GetAchievementDatasByType(AchievementType::ACHIEVEMENT_TUTORIAL_QUEST))
    if (row.QuestType != TutorialQuestType::NONE && !AsksToWear(row.Id))
      quests_[row.QuestType].insert(row.Id);
}

void PlayerTutorial::DoTutorialQuests(TutorialQuestType type, int64 count) {
  auto quests = quests_.find(type);
  if (quests == quests_.end() || IsTutorialQuestFinished()) return;
  for (int32 quest : quests->second) player().DoQuest(quest, count);
}

bool PlayerTutorial::IsTutorialQuestFinished() const {
  return store().GetAchievement(allFinished) != nullptr;
}

bool PlayerTutorial::IsPrologueCompleted() const {
  return store().GetAchievement(static_cast<int32>(AchievementDataId::TUTORIAL_CONSTRUCT_FARM)) != nullptr;
}

bool PlayerTutorial::AsksToWear(int32 quest) {
  using enum AchievementDataId;
  const auto id = static_cast<AchievementDataId>(quest);
  return id == TUTORIAL_EQUIP_WEAPON || id == TUTORIAL_EQUIP_SHIELD || id == TUTORIAL_EQUIP_HELMET ||
         id == TUTORIAL_EQUIP_ARMOR;
}

std::string PlayerTutorial::ExtractTutorialCategory(AchievementDataId quest) {
  constexpr std::string_view prefix = "TUTORIAL_";
  std::string name = nameOf(quest);
  // The first and the last quest of a range also have a second name, which ends in _START or _END.
  for (auto [id, known] : members<AchievementDataId>())
    if (id == quest && (name.ends_with("_START") || name.ends_with("_END"))) name = known;
  if (!name.starts_with(prefix)) return name;
  name.erase(0, prefix.size());
  const std::size_t seriesEnd = name.find('_');
  if (seriesEnd == name.npos) return name;
  name.erase(0, seriesEnd + 1);
  const std::size_t last = name.find_last_not_of("0123456789");
  const bool numbered = last != name.npos && last > 0 && last + 1 < name.size() && name[last] == '_';
  return numbered ? name.substr(0, last) : name;
}

AchievementDataId PlayerTutorial::GetCurrentTutorialQuestId() {
  if (current_ == 0) {
    current_ = IsTutorialQuestFinished() ? lastQuest : highestHeld(firstQuest, lastQuest);
    if (int32 next = stateOf(current_) == FINISHED ? successorOf(current_) : 0) current_ = next;
  }
  return static_cast<AchievementDataId>(current_);
}

bool PlayerTutorial::GetTutorialQuestReward() {
  int32 quest = firstQuest;
  while (quest <= lastQuest && !(stateOf(quest) == COMPLETED && rowOf(quest))) ++quest;
  if (quest > lastQuest) quest = allFinished;
  if (stateOf(quest) != COMPLETED || !rowOf(quest)) return false;

  Change change;
  CurrentTutorialQuestType = TutorialQuestType::NONE;  // windows no longer open on the page of this quest
  player().GiveAchievementReward(quest, 1);
  InvalidateTutorialQuestCache();
  if (quest != allFinished) {
    follow(change, quest);
    int32 next = successorOf(quest);
    if (stateOf(quest) == FINISHED && next && store().GetAchievement(next)) store().DeleteAchievement(quest);
  }
  checkLeagueWinAchievement();
  FirebaseEvent::FireBaseEventLog(quest == allFinished ? "tutorial_all_finished"
                                                       : formatText("tutorial{0:D2}", quest % 1000));
  return true;
}

void PlayerTutorial::StartTutorial(AchievementDataId quest) { Player::OnTutorialGetReward(quest); }

void PlayerTutorial::TriggerTutorialQuestEvent(TutorialQuestType type) {
  if (type == TutorialQuestType::MONSTER_RACE &&
      !player().IsContentQuotaOpen(ContentQuotaType::MONSTER_RACE, 1))
    return;
  CurrentTutorialQuestType = type;
  Player::OnTutorialQuestShortcut(type);
}

void PlayerTutorial::migrateExtendedTutorial() {
  if (!IsTutorialQuestFinished()) return;
  for (int32 quest = firstQuest; quest <= lastQuest; ++quest) store().DeleteAchievement(quest);
  InvalidateTutorialQuestCache();
}

void PlayerTutorial::checkLeagueWinAchievement() {
  constexpr auto first = static_cast<int32>(AchievementDataId::RANKER_CHALLENGE_POST_DAEGONG_START);
  constexpr auto last = static_cast<int32>(AchievementDataId::RANKER_CHALLENGE_LEAGUE_WIN_END);
  if (!IsTutorialQuestFinished()) return;
  for (int32 challenge = highestHeld(first, last); challenge <= last; ++challenge)
    if (asksForWonStage(challenge) && isRunning(challenge)) complete(challenge);
}

void PlayerTutorial::AutoCompleteNextTutorialQuests() {
  if (quests_.empty() || IsTutorialQuestFinished()) return;
  auto quest = static_cast<int32>(GetCurrentTutorialQuestId());
  if (!store().GetAchievement(quest)) player().DoQuest(quest, 0);
  if (isRunning(quest) && (asksForWonStage(quest) || ShouldAutoCompleteTutorialQuest(quest))) complete(quest);
  // While the quest's reward isn't claimed, the quests after it are completed too if they ask for stages that
  // the player has already won.
  while (isReached(quest) && asksForWonStage(quest = successorOf(quest))) complete(quest);
}
