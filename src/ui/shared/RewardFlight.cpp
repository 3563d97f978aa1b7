#include "ui/shared/RewardFlight.h"

#include <algorithm>

#include "app/Items.h"
#include "app/PopupManager.h"
#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/widgets/Image.h"
#include "player/Player.h"

namespace {

constexpr int mostPieces = 8;

// Returns the place on the main screen that shows this kind of thing. Things without such a place fly to the
// hero's picture.
Vec2 homeOf(const Engine& engine, ItemType type) {
  const char* name = type == ItemType::DIAMOND ? "textDia"
                     : type == ItemType::GOLD  ? "textGold"
                                               : "btnPartyInfo";
  const Node* screen = engine.findShown("Canvas Main");
  const Node* home = screen ? screen->find(name) : nullptr;
  return home ? home->canvasPosition() : Vec2{0, engine.canvasSize().y / 2};
}

}  // namespace

void showRewardFlight(const RewardData& reward, Vec2 from) {
  Player::OnRewardTaken(reward);
  Node& canvas = PopupManager::Instance->canvas(PopupManager::CanvasType::Top);
  Engine& engine = canvas.engine();
  const Vec2 home = homeOf(engine, reward.ItemType);
  const int pieces = static_cast<int>(std::clamp<double>(reward.Value, 1, mostPieces));
  for (int i = 0; i < pieces; ++i) {
    Node* piece = engine.templates->make("FlyingReward", canvas);
    if (!piece) return;
    piece->get<Image>()->setSprite(GetItemIconSprite(reward.ItemType, reward.DataId));
    piece->position = from;
    const Placement spoke = Placement::of(from, 360.f * static_cast<float>(i) / mostPieces);
    const Vec2 out = spoke({static_cast<float>(engine.visualRandom.range(70, 150)), 0});
    engine.tweens.play(moveTo(*piece, out, 0.25))
        .join(scaleTo(*piece, {1, 1}, 0.25))
        .interval(0.05 + 0.04 * i)
        .append(moveTo(*piece, home, 0.45, Ease::QuadIn))
        .join(scaleTo(*piece, {0.55f, 0.55f}, 0.45, Ease::QuadIn))
        .then([piece] { piece->destroy(); });
  }
}
