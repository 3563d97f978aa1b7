#include "ui/challenge/DevilsWorldDetailPopup.h"

#include "app/Amounts.h"
#include "app/Items.h"
#include "app/PopupManager.h"
#include "battle/Battle.h"
#include "engine/Templates.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "player/PlayerAccess.h"
#include "player/challenge/Challenges.h"
#include "ui/challenge/ChallengeParts.h"
#include "ui/challenge/DamageRewardPopup.h"
#include "ui/shared/AbilityText.h"
#include "ui/shared/RewardFlight.h"

namespace {

constexpr auto mode = BattleContentsType::DEVILS_WORLD;
constexpr AbilityFormat bonusFormat{.sign = "+", .number = "N0", .percent = AbilityFormat::Percent::Always};

class DevilsWorldDetailPopup : public StackPopup {
 public:
  void Show(int32 devil) {
    devilId_ = devil;
    if (steps().empty()) return Hide();
    redraw();
    const DevilAbilityData* won =
        steps().last([this](auto& step) { return step.Damage <= record().MaxDamage; });
    scroll->show(itemList[won ? static_cast<std::size_t>(won - steps().begin()) : 0].node());
  }

  void created() override {
    listen(Battle::OnBattleChanged, [this](BattleContentsType type) {
      if (type == mode) Hide();
    });
    enterBtn->clicked = [this] { enterChallenge(mode, steps()[0].BattleStartId, devilId_); };
    sweepBtn->clicked = [this] { onceBack([this] { sweep(); }); };
    btnChallengeReward->clicked = [this] { showDevilRewards(devilId_); };
  }

 private:
  ROW(ItemWiget, (Label, damage, "Damage"), (Label, abilityName, "OptionName"), (Node, won, "Won"))
  ROWS((ItemWiget, itemList))
  PARTS((Label, bossName, "Window/Title"), (Label, quotaDesc), (BossFrame, bossFrame), (Label, currentDamage),
        (Label, maxDamage), (Image, rewardItemIcon, "Window/Content/btnChallengeReward/Icon"),
        (Label, leftQuota), (ScrollView, scroll), (Button, btnChallengeReward), (Button, enterBtn),
        (Button, sweepBtn))

  TableRows<DevilAbilityData> steps() const { return tables().GetDevilAbilityData(devilId_); }
  DevilChallengeProperty record() const {
    auto own = store().GetDevilChallenge(devilId_);
    return own ? *own : DevilChallengeProperty{};
  }

  void redraw() override {
    if (steps().empty()) return;
    const DevilChallengeProperty damage = record();
    bossName->setAlias(steps()[0].NameAlias);
    quotaDesc->setAlias(steps()[0].Constraints == AbilityType::SKILL_DAMAGE ? "TEXT_DEVIL_DEFIES_SKILLS"
                                                                            : "TEXT_DEVILS_WORLD_DESC");
    bossFrame->show(steps()[0].BossUITemplate);
    currentDamage->setText(GetText("TEXT_RAID_CURRENT_DAMAGE", ToDamageString(damage.CurrentDamage)));
    maxDamage->setText(GetText("TEXT_RAID_MAX_DAMAGE", ToDamageString(damage.MaxDamage)));
    itemList.fill(steps(), [&](ItemWiget& row, const DevilAbilityData& step) {
      const bool reached = damage.MaxDamage >= step.Damage;
      row.damage->setText(ToDamageString(step.Damage));
      row.abilityName->setText(
          abilityText({step.AbilityType, step.FormulaType, step.AilityValue}, bonusFormat));
      row.abilityName->color = Color::rgb(reached ? 0xFFF400 : 0xBFBFBF);
      row.won->setActive(reached);
    });
    if (const DevilChallengeRewardData* tier = tables().GetDevilChallengeRewards(devilId_).row(0))
      rewardItemIcon->setSprite(GetItemIconSprite(tier->RewardList[0].ItemType, tier->RewardList[0].DataId));
    const Quota entries = entriesOf(mode, devilId_);
    leftQuota->setText(entries.text("TEXT_DUNGEON_LEFT_QUOTA"));
    showUsable(*enterBtn, entries.left() > 0);
    showUsable(*sweepBtn, entries.left() > 0 && canSweep(mode, devilId_));
  }

  void sweep() {
    if (!mayBeginChallengeOrToast()) return;
    const int32 before = entriesOf(mode, devilId_).left();
    sweepDevil(devilId_);
    const DevilChallengeRewardData* tier = tables().GetDevilChallengeReward(devilId_, record().MaxDamage);
    if (tier && entriesOf(mode, devilId_).left() < before)
      showRewardFlight(damageRewards(mode, tier->RewardList)[0], sweepBtn->node().canvasPosition());
  }

  int32 devilId_ = 1;
};

COMPONENT(DevilsWorldDetailPopup)

}  // namespace

void showDevil(int32 devil) {
  PopupManager::Instance->ShowPopup<DevilsWorldDetailPopup>("DevilsWorldDetailPopup")->Show(devil);
}
