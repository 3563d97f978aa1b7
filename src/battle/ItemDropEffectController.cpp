/*
 * Moves a reward along an arc to its landing place, lets it lie and fade by the time since Play(),
 * and then gives its node back to the pool.
 */
#include "battle/ItemDropEffectController.h"

#include "app/ObjectPool.h"
#include "base/NumberText.h"
#include "battle/Battle.h"
#include "widgets/FloatingTexts.h"

void ItemDropEffectController::Play(Vec2 from, Vec2 to, float jumpHeight, const RewardData& reward) {
  from_ = from, to_ = to;
  height_ = jumpHeight;
  time_ = 0;
  diamonds_ = reward.ItemType == ItemType::DIAMOND ? reward.Value : 0;
  node().position = from;
  node().opacity = 1;
}

void ItemDropEffectController::frame() {
  bool hurry = Battle::Instance->ContinuousBattleMode();
  float flight = hurry ? 0.4f : 0.5f, rest = 0.8f, fade = hurry ? 0.1f : 0.2f;
  time_ += delta();
  float way = std::min(time_ / flight, 1.f);
  node().position = lerp(from_, to_, way) + Vec2{0, std::sin(std::numbers::pi_v<float> * way) * height_};
  // The exchange sets diamonds_ to 0, so the number appears once, in the frame of landing.
  if (way == 1 && diamonds_ > 0)
    TextNotify("+" + ToMoneyString(std::exchange(diamonds_, 0)),
               Battle::Instance->onCanvas(to_ + Vec2{0, 0.65f}));
  // Normally the fade starts after 1.3 seconds and ends after 1.5.
  node().opacity = std::clamp(1 - (time_ - flight - rest) / fade, 0.f, 1.f);
  if (node().opacity == 0) ObjectPool::Instance->ReleaseObject(&node());
}
