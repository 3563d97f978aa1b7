#include "battle/Soldier.h"

#include <cmath>

#include "app/DataGame.h"
#include "app/ResourceManager.h"
#include "app/SoundManager.h"
#include "base/Format.h"
#include "battle/Battle.h"
#include "battle/BattleParameterCalculator.h"
#include "battle/SkillManager.h"
#include "player/Change.h"
#include "player/Player.h"
#include "player/growth/Shares.h"
#include "player/social/Guild.h"
#include "records/PropertyStorage.h"
#include "tables/CommonData.h"
#include "widgets/FloatingTexts.h"

void Soldier::RegisterEvent() {
  Player::Instance->Fight.hero = &battleParam_;
  Player::Instance->Fight.heroNow = &playBattleParam_;

  // Applies new bonuses at once. Between fights this also fills up the hero's hit points.
  auto grow = [this] { updateBattleParameter(!battle().InBattle()); };
  for (Event<>* event : {&Player::OnAbilityChanged,
                         &Player::OnTrainingCompleted,
                         &Player::OnMedalChanged,
                         &Player::OnElixirChanged,
                         &Player::OnTattooChanged,
                         &Player::OnBaguaChanged,
                         &Player::OnCharacterTitleLevelChanged,
                         &Player::OnAssistOptionChanged,
                         &Player::OnEquipmentCollected,
                         &Player::OnSkillCollected,
                         &Player::OnDevilAbilityChanged,
                         &Player::OnDimensionSwordChanged,
                         &Player::OnHeroSkillLevelUp,
                         &Player::OnPromotionChanged,
                         &Player::OnRingChanged,
                         &Player::OnJewelDeckChanged,
                         &Player::OnTerritoryBuildingChanged,
                         &Player::OnMasteryAbilityChanged,
                         &Player::OnCostumeFrameChanged,
                         &Player::OnAdsBuffChanged})
    listen(*event, grow);
  for (Event<bool>* event : {&Player::OnArtifactLevelUpChanged, &Player::OnLiandanLevelUpChanged})
    listen(*event, [grow](bool succeeded) {
      if (succeeded) grow();
    });
  listen(Player::OnJewelSlotChanged, grow);

  auto change = [this] { updateBattleParameter(false); };
  listen(Player::OnStatChanged, change);
  listen(Player::OnPetChanged, change);
  listen(Player::OnEquipmentChanged, change);
  listen(Player::OnSoldierLevelChanged, change);
  listen(Player::OnEmblemLevelChanged, change);
  listen(Guild::GuildBuffChangedEvent, &Soldier::updatePlayContentsBattleParameter);

  listen(Player::OnSkillLevelUp, &Soldier::initSkill);
  listen(Player::OnSkillChanged, [this](int32 group) {
    initSkill(group);
    // The levels of his skills are part of his battle power.
    updateBattleParameter(false);
  });
  listen(Player::OnSkillSlotChanged, &Soldier::changeSkillSlot);
  listen(Player::OnSkillDeckChanged, &Soldier::resetSkillPassedTime);
  listen(Player::OnHeroLevelChanged, &Soldier::showLevelUpEffect);
  listen(Player::OnAppearanceChanged, &Soldier::RefreshCharacterVisual);
  listen(Player::OnCostumeChanged, [this] {
    updateBattleParameter(false);
    RefreshCharacterVisual();
    ChangeState(CreatureState::IDLE);
  });
}

// Helps the player to find the hero. On an open field, a light shines behind him. In other fights, an arrow
// points at him if he is small, or if others look like him, as in guild battles.
void Soldier::UpdateScale() {
  constexpr float small = 0.5f, aboveBar = 0.5f;
  node().find("Light")->setActive(battle().mode().openField);
  Node& arrow = *node().find("Arrow");
  arrow.setActive(battle().mode().heroScale < small || battle().isGuildBattle());
  arrow.position.y = overHead * UiHeight() / node().scale.y + (battle().mode().heroBar ? aboveBar : 0);
}

void Soldier::destroyed() { Player::Instance->Fight.hero = Player::Instance->Fight.heroNow = nullptr; }

