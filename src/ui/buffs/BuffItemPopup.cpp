#include "ui/buffs/BuffItemPopup.h"

#include "app/AdMobManager.h"
#include "engine/Templates.h"
#include "player/growth/Bonuses.h"
#include "player/quests/QuestState.h"
#include "widgets/ItemSlot.h"

namespace {

constexpr float besideFilm = 22;

int32 levelAchievement(int32 buffId) {
  return static_cast<int32>(AchievementDataId::AD_BUFF_DAMAGE) - 1 + buffId;
}

bool mayLevelUp(int32 buffId) { return isReached(levelAchievement(buffId)); }

bool wasUsed(int32 buffId) { return store().GetItem(ItemType::ADS_BUFF, buffId) != nullptr; }

}  // namespace

double BuffItemPopup::secondsLeft(int32 buffId) {
  Ref<ItemProperty> item = store().GetItem(ItemType::ADS_BUFF, buffId);
  return item ? std::max(item->Expired.secondsSince(serverTime()), 0.0) : 0;
}

void BuffItemPopup::created() {
  itemList.fill(tables().GetAdBuffDatas(), [](ItemWiget& row, const AdBuffData& buff) {
    row.title->setAlias(buff.NameAlias);
    row.btnShowAds->clicked = [id = buff.Id] { showAds(id); };
    row.btnLevelUp->clicked = [&row, id = buff.Id] { levelUp(row, id); };
  });
}

void BuffItemPopup::redraw() {
  hint->setActive(!player().AdsRemoved());
  itemList.fill(tables().GetAdBuffDatas(), [](ItemWiget& row, const AdBuffData& buff) {
    drawLevel(row, buff);
    drawOffer(row, buff);
  });
}

void BuffItemPopup::drawLevel(ItemWiget& row, const AdBuffData& buff) {
  int32 level = GetAdBuffLevel(buff.Id);
  double value = adBuffValue(buff, level);
  bool factor = buff.AbilityType == AbilityType::GOLD || buff.AbilityType == AbilityType::EXP;
  row.level->setText(formatText("Lv.{0}", level));
  row.desc->setText(GetText(buff.DescAlias, factor ? value / 100 + 1 : value));

  Ref<AchievementProperty> record = store().GetAchievement(levelAchievement(buff.Id));
  const AchievementData* step =
      tables().GetAchievementData(levelAchievement(buff.Id), record ? std::max<int32>(record->SubId, 1) : 1);
  int64 kills = record ? record->RepeatCount : 0, wanted = step ? step->RepeatCount : 0;
  row.slider->setValueSilently(wanted > 0 ? static_cast<float>(kills) / static_cast<float>(wanted) : 1);
  row.exp->setText(formatText("{0}/{1}", kills, wanted));
  row.btnLevelUp->setInteractable(mayLevelUp(buff.Id));
  row.levelUpNotification->setActive(mayLevelUp(buff.Id));
}

// Shows either the button for the advert or the one for the next level. The advert is only offered if the
// buff isn't running and can't be levelled up.
void BuffItemPopup::drawOffer(ItemWiget& row, const AdBuffData& buff) {
  bool runs = player().AdsRemoved() || player().AdBuffActivated(buff.Id);
  bool offered = !runs && !mayLevelUp(buff.Id);
  row.btnShowAds->node().setActive(offered);
  const bool free = !wasUsed(buff.Id);  // the first use needs no advert
  row.film->setActive(!free);
  row.btnShowAdsText->node().position.x = free ? 0 : besideFilm;
  row.btnLevelUp->node().setActive(!offered);
  row.timeIcon->setActive(runs);
  row.leftTime->node().setActive(runs);
  row.leftCount->node().setActive(!runs);
  if (runs) {
    int64 seconds = whole(secondsLeft(buff.Id));
    row.leftTime->setText(player().AdsRemoved()
                              ? GetText("TEXT_AD_BUFF_UNLIMITED")
                              : GetText("TEXT_TIME_MIN_SEC", seconds / 60 % 60, seconds % 60));
    return;
  }
  row.leftCount->setText(
      formatText("({0} {1}/{2})", GetText("TEXT_AD_BUFF_AVAILABLE_INFO"),
                 player().GetQuotaLeft(buff.ContentQuotaType, buff.Id),
                 tables().GetContentQuotaData(buff.ContentQuotaType, buff.Id).ChargingValue));
  row.btnShowAdsText->setText(wasUsed(buff.Id)
                                  ? formatText("{0}{1}", buff.Duration / 60, GetText("TEXT_TIME"))
                                  : GetText("TEXT_FIRST_FREE"));
}

void BuffItemPopup::showAds(int32 buffId) {
  auto quota = store().GetContentQuota(tables().GetAdBuffData(buffId).ContentQuotaType, buffId);
  if (!quota) return;
  if (quota->Value < 1) return toast("TEXT_NOTIFICATION_NOT_ENOUGH_CONTENTQUOTA");
  if (player().AdsRemoved() || !wasUsed(buffId)) return player().ApplyAdBuff(buffId);
  AdMobManager::Instance->OnFinishedRewarded = [buffId] { player().ApplyAdBuff(buffId); };
  AdMobManager::Instance->ShowRewardedAd();
}

void BuffItemPopup::levelUp(ItemWiget& row, int32 buffId) {
  if (!mayLevelUp(buffId)) return;
  player().GiveAchievementReward(levelAchievement(buffId), 1);
  CreateEffectFromObjectPool(*row.iconFrame, "UIEffect/MagicCircleBlastYellow", 2.1);
}

COMPONENT(BuffItemPopup)
