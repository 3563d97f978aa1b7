#include "player/growth/TrainingLine.h"

#include "player/growth/Levels.h"

TrainingLine::Wait TrainingLine::waitsFor() const {
  if (info.GroupNo > 1 && account().MaxStageNo < info.OpenStageNo) return Wait::Stage;
  if (info.GroupNo > 1 && !player().IsTrainingFormulaTypeFinished(info.GroupNo - 1)) return Wait::GroupBefore;
  if (info.PrecedingTrainingId < 1 || isAtMaximum()) return Wait::Nothing;
  auto preceding = store().GetTraining(info.PrecedingTrainingId);
  return preceding && preceding->Level >= info.PrecedingTrainingLevelLimit ? Wait::Nothing
                                                                           : Wait::PrecedingLine;
}

int32 TrainingLine::level() const { return levelOf(store().GetTraining(info.Id)); }

AbilityInfo TrainingLine::bonus() const {
  const int32 step = info.AbilityStartLevel + std::clamp(level(), 1, std::max(info.MaxLevel, 1)) - 1;
  return {info.AbilityType, info.FormulaType, tables().GetTrainingAbilityData(info.AbilityType, step)};
}

bool TrainingLine::isRunning() const {
  auto training = store().GetTraining(info.Id);
  return training && training->Progress;
}

double TrainingLine::duration() const {
  return tables().GetTrainingTimeData(info.TrainingTimeStartLevel + level()).Duration;
}

double TrainingLine::secondsLeft() const {
  return isRunning() ? std::max(store().GetTraining(info.Id)->Finished.secondsSince(serverTime()), 0.0) : 0;
}

double TrainingLine::partDone() const {
  if (isAtMaximum()) return 1;
  if (!isRunning()) return 0;
  return duration() > 0 ? std::max(1 - secondsLeft() / duration(), 0.0) : 1;
}

std::optional<Price> TrainingLine::finishPrice() const {
  const int32 secondsForOne = tables().ruleInt("SHORTEN_TRAINING_TIME");
  if (secondsForOne < 1) return {};
  const auto full = static_cast<double>(whole(secondsLeft() / secondsForOne));
  return diamonds(whole((1 - player().GetVipBenefits(AbilityType::TRAINING_COST_DOWN)) * full));
}

void TrainingLine::start() const {
  if (!isRunning()) player().StartTraining(info.Id);
}

bool TrainingLine::finishNow() const {
  const double left = secondsLeft();
  const std::optional<Price> price = finishPrice();
  if (left < 1 || !price) return false;  // in its last second, the training ends by itself
  Change change;
  player().CompleteTraining(info.Id, whole(price->amount), left);
  if (isRunning()) return false;
  change.quest(AchievementDataId::TUTORIAL_TRAINING_INSTANT_COMPLETE);
  return true;
}
