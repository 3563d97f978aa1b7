// The current state of the world boss, the player's damage, and the way into the fight.
#include "app/Amounts.h"
#include "app/HelpPopup.h"
#include "engine/Templates.h"
#include "engine/widgets/Slider.h"
#include "player/PlayerAccess.h"
#include "player/challenge/Challenges.h"
#include "player/challenge/WorldBossContext.h"
#include "records/messages/LoginData.h"
#include "ui/challenge/ChallengeParts.h"
#include "ui/challenge/DamageRewardPopup.h"
#include "ui/challenge/RankingWindow.h"
#include "ui/shared/AdOrFree.h"

namespace {

using Entry = WorldBossContext::Entry;

// Returns the number of entries left. Until the server has sent the quota, returns the full number.
int32 shownLeft(const Quota& quota) {
  return store().GetContentQuota(quota.type, quota.subType) ? quota.left() : static_cast<int32>(quota.full());
}

class UIContentsWorldBoss : public View {
 public:
  void created() override {
    listen(Player::OnWorldBossQuotaChanged, [this] { offerEntry(true); });
    listen(WorldBossContext::SpawnedEvent, [this] { offerEntry(true); });
    listen(WorldBossContext::KilledEvent, [this] { offerEntry(false); });
    listen(reply<ConnectWorldBossNotifyPacket>(), [this] { offerEntry(true); });
    btnChallenge->clicked = [] {
      onceBack([] {
        if (mayEnter()) worldBoss().Enter(Entry::Free);
      });
    };
    btnChallengeAd->clicked = [this] {
      onceBack([this] {
        if (mayEnter()) adOrFree(*this, [] { worldBoss().Enter(Entry::Advert); });
      });
    };
    btnRanking->clicked = [] { askForRanking("WorldBossRankingPopup"); };
    btnChallengeReward->clicked = showWorldBossRewards;
    btnHelp->clicked = [] { showHelp("world_boss"); };
  }

  void shown() override { offerEntry(true); }
  void frame() override { dirty(); }  // shows the seconds until the boss comes back

 private:
  PARTS((Label, bossName), (Node, figure), (Slider, hpBar), (Label, hpText, "stage/hpBar/Text"),
        (Node, respawnRoot), (Label, respawnTimeText), (Node, lastKillRoot), (Label, lastKillerText),
        (Label, myBestDamageText), (Label, myDailyDamageText), (Label, myWeeklyDamageText),
        (Label, leftQuota), (Button, btnChallenge), (Button, btnChallengeAd), (Button, btnRanking),
        (Button, btnChallengeReward), (Button, btnHelp))

  static bool mayEnter() { return mayBeginChallengeOrToast() && worldBoss().MayEnter(); }

  // Shows or hides the buttons for entering. They disappear when the boss dies. If the player opens the page
  // again before the next boss, the buttons are dimmed, and a tap shows why entering isn't possible.
  void offerEntry(bool offered) {
    entryOffered_ = offered;
    dirty();
  }

  void redraw() override {
    const WorldBossData* row = tables().GetFirstWorldBossData();
    if (!row) return;
    bossName->setAlias(row->NameAlias);
    refreshHp(*row);
    refreshRespawn();
    refreshLastKiller();
    refreshMyDamage();
    refreshEntries();
  }

  // Until the server has sent its state, the boss is shown with full hit points.
  void refreshHp(const WorldBossData& row) {
    const WorldBossProperty& boss = worldBoss().WorldBossProp();
    const bool known = boss.BossId == row.BossId && boss.MaxHp > 0;
    const double most = known ? boss.MaxHp : tables().GetBattleContentsData(row.BattleId).BattleParam.Hp;
    const double left = known ? boss.CurrentHp : most;
    hpBar->setValue(most > 0 ? static_cast<float>(left / most) : 0);
    hpText->setText(formatText("{0:N0} / {1:N0}", left, most));
  }

  void refreshRespawn() {
    const bool away = worldBoss().IsRespawning();
    const auto seconds = static_cast<int64>(worldBoss().RespawnSeconds());
    hpBar->node().setActive(!away);
    respawnRoot->setActive(away);
    figure->opacity = away ? 0.25f : 1;
    respawnTimeText->setText(
        GetText("TEXT_WORLD_BOSS_RESPAWN_TIMER", formatText("{0:D2}:{1:D2}", seconds / 60, seconds % 60)));
  }

  void refreshLastKiller() {
    const WorldBossProperty& boss = worldBoss().WorldBossProp();
    lastKillRoot->setActive(!boss.LastKillerUserName.empty());
    lastKillerText->setText(
        GetText("TEXT_WORLD_BOSS_LAST_KILL_LABEL",
                nameWithGuild(boss.LastKillerGuildName.str(), boss.LastKillerUserName.str())));
  }

  void refreshMyDamage() {
    auto record = store().GetWorldBossDamage();
    const WorldBossDamageProperty damage = record ? *record : WorldBossDamageProperty{};
    myBestDamageText->setText(
        GetText("TEXT_WORLD_BOSS_BEST_DAMAGE_LABEL", ToDamageString(damage.BestDamage)));
    myDailyDamageText->setText(
        GetText("TEXT_WORLD_BOSS_DAILY_DAMAGE_LABEL", ToDamageString(damage.DailyDamage)));
    myWeeklyDamageText->setText(
        GetText("TEXT_WORLD_BOSS_WEEKLY_DAMAGE_LABEL", ToDamageString(damage.WeeklyDamage)));
  }

  // Adverts are offered when no free entries are left.
  void refreshEntries() {
    const Quota free = worldBossEntries, adverts = worldBossAdverts;
    leftQuota->setText(
        GetText("TEXT_DUEL_LEFT_QUOTA", shownLeft(free) + shownLeft(adverts), free.full() + adverts.full()));
    const bool byAdvert = shownLeft(free) < 1 && shownLeft(adverts) > 0;
    btnChallenge->node().setActive(entryOffered_ && !byAdvert);
    btnChallengeAd->node().setActive(entryOffered_ && byAdvert);
    for (Button* button : {btnChallenge.get(), btnChallengeAd.get()}) {
      button->setInteractable(!worldBoss().IsEntering());
      showUsable(*button, !worldBoss().IsRespawning() && (byAdvert || shownLeft(free) > 0));
    }
  }

  bool entryOffered_ = true;
};

COMPONENT(UIContentsWorldBoss)

}  // namespace
