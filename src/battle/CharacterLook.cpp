// The appearance of heroes: one figure for each mount, with the skins of the costume.
#include "app/DataGame.h"
#include "app/Popup.h"
#include "battle/Battle.h"
#include "battle/Character.h"
#include "engine/motion/Figure.h"
#include "engine/text/Markup.h"
#include "engine/widgets/Label.h"
#include "records/PropertyStorage.h"
#include "records/messages/WorldBoss.h"
#include "tables/CommonData.h"
#include "widgets/UICharacterWidget.h"

// The order of the child nodes matters, because show() uses the MountType as an index into this
// list.
void Character::created() {
  for (const Node* child : node().children())
    if (auto* figure = child->get<Figure>()) figures_.push_back(figure);
}

// A hired soldier takes its mount and skins from its table row, so `creature_` must be set before.
// Other units take them from the costume and the hero in their state.
void Character::RefreshCharacterVisual() {
  giant_ = false;
  if (role_.isTerritorySoldier) return show(creature_->MountType, HeroSkins::of(*creature_));
  int32 id = state().GetEquippedCostumeId(CostumeType::COSTUME);
  const CostumeData* costume = tables_->GetCostumeData(CostumeType::COSTUME, id);
  giant_ = costume && costume->GiantMode;
  // The hero goes on foot without a costume, and also if IsCostumeMountInfo() is true for the
  // costume.
  bool rides = costume && !DataGame::Instance->clientStoredData.IsCostumeMountInfo(id);
  HeroSkins skins = HeroSkins::of(costume, state().GetEquippedHero(CreatureType::KNIGHT).get());
  // No shield is drawn while none is equipped, whatever the skins above contain.
  if (!state().GetEquipped(EquipmentType::SHIELD, CreatureType::KNIGHT)) skins.shield = {};
  show(rides ? costume->MountType : MountType::NONE, skins);
}

// Shows the figure for this mount with these skins. If it is already shown, its animation continues.
void Character::show(MountType mount, const HeroSkins& skins) {
  figure_ = figures_.at(static_cast<std::size_t>(mount));
  for (Figure* figure : figures_) figure->node().setActive(figure == figure_);
  skins.dress(*figure_);
  RefreshScaleAndBox();
}

// The width keeps its sign, so a mirrored figure stays mirrored. With a heroScale of 2, a giant
// whose scale.x was -2 gets {-2.6, 2.6}.
void Character::RefreshScaleAndBox() {
  float size = battle().mode().heroScale * (giant_ ? 1.3f : 1);
  node().scale = {std::copysign(size, node().scale.x), size};
  measure(figure_->node());
  UpdateScale();
}

// Only the figure moves; the node stays at the unit's real position. The offset is divided by the
// node's scale because the figure is its child: at a scale.x of -2, 0.5 to the right becomes a
// local x of -0.25.
void Character::SeeAt(Vec2 place) {
  aside_ = place - getCenterPos();
  figure_->node().position = aside_ * Vec2{1 / node().scale.x, 1 / node().scale.y};
}

void Character::play(std::string_view animation, bool loop, float speed) {
  Skeleton& skeleton = figure_->skeleton();
  skeleton.play(animation, loop, speed);
  // An attack for which the figure has no animation ends in the next frame.
  bool blow = State() == CreatureState::ATTACK || animation.starts_with("attack");
  // At double speed, an animation of 1 second gives 0.5. An animation that is no blow sets the
  // time to 0.
  attackTime_ = blow ? std::max(skeleton.seconds(animation) / speed, 0.001f) : 0;
}

// Other players at the world boss. They are only shown: their attacks do no damage.

void Character::InitWorldBossParticipant(const WorldBossParticipantInfo& info) {
  beginLife();
  role_ = {.dummy = true};
  type_ = CreatureType::KNIGHT;
  creatureId_ = 1;
  IsTargetable = false;
  battleParam_ = playBattleParam_ = playContentsBattleParam_ = {};
  monsterKillCount_ = 0;

  const CostumeData* costume = tables_->GetCostumeData(CostumeType::COSTUME, info.CostumeId);
  giant_ = costume && costume->GiantMode;
  show(mountOf(costume, info.Mounted), HeroSkins::of(costume));

  if (!info.UserName.empty()) label_ = ObjectPool::Instance->GetObject("LevelText", Popup::canvasNearest());
  if (label_) {
    // The guild gets its own line above the name. Without a guild there is no empty line.
    std::string guild =
        info.GuildName.empty() ? "" : "<color=#FFD800>[" + literal(info.GuildName) + "]</color>\n";
    label_->get<Label>()->setText(guild + literal(info.UserName));
    placeLabel();
  }
  ChangeState(CreatureState::IDLE, true);
}

// The state isn't changed here, so it is the animation's name that lets play() time this as an
// attack.
void Character::PlayWorldBossParticipantAttack() {
  constexpr std::string_view blows[] = {"attack1", "attack2", "attack3"};
  if (!IsDied()) play(blows[engine().visualRandom.range(0, 3)], false, 1);
}

void Character::placeLabel() {
  if (label_) label_->setCanvasPosition(battle().onCanvas(getCenterPos() + Vec2{0, 1.05f * UiHeight()}));
}
void Character::HideUserInfo() { label_.end(); }