void Soldier::battleParameterChanged() {
  battle().CharacterMoveSpeed = static_cast<float>(battleParam_.MoveSpeed);
  if (battle().BattleContentsType() != BattleContentsType::NONE) battlePower_ = battlePower();
  battle().UpdateBattlePower();
  Change change;
  for (TitleGroup title :
       {TitleGroup::HP, TitleGroup::DAMAGE, TitleGroup::CRITICAL_PROB, TitleGroup::CRITICAL_DAMAGE,
        TitleGroup::DEFENSE, TitleGroup::PENETRATION, TitleGroup::SKILL_DAMAGE, TitleGroup::ATTACK_SPEED,
        TitleGroup::SUPER_CRITICAL, TitleGroup::SKILL_DEFENSE, TitleGroup::SKILL_PENETRATION})
    change.title(title);
}

double Soldier::battlePower() const {
  const BattleParameter& own = battleParam_;
  double critical = own.CriticalProb * 0.0001;
  double power = (1 + own.Penetration) * (1 + own.CriticalResist * 0.0001) *
                 (0.1 * mapHp_ * (1 + own.Defense + own.SkillDefense) +
                  own.AttackSpeed * own.Damage * (1 - critical + own.CriticalDamage * critical));

  double levels = 0;
  for (auto [type, worth] : {std::pair(SkillType::ACTIVE, 1), {SkillType::PASSIVE, 2}})
    for (const SkillData& group : tables_->GetSkillGroups(type, type_))
      if (auto owned = state().GetSkill(type, type_, group.GroupId)) levels += worth * owned->Level;
  double skills = (1 + std::max(own.SkillDamage, 0.)) * (levels > 0 ? levels : 1);
  // The better the skills already are, the less an improvement adds. Together they add at most 2,000 million.
  return power + 2e9 * (1 - std::pow(16, -skills * (1 + own.SkillPenetration) / 1e6));
}

std::string Soldier::Explain() const {
  const BattleParameter& more = playContentsBattleParam_;
  const AbilityOption& rewards = Player::Instance->AbilityOpt();  // also fills in battleFormula
  return BattleParameterCalculator::Explain(*state().GetEquippedHero(type_), state()) +
         formatText(
             "\nIn {0}: DAMAGE +{1:0.##}%  HP +{2:0.##}%  CRITICAL_DAMAGE +{3:0.##}%  DEFENSE +{4:0.##}%\n",
             battle().BattleContentsType(), 100 * more.Damage, 100 * more.Hp, 100 * more.CriticalDamage,
             100 * more.Defense) +
         formatText("Battle power: {0:N0}\n", battlePower_) +
         formatText("Rewards: GOLD x{0:0.##}  EXP x{1:0.##}\n", rewards.GoldRewardUp, rewards.ExpRewardUp) +
         "\nShares of the battle formula\n" + sharesText(DataGame::Instance->battleFormula);
}

void Soldier::changeSkillSlot(int32 group) {
  initSkill(group);
  // Ends the skill effects on the hero, also those of enemies' skills. An effect only continues if it is the
  // first effect of an equipped skill.
  for (auto [effect, name] : members<SkillEffectType>()) {
    bool stays = std::ranges::any_of(skillList_, [&, effect = effect](const SkillGroup& known) {
      return firstEffect(*known.skills.front().skillData) == effect &&
             isEquippedSkill(SkillType::ACTIVE, known.id);
    });
    if (!stays) expireSkillEffect(effect);
  }
  if (SkillInfo* changed = findSkill(group)) changed->restart();
  updateBattleParameter(false);
}

void Soldier::resetSkillPassedTime() {
  for (SkillGroup& group : skillList_) {
    SkillInfo& skill = group.skills.front();
    SkillActionType action = skill.skillData->ActionType;
    bool lasts = action == SkillActionType::DOT || action == SkillActionType::BUFF ||
                 action == SkillActionType::DEBUFF;
    if (skill.activated && lasts) SkillManager::Instance->FinishSkill(skill.skillInstanceId);
    if (group.id != 0) skill.restart();
  }
  updateBattleParameter(false);
}

void Soldier::showLevelUpEffect() {
  SpriteNotify(ResourceManager::Instance->GetSpriteFromAtlas("UI_Effect", "fx_levelup_label"),
               battle().onCanvas(getCenterPos() + Vec2{0, (overHead + 0.35f) * UiHeight()}), {288, 88});
  SoundManager::Instance->PlaySFX("SOUND_SFX_LEVEL_UP");
}
