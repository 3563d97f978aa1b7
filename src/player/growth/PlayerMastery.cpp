#include "player/growth/PlayerMastery.h"

#include "player/growth/Levels.h"
#include "tables/CommonData.h"

namespace {

constexpr int32 decks = 3;

int32 levelsOf(int32 deck, int32 group) {
  int32 sum = 0;
  for (const MasteryData& node : tables().GetMasteryDatas(group))
    sum += std::max(levelOf(store().GetMastery(deck, group, node.Id)), 0);
  return sum;
}
int32 levelsOf(int32 deck) {
  int32 sum = 0;
  for (int32 group = 1; group <= tables().GetMasteryCount(); ++group) sum += levelsOf(deck, group);
  return sum;
}

}  // namespace

int32 masteryPointsOf(int32 deck) {
  const UserProperty& user = account();
  return deck == 0 ? user.MasteryPoint1 : deck == 1 ? user.MasteryPoint2 : deck == 2 ? user.MasteryPoint3 : 0;
}

bool isMasteryOpen(const MasteryData& node) {
  return node.PrecedingGroupId < 1 ||
         levelsOf(account().MasteryDeckIndex, node.PrecedingGroupId) >= node.PrecedingGroupLevel;
}

int32 PlayerMastery::GetCurrentMasteryPoint() const { return masteryPointsOf(account().MasteryDeckIndex); }

int32 PlayerMastery::GetCurrentTotalMasteryPoint() const {
  int32 most = 0;
  for (int32 deck = 0; deck < decks; ++deck) most = std::max(most, masteryPointsOf(deck) + levelsOf(deck));
  return most;
}

void PlayerMastery::UpdateMasteryDeck(int32 deckIndex) {
  if (deckIndex < 0 || deckIndex >= decks) return;
  store().UpdateMasteryDeckIndex(static_cast<uint8>(deckIndex));
  store().SaveCurrentPresetConfig();
  Change().recount().raise(Player::OnMasteryAbilityChanged);
}

bool PlayerMastery::LevelUpMastery(int32 groupId, int32 dataId, bool maxTry) {
  const MasteryData* node = tables().GetMasteryData(groupId, dataId);
  if (!node) return false;
  const int32 deck = account().MasteryDeckIndex, points = GetCurrentMasteryPoint();
  if (points < 1) {
    toast("TEXT_NOTIFICATION_MASTERY_POINT_NOT_ENOUGH");
    return false;
  }
  if (!isMasteryOpen(*node)) {
    toast("TEXT_PREVIOUS_MASTERY_LEVEL_INSUFFICIENT");
    return false;
  }
  auto own = store().GetMastery(deck, groupId, dataId);
  const int32 level = levelOf(own);
  const int32 levels = std::clamp(node->MaxLevel - level, 0, maxTry ? points : 1);
  if (!own)
    store().AddMastery(std::make_shared<MasteryProperty>(
        MasteryProperty{player().UserNo(), static_cast<uint8>(deck), static_cast<int16>(groupId),
                        static_cast<int16>(dataId), 0}));
  store().UpdateMasteryPoint(deck, -levels);
  store().UpdateMasteryLevel(deck, groupId, dataId, level + levels);
  Change change;
  if (levels > 0) change.tutorial(TutorialQuestType::MASTERY, levels);
  change.recount().raise(Player::OnMasteryAbilityChanged).raise(Player::OnMasteryPointChanged);
  return true;
}

Price PlayerMastery::GetMasteryResetPrice() const {
  return diamonds(tables().ruleInt("RESET_MASTERY_POINT_COST"));
}

void PlayerMastery::ResetMastery() {
  const Price price = GetMasteryResetPrice();
  const int32 deck = account().MasteryDeckIndex, levels = levelsOf(deck);
  if (!price.canPay()) return;
  if (levels == 0) return toast("TEXT_NO_USED_MASTERY_POINT");
  Change change;
  change.pay(price);
  store().ResetMastery(deck);
  store().UpdateMasteryPoint(deck, levels);
  auditSpent(whole(price.amount), formatText("CD, RMP, val:{0}, cur:{1}", -price.amount, account().Diamond));
  toast("TEXT_MASTERY_RESET_COMPLETE");
  change.recount()
      .raise(Player::OnMasteryAbilityChanged)
      .raise(Player::OnMasteryPointChanged)
      .raise(Player::OnMasteryPointReset);
}
