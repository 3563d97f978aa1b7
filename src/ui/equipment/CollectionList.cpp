#include "ui/equipment/CollectionList.h"

#include <algorithm>

#include "app/Items.h"
#include "engine/widgets/Arranger.h"
#include "player/account/Superfluous.h"
#include "player/equipment/Collections.h"
#include "ui/shared/RewardFlight.h"
#include "widgets/StandOut.h"

namespace {

constexpr Color missing = Color::rgb(0x5a628e);

REWARD_STATE stateOf(const CollectionList::Collection& collection) {
  auto record = store().GetAchievement(collection.achievementId);
  if (!record) return REWARD_STATE::NOT_YET;
  return record->Finished == static_cast<uint8>(REWARD_STATE::FINISHED) ? REWARD_STATE::FINISHED
                                                                        : REWARD_STATE::COMPLETED;
}

std::string filled(std::string_view format, AbilityType ability, const auto&... values) {
  return formatText(format, GetText("TEXT_HOLDING_EFFECT"), GetAbilityText(ability, AbilityFormulaType::NONE),
                    values...);
}

}  // namespace

std::string CollectionList::holdingEffect(AbilityType ability, double value) {
  if (ability == AbilityType::DAMAGE) return filled("({0}) {1} +{2:N1}", ability, value);
  return filled(ability == AbilityType::HP ? "({0}) {1} +{2:N0}" : "({0}) {1} +{2:N2}%", ability, value);
}

std::string CollectionList::holdingEffect(AbilityType ability, double value, const Goal& goal) {
  const bool flat = ability == AbilityType::DAMAGE || ability == AbilityType::HP;
  auto written = [&](double bonus) {
    return flat ? numberText(bonus, "N0") : numberText(bonus, goal.percents) + "%";
  };
  return filled(flat ? "({0}) {1} +{2} ({3})" : "({0}) {1} +{2}  ({3})", ability, written(value),
                GetText(goal.text, written(goal.value)));
}

void CollectionList::updateItemList() {
  const std::vector<Collection> all = collections();
  itemList.fill(all, [this](ItemWiget& row, const Collection& collection) { draw(row, collection); });
  if (!std::exchange(scrollsToReward_, false)) return;
  auto first = std::ranges::find(all, REWARD_STATE::COMPLETED, stateOf);
  ScrollToItemTop(first == all.end() ? 0 : static_cast<std::size_t>(first - all.begin()));
}

void CollectionList::draw(ItemWiget& row, const Collection& collection) {
  row.title->setText(collection.title);
  standOut(*row.title, GetGradeColor(collection.grade));
  row.ability->setText(collection.ability);
  row.members.fill(collection.members, [](ItemWiget::Slot& slot, const Member& member) {
    slot.frame->show(member.slot, !member.counts);
    slot.frame->grade->setText("");
    slot.stars->show(member.stars);
  });
  row.showCostume(collection.costume);
  drawReward(row, collection);

  const REWARD_STATE state = stateOf(collection);
  row.rays->node().setActive(!collection.costume && state != REWARD_STATE::NOT_YET);
  row.rays->tint = GetGradeColor(collection.grade);
  row.exhibits.node().setActive(!collection.costume);
  row.exhibits.fill(collection.members, [](ItemWiget::Exhibit& exhibit, const Member& member) {
    exhibit.picture->setSprite(member.slot.icon);
    exhibit.picture->tint = member.counts ? Color::rgb(0xffffff) : missing;
  });
  row.level->setText(state == REWARD_STATE::NOT_YET ? "" : formatText("Lv.{0}", collection.level));
  row.levelUpBtn->node().setActive(state == REWARD_STATE::FINISHED);
  row.levelUpBtn->show(
      {.level = collection.level, .highest = highestCollectionLevel, .price = collection.price}, whenPoor);
  row.levelUpBtn->onHold([levelUp = collection.levelUp](int) { levelUp(); }, row.levelUpBtn->node(),
                         "UIEffect/MagicEnchantYellow");
}

void CollectionList::drawReward(ItemWiget& row, const Collection& collection) {
  const REWARD_STATE state = stateOf(collection);
  const AchievementData* achievement = tables().GetAchievementData(collection.achievementId, 0);
  row.rewardBtn->node().setActive(achievement && state != REWARD_STATE::FINISHED);
  if (!achievement) return;
  const RewardData reward = achievement->Reward;
  const CostumeData* costume = collection.costume;
  row.rewardBtn->setPrice(costume ? "" : ToMoneyString(reward.Value));
  row.rewardBtn->icon->setSprite(costume ? nullptr : GetItemIconSprite(reward.ItemType, reward.DataId));
  row.costumeName->setText(costume ? GetText(costume->NameAlias) : "");
  row.rewardBtn->button->setInteractable(state == REWARD_STATE::COMPLETED);
  row.rewardBtn->button->clicked = [&row, reward, id = achievement->Id] {
    if (!isSuperfluous(reward)) showRewardFlight(reward, row.rewardBtn->node().canvasPosition());
    player().GiveAchievementReward(id, 1);
    row.rewardBtn->button->setInteractable(false);
  };
}

void CollectionList::ScrollToItemTop(std::size_t row) {
  Arranger::arrangeAll(node());
  const float room = itemList.node().size().y - itemScrollRect->node().size().y;
  const float above = itemList[0].node().position.y - itemList[row].node().position.y;
  itemScrollRect->setPosition(room > 0 ? 1 - above / room : 1);
}
