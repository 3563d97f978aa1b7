/*
 * Shows short-lived numbers, texts and pictures on pooled nodes. The two damage functions differ
 * only in their Scatter and share showDamage, which picks pool and look by damage type. All kinds
 * get their node from floating, fill it, start its tweens and set when the lease ends. An empty
 * lease means that nothing is shown. Only damage numbers depend on the battle effects setting.
 */
#include "widgets/FloatingTexts.h"

#include "app/Amounts.h"
#include "app/DataGame.h"
#include "app/ObjectPool.h"
#include "app/Popup.h"
#include "engine/Engine.h"
#include "engine/widgets/Image.h"
#include "engine/widgets/Label.h"
#include "widgets/RisingNumber.h"

namespace {

// A node from the pool may still be faded out or scaled from its last use, so both are reset here.
// The lease is empty if the pool gives no node, and callers must check for that.
Lease floating(const char* pool, Vec2 point) {
  Lease lease = ObjectPool::Instance->GetObject(pool, Popup::canvasNearest());
  if (!lease) return lease;
  lease->setCanvasPosition(point);
  lease->scale = {1, 1};
  lease->opacity = 1;
  return lease;
}

// Damage that the hero deals is large, and white, yellow, orange or light blue. Damage that he takes is small
// and red.
using enum RisingNumber::Kind;
constexpr RisingNumber::Look blow{Dealt, Color::rgb(0xffffff), 44}, critical{Dealt, Color::rgb(0xffc22e), 48},
    upperCritical{Dealt, Color::rgb(0xff8a1f), 46}, skill{Dealt, Color::rgb(0x8fe6ff), 44},
    hurt{Taken, Color::rgb(0xff6b6b), 30}, heal{Taken, Color::rgb(0x7dffa0), 32},
    word{Word, Color::rgb(0xfff3c4), 30};

// How far numbers are moved from their point, in canvas units.
struct Scatter {
  float step;     // how much higher each extra hit of a critical hit is shown
  float lift;     // added to the height of all extra hits
  Vec2 anywhere;  // for skill damage: multiplied by random numbers
};

void showDamage(double value, Vec2 point, DamageType type, int32 upperCriticalNo, bool slight,
                const Scatter& scatter) {
  if (!DataGame::Instance->clientStoredData.ReservedBoolValues[Reserved::BattleEffects]) return;
  // For a hit that isn't an extra one this is 0, and the terms with step below vanish.
  auto step = static_cast<float>(upperCriticalNo);
  const char* pool = "DamageNotify";
  RisingNumber::Look look = blow;
  if (type == DamageType::CRITICAL_DAMAGE) {
    pool = upperCriticalNo < 1 ? "CriticalDamageNotify" : "DamageHurtNotify";
    look = upperCriticalNo < 1 ? critical : upperCritical;
    // In the world, the second extra hit appears 2 * 45 + 100 = 190 units above the point. The
    // critical hit itself stays at the point.
    point.y += step * scatter.step + (upperCriticalNo < 1 ? 0 : scatter.lift);
  } else if (type == DamageType::HURT) {
    pool = "DamageHurtNotify";
    look = hurt;
  } else if (type == DamageType::HEAL) {
    pool = "HealNotify";
    look = heal;
  } else if (type == DamageType::SKILL) {
    pool = "SkillDamageNotify";
    look = skill;
    Random& show = Popup::Instance->engine().visualRandom;
    // Skill damage is scattered in both directions, so that several hits on one target don't cover
    // each other.
    point +=
        Vec2{static_cast<float>(show.range(-3, 4)), static_cast<float>(show.range(-4, 5))} * scatter.anywhere;
  }

  Lease number = floating(pool, point);
  Label* label = number ? number->get<Label>() : nullptr;
  if (!label) return;
  label->setText((type == DamageType::HEAL ? "+" : "") + ToDamageString(value));
  label->fontSize() = RisingNumber::usualFont + 3 * step;
  number->get<RisingNumber>()->begin(look, value);
  if (slight) number->get<RisingNumber>()->fadeAway();
  // The tween changes the font size and leaves the node's scale alone.
  auto grow = [label](float size, Ease ease) {
    return change<float>(
        *label, [label] { return label->fontSize(); }, [label](float v) { label->fontSize() = v; }, size, 0.1,
        ease);
  };
  // The number swells to 80, shrinks to 50 and then fades. With a step of 2, the sizes are 86 and
  // 56.
  number->engine()
      .tweens.play(grow(80 + 3 * step, Ease::QuadIn))
      .append(grow(50 + 3 * step, Ease::QuadOut))
      .append(fadeTo(*number, 0, 0.55, Ease::SineIn));
  // This equals the length of the tweens, 0.1 + 0.1 + 0.55 seconds. If they are changed, this must
  // be changed with them, or the node goes back too early.
  number.endAfter(0.75);
}

}  // namespace

void ShowDamageTextAtWorld(double value, Vec2 point, DamageType type, int32 upperCriticalNo, bool slight) {
  showDamage(value, point, type, upperCriticalNo, slight, {45, 100, {10, 10}});
}

void ShowDamageTextAtScreen(double value, Vec2 point, DamageType type, int32 upperCriticalNo, bool slight) {
  constexpr Vec2 screen{1080, 1920};  // fixed, so that numbers move equally far in every window
  // This gives 86.4 units for each extra hit, a lift of 153.6, and factors of 10.8 across and 19.2
  // down for skill damage.
  showDamage(value, point, type, upperCriticalNo, slight,
             {0.045f * screen.y, 0.08f * screen.y, screen * 0.01f});
}

void TextNotify(const std::string& content, Vec2 point) {
  // A text that is still visible isn't shown a second time. The search covers the canvas on which
  // floating places its nodes.
  for (const Node* child : Popup::canvasNearest().children())
    if (const Label* label = child->get<Label>(); label && child->shown() && label->text() == content) return;
  Lease text = floating("TextNotify", point);
  if (!text) return;
  text->get<Label>()->setText(content);
  text->get<RisingNumber>()->begin(word);
  // The text stands for 0.6 seconds and fades for 0.35, which ends just before the lease does.
  text->engine().tweens.play().interval(0.6).append(fadeTo(*text, 0, 0.35));
  text.endAfter(1);
}

void SpriteNotify(const Sprite* sprite, Vec2 point, Vec2 size) {
  Lease picture = floating("SpriteNotify", point);
  if (!picture) return;
  picture->resize(size);
  picture->get<Image>()->setSprite(sprite);
  picture->engine()
      .tweens.play(scaleTo(*picture, {1.5f, 1.5f}, 0.15, Ease::QuadIn))
      .append(scaleTo(*picture, {1, 1}, 0.15, Ease::QuadOut))
      .interval(1)
      .append(fadeTo(*picture, 0, 0.25, Ease::SineIn));
  picture.endAfter(1.5);
}
