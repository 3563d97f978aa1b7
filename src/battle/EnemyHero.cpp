#include "battle/EnemyHero.h"

#include "engine/Templates.h"
#include "engine/motion/Figure.h"
#include "tables/CreatureTables.h"

void EnemyHero::afterInit() {
  figure_ = node().below<Figure>();
  figure_->skeleton().wear({creature_->Armor.empty() ? "costume/01" : creature_->Armor,
                            creature_->RightHand.empty() ? "sword/01" : creature_->RightHand});
  dir_ = Direction::LEFT;
  node().scale.x = -std::abs(node().scale.x);  // figures of heroes are drawn looking to the right
  measure(figure_->node());
}

void EnemyHero::changeAnimation(std::string_view name, float speed, bool loop) {
  Skeleton& skeleton = figure_->skeleton();
  skeleton.play(name, loop, speed);
  // The seconds until the boss can act again. After a slow attack, this is before the animation ends, as with
  // all enemies.
  float limit = skeleton.seconds(name) * speed;
  if (name.starts_with("attack_")) limit = std::min(limit, skeleton.seconds(name) / speed);
  attackTime_ = State() == CreatureState::ATTACK ? std::max(limit, 0.001f) : 0;
}

void EnemyHero::ChangeState(CreatureState state, bool forceState) {
  if (!mayChange(state, forceState)) return;
  state_ = state;
  if (state == CreatureState::IDLE) {
    changeAnimation(type_ == CreatureType::LANCER ? "idle_spear" : "idle", 1, true);
  } else if (state == CreatureState::MOVE) {
    changeAnimation("walk", 1, true);
  } else if (state == CreatureState::DEAD) {
    SetTag(BattleTag::Untagged);
    changeAnimation("defeat", 1, false);
    die(bossFallSeconds);
  }
}

// The body stays for a while before it fades.
Routine EnemyHero::fadeOut(float duration) {
  co_await seconds(0.7 * duration);
  while (node().opacity > 0) {
    node().opacity = std::max(node().opacity - delta() / (0.3f * duration), 0.f);
    co_await nextFrame();
  }
  ReturnToObjectPool();
}

COMPONENT(EnemyHero)
