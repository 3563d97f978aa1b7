#include "player/growth/PlayerTraining.h"

#include "net/ClientLogging.h"
#include "player/PlayerAccess.h"
#include "player/growth/LevelStep.h"
#include "player/growth/Levels.h"
#include "player/growth/TrainingLine.h"
#include "tables/CommonData.h"

void PlayerTraining::StartTraining(int32 id) {
  const TrainingLine line(tables().GetTrainingInfoData(id));
  auto training = store().GetTraining(id);
  if (training && line.isAtMaximum()) return;
  Change change;
  DateTime end = serverTime().addSeconds(line.duration());
  if (training)
    store().UpdateTraining(id, training->Level, end, 1);
  else
    store().AddTraining(
        std::make_shared<TrainingProperty>(TrainingProperty{player().UserNo(), id, 0, end, 1}));
  change.raise(Player::OnTrainingChanged);
}

void PlayerTraining::CompleteTraining(int32 id, int64 diaCost, double leftTimeSec) {
  auto training = store().GetTraining(id);
  Change change;
  if (!training || !training->Progress || !change.pay(diamonds(diaCost))) return;
  if (diaCost >= 1)
    ClientLogging::Send(formatText("CD, TR, val:{0}, cur:{1}, dataId:{2}, level:{3}", -diaCost,
                                   account().Diamond, id, training->Level),
                        ClientLoggingType::CD_Consume_Dia_Check_ForTraining, -diaCost,
                        account().Diamond + diaCost, account().Diamond, whole(leftTimeSec));
  store().UpdateTraining(id, static_cast<int16>(training->Level + 1), serverTime(), 0);
  toast("TEXT_TRAINING_FINISHED", training->Level, GetText(tables().GetTrainingInfoData(id).NameAlias));
  change.tutorial(TutorialQuestType::TRAINING)
      .quest(AchievementDataId::PERMANENT_HERO_TRAINING)
      .title(TitleGroup::TRAINING)
      .raise(Player::OnTrainingChanged)
      .raise(Player::OnTrainingCompleted);
}

bool PlayerTraining::IsTrainingFormulaTypeFinished(int32 groupNo) const {
  for (int32 id = 1; id <= tables().GetTrainingInfoDataCount(); ++id) {
    const TrainingInfoData& line = tables().GetTrainingInfoData(id);
    auto training = store().GetTraining(id);
    if (line.GroupNo == groupNo && (!training || training->Level < line.MaxLevel)) return false;
  }
  return true;
}

bool PlayerTraining::IsTrainingUnlocked(const TrainingInfoData& line) const {
  return account().MaxStageNo >= line.OpenStageNo &&
         TrainingLine(line).waitsFor() == TrainingLine::Wait::Nothing;
}

Price PlayerTraining::GetStatResetPrice() const {
  return diamonds(tables().ruleInt("RESET_STATUS_POINT_COST"));
}

void PlayerTraining::ResetSP() {
  const Price price = GetStatResetPrice();
  auto hero = player().GetMainHero();
  if (!hero || !price.canPay()) return;
  int32 spent = 0;
  // If the hero has completed all tiers of stats, GetStatLevel() returns 0 here, and nothing is reset.
  for (int32 stat = 0; stat < statsPerTier; ++stat)
    spent += player().GetStatLevel(static_cast<StatType>(currentStatTier() * statsPerTier + stat));
  if (spent == 0) return toast("TEXT_NO_USED_STAT_POINT");
  Change change;
  change.pay(price);
  store().UpdateSP(CreatureType::KNIGHT, spent);
  store().ResetHeroStat(CreatureType::KNIGHT);
  auditSpent(whole(price.amount), formatText("CD, STP, val:{0}, cur:{1}", -price.amount, account().Diamond));
  change.raise(Player::OnStatChanged);
}

Price PlayerTraining::GetMedalResetPrice() const {
  return groceries("ITEM_BLOOD_SOTNE", tables().ruleInt("MEDAL_RESET_COST"));
}

void PlayerTraining::ResetMedal() {
  const Price price = GetMedalResetPrice();
  const GroceryData* stones = tables().GetGroceryData("ITEM_KARMA_STONE");
  int64 refund = 0;
  for (const MedalInfoData& row : tables().GetMedalInfoDatas(MedalType::NORMAL))
    for (int32 level = levelOf(store().GetMedal(MedalType::NORMAL, row.AbilityType)); level > 0; --level)
      refund += levelUpCost(row, int64{level} - 1);
  if (refund == 0 || !stones || !price.canPay()) return;
  Change change;
  change.pay(price);
  store().ResetNormalMedal();
  player().UpdateItem(ItemType::GROCERY, stones->Id, refund);
  toast("TEXT_MEDAL_RESET_COMPLETED");
  audit("RM, cost:{0}, cur:{1}, honor:{2}", price.amount, price.owned(), refund);
  change.upload().raise(Player::OnMedalChanged);
}
