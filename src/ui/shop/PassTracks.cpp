#include "ui/shop/PassTracks.h"

#include "app/Items.h"
#include "engine/Templates.h"
#include "engine/widgets/ScrollView.h"
#include "player/PlayerAccess.h"
#include "ui/shared/NamedAttribute.h"
#include "ui/shared/RewardFlight.h"
#include "ui/shop/ProductCard.h"

using Step = PassTrack::Step;

void PassReward::show(const PassTrack& track, const AchievementData& step) {
  const Step state = track.stateOf(step);
  icon->setSprite(GetItemIconSprite(step.Reward.ItemType, step.Reward.DataId));
  count->setText(ToMoneyString(step.Reward.Value));
  ready->setActive(state == Step::Reached);
  mask->setActive(state == Step::Ahead);
  lock->setActive(!track.open);
  claimed->setActive(state == Step::Claimed);
  button->setInteractable(state == Step::Reached);
}

namespace {

// Returns the count that the player sees: play time is counted in seconds, but shown in minutes.
int64 told(const PassData& pass, int64 count) {
  constexpr auto playTime = static_cast<int32>(AchievementDataId::PASS_EVENT_PLAYTIME_FREE);
  return pass.FreePassAchievementId == playTime ? count / 60 : count;
}

// Returns the progress of the pass, or of the passes that follow it if that is higher: a pass that is claimed
// to its end stops counting.
int64 progressOf(const PassData& pass) {
  const PassData* next = tables().GetPassData(pass.Type).first(
      [&pass](const PassData& other) { return other.PrecedingAchievementId == pass.FreePassAchievementId; });
  return std::max(PassTrack::freeOf(pass).progress(), next ? progressOf(*next) : 0);
}

std::string totalText(const PassData& pass) {
  constexpr auto daily = static_cast<int32>(AchievementDataId::PASS_DAILY_LEAGUE_MATCH_WIN_FREE);
  RewardData total;
  for (const AchievementData& step : PassTrack::paidOf(pass).steps())
    total = {step.Reward.ItemType, step.Reward.DataId, total.Value + step.Reward.Value};
  const std::string amount = ToMoneyString(total.Value);
  if (pass.Type == PassType::PASS_EVENT)
    return GetText("TEXT_EVENT_PASS_TOTAL_REWARD", GetItemName(total.ItemType, total.DataId), amount);
  return GetText(
      pass.FreePassAchievementId == daily ? "TEXT_DAILY_PASS_TOTAL_REWARD" : "TEXT_PASS_TOTAL_REWARD",
      amount);
}

}  // namespace

bool PassTracks::set(std::string_view attribute, std::string_view value) {
  return attribute == "type" && readName(value, type_);
}

void PassTracks::created() {
  btnAllReceived->clicked = [this] { getAllReward(); };
}

void PassTracks::show(PassType type) {
  type_ = type;
  const TableRows<PassData> passes = tables().GetPassData(type);
  const PassData* first =
      passes.first([](const PassData& pass) { return isListed(pass) && hasReward(pass); });
  selectSubMenu(first ? static_cast<std::size_t>(first - passes.begin()) : 0);
  scrolls_ = true;
}

bool PassTracks::canClaim() const {
  const PassData* pass = selected();
  return pass && hasReward(*pass);
}

void PassTracks::selectSubMenu(std::size_t index) {
  selectedSubIndex_ = index;
  rewardList.node().above<ScrollView>()->setPosition(1);
  dirty();
}

const PassData* PassTracks::selected() const {
  return tables().GetPassData(type_).row(static_cast<int64>(selectedSubIndex_));
}

void PassTracks::frame() {
  if (scrolls_ && subMenuList.size() > selectedSubIndex_) {
    subMenuList.node().above<ScrollView>()->show(subMenuList[selectedSubIndex_].node());
    scrolls_ = false;
  }
}

void PassTracks::redraw() {
  drawMenu();
  const PassData* pass = selected();
  if (!pass) return;
  currentCountText->setText(GetText(pass->CurrentAlias, told(*pass, progressOf(*pass))));
  drawOffer(*pass);
  drawSteps(*pass);
  btnAllReceived->setInteractable(hasReward(*pass));
}

void PassTracks::drawMenu() {
  const TableRows<PassData> passes = tables().GetPassData(type_);
  subMenuList.fill(static_cast<int>(passes.size()), [&](SubMenuWiget& entry, int place) {
    const auto index = static_cast<std::size_t>(place);
    entry.name->setText(GetText(passes[index].NameAlias));
    entry.name->color = Color::rgb(index == selectedSubIndex_ ? 0xFFF000 : 0xc9d1f5);
    entry.chosen->setActive(index == selectedSubIndex_);
    entry.notify->setActive(hasReward(passes[index]));
    entry.actionBtn->clicked = [this, index] { selectSubMenu(index); };
  });
  for (std::size_t index = 0; index < passes.size(); ++index)
    subMenuList[index].node().setActive(isListed(passes[index]));
}

void PassTracks::drawOffer(const PassData& pass) {
  const IapData* product = productOf(pass);
  const bool owned = PassTrack::paidOf(pass).open;
  totalRewardText->setText(totalText(pass));
  purchaseCompleted->setActive(owned);
  btnIapPurchase->node().setActive(product && !owned);
  vipPoint->node().parent()->setActive(product && !owned);
  if (!product) return;
  vipPoint->setText(vipPointsText(*product));
  seller_.offer(*btnIapPurchase, *product);
}

void PassTracks::drawSteps(const PassData& pass) {
  const PassTrack free = PassTrack::freeOf(pass), paid = PassTrack::paidOf(pass);
  const TableRows<AchievementData> freeSteps = free.steps(), paidSteps = paid.steps();
  const auto count = static_cast<int>(std::min(freeSteps.size(), paidSteps.size()));
  rewardList.fill(count, [&](RewardWiget& row, int place) {
    const AchievementData& step = *freeSteps.row(place);
    row.name->setText(GetText(pass.DescAlias, told(pass, step.RepeatCount)));
    row.passed->setActive(free.progress() >= step.RepeatCount);
    row.free->show(free, step);
    row.paid->show(paid, *paidSteps.row(place));
    row.free->button->clicked = [this, &row, free] { claim(free, 1, row.free->node()); };
    row.paid->button->clicked = [this, &row, paid] { claim(paid, 1, row.paid->node()); };
  });
}

void PassTracks::claim(const PassTrack& track, std::size_t steps, const Node& from) {
  for (const RewardData& reward : track.claim(steps)) showRewardFlight(reward, from.canvasPosition());
}

void PassTracks::getAllReward() {
  if (const PassData* pass = selected())
    for (const PassTrack& track : {PassTrack::freeOf(*pass), PassTrack::paidOf(*pass)})
      claim(track, track.steps().size(), btnAllReceived->node());
}

COMPONENT(PassReward)
COMPONENT(PassTracks)
