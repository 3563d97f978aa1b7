// The fight against the world boss. His hit points are those that the server tells; the hero's damage is
// counted here, and reported.
#include "app/Amounts.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "net/Messages.h"
#include "player/Rules.h"
#include "records/messages/WorldBoss.h"
#include "ui/fight/BattleWidget.h"

namespace {

class UIWorldBossBattle : public BattleWidget {
 public:
  void created() override {
    exitButton->clicked = [this] { finish(false); };
    listen(Battle::OnBattleEnd, [this] { foot->setActive(false); });
    listen(reply<WorldBossEnterResPacket>(), [this](const WorldBossEnterResPacket& entry) {
      currentHp_ = entry.CurrentHp;
      maxHp_ = entry.MaxHp;
    });
    listen(reply<WorldBossHpNotifyPacket>(), [this](const WorldBossHpNotifyPacket& news) {
      if (news.BossId == bossId_) currentHp_ = news.CurrentHp;
    });
    listen(reply<WorldBossKillNotifyPacket>(), [this](const WorldBossKillNotifyPacket& news) {
      if (!isShown() || !news.Prop || news.Prop->BossId != bossId_) return;
      currentHp_ = 0;
      finish(true);
    });
    listen(Battle::OnWorldBossTimeScaled, [this](const std::string& boss) {
      if (isShown()) toast("TEXT_WORLD_BOSS_POWER_UP", boss);
    });
  }

  void shown() override {
    const WorldBossData* boss = tables().GetWorldBossDataByBattleId(battle().StageNo);
    bossId_ = boss ? boss->BossId : 0;
    if (boss) bossNameText->setAlias(boss->NameAlias);
    foot->setActive(true);
    lastTrackedDamage_ = 0;
    player().StartWorldBossDamageBatching(bossId_);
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
    send(WorldBossDamageReqPacket{bossId_, 0});
    maxHp_ = 0;
  }

 private:
  PARTS((Slider, bossHpBar), (Label, bossHpText, "boss/bossHpBar/Text"), (Label, bossNameText),
        (Label, sessionDamageValueText, "foot/sessionDamage/damage"), (Button, exitButton), (Node, foot))

  // The units go on for a moment after the end; the button doesn't.
  bool isOver() const { return !foot->active(); }
  void finish(bool killed) {
    if (!isOver()) Battle::Instance->FinishWorldBoss(killed);
  }

  void redraw() override {
    sessionDamageValueText->setText(ToDamageString(player().SessionDamage));
    bossHpBar->setValue(maxHp_ > 0 ? static_cast<float>(currentHp_ / maxHp_) : 1);
    bossHpText->setText(maxHp_ > 0 ? formatText("{0:N0} / {1:N0}", currentHp_, maxHp_) : "");
  }

  int32 bossId_ = 0;
  double currentHp_ = 0, maxHp_ = 0;  // 0: the server hasn't told
  double lastTrackedDamage_ = 0;
};

COMPONENT(UIWorldBossBattle)

}  // namespace
