// The fight against the world boss. The server sends the boss's hit points. This view reports the hero's
// damage to the server.
#include "app/Amounts.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "net/Messages.h"
#include "player/PlayerAccess.h"
#include "player/challenge/WorldBossContext.h"
#include "ui/challenge/ChallengeParts.h"
#include "ui/fight/BattleWidget.h"
#include "ui/shared/RewardFlight.h"

namespace {

constexpr double rankingRefreshInterval = 5;
constexpr int shownFighters = 5;

class UIWorldBossBattle : public BattleWidget {
 public:
  void created() override {
    exitButton->clicked = [this] { finish(false); };
    listen(Battle::OnBattleEnd, [this] {
      showPanels(false);
      if (!isShown()) return;
      for (const RewardData& reward : worldBoss().Spoils()) showRewardFlight(reward, {});
    });
    listen(WorldBossContext::HpChangedEvent, [this](int32 bossId, double hp) {
      if (bossId != bossId_) return;
      currentHp_ = hp;
      maxHp_ = worldBoss().WorldBossProp().MaxHp;  // grows if a much stronger player joins the fight
    });
    listen(WorldBossContext::KilledEvent, [this] {
      if (!isShown() || worldBoss().WorldBossProp().BossId != bossId_) return;
      currentHp_ = 0;
      finish(true);
    });
    listen(WorldBossContext::TimeScaledEvent, [this](const std::string& name) {
      if (isShown() && !isOver()) toast("TEXT_WORLD_BOSS_POWER_UP", name);
    });
    listen(reply<WorldBossRankingResPacket, PROTOCOL::WORLD_BOSS_LIVE_TOP5_RES>(),
           &UIWorldBossBattle::updateTop5Display);
  }

  void shown() override {
    const WorldBossData* row = tables().GetWorldBossDataByBattleId(battle().StageNo);
    bossId_ = row ? row->BossId : 0;
    if (row) bossNameText->setAlias(row->NameAlias);
    currentHp_ = worldBoss().Session().CurrentHp;
    maxHp_ = worldBoss().Session().MaxHp;
    showPanels(true);
    lastTrackedDamage_ = 0;
    player().StartWorldBossDamageBatching(bossId_);
    start(askForTop5());
  }

  void frame() override {
    const double dealt = damageOf(BattleTag::Character);
    const bool beaten = maxHp_ > 0 && currentHp_ <= 0;
    if (dealt > lastTrackedDamage_ && !beaten && !isOver())
      player().AddWorldBossDamage(dealt - std::exchange(lastTrackedDamage_, dealt));
    dirty();
  }

  void hidden() override {
    if (!Player::Instance) return;
    player().StopWorldBossDamageBatching();
    worldBoss().Leave(bossId_);
  }

 private:
  ROW(Fighter, (Label, rank, "Rank"), (Label, nickname, "Nickname"), (Label, damage, "Damage"))
  ROWS((Fighter, top5Entries))
  PARTS((Slider, bossHpBar), (Label, bossHpText, "boss/bossHpBar/Text"), (Label, bossNameText),
        (Label, sessionDamageValueText, "foot/sessionDamage/damage"), (Button, exitButton), (Node, boss),
        (Node, foot))

  // Shows the boss's bar and the exit button during the fight, and hides them after it. The list of the best
  // five players appears when the server has sent it.
  void showPanels(bool fighting) {
    boss->setActive(fighting);
    foot->setActive(fighting);
    top5Entries.node().setActive(false);
  }

  // Whether the fight has ended. The fighters still move for a moment then, but the exit button is already
  // hidden.
  bool isOver() const { return !foot->active(); }
  void finish(bool killed) {
    if (!isOver()) Battle::Instance->FinishWorldBoss(killed);
  }

  Routine askForTop5() {
    while (true) {
      send(WorldBossRankingReqPacket{WorldBossRankingType::LIVE_TOP5}, {},
           PROTOCOL::WORLD_BOSS_LIVE_TOP5_REQ);
      co_await seconds(rankingRefreshInterval);
    }
  }

  void updateTop5Display() {
    const WorldBossRankingResPacket& best = worldBoss().LatestRanking(WorldBossRankingType::LIVE_TOP5);
    top5Entries.node().setActive(!isOver());
    top5Entries.fill(
        std::min(shownFighters, static_cast<int>(best.Ranking.size())), [&](Fighter& row, int place) {
          const WorldBossRankingUser& user = *best.Ranking[static_cast<std::size_t>(place)];
          row.rank->setText(numberText(place + 1));
          row.nickname->setText(nameWithGuild(user.GuildName.str(), user.UserName.str()));
          row.nickname->color = row.rank->color = Color::rgb(place + 1 == best.MyRank ? 0x7dffa0 : 0xffffff);
          row.damage->setText(ToDamageString(user.WeeklyDamage));
        });
  }

  void redraw() override {
    sessionDamageValueText->setText(ToDamageString(worldBoss().SessionDamage));
    bossHpBar->setValue(maxHp_ > 0 ? static_cast<float>(currentHp_ / maxHp_) : 1);
    bossHpText->setText(maxHp_ > 0 ? formatText("{0:N0} / {1:N0}", currentHp_, maxHp_) : "");
  }

  int32 bossId_ = 0;
  double currentHp_ = 0, maxHp_ = 0;  // maxHp_ is 0 until the server has sent them
  double lastTrackedDamage_ = 0;
};

COMPONENT(UIWorldBossBattle)

}  // namespace
