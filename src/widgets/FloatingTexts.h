// Short texts and pictures that appear above the field. Points are canvas points, such as
// unit.node().canvasPosition(). The texts come from pools: if too many appear at once, some aren't shown.
#pragma once

#include <string>

#include "engine/Geometry.h"
#include "records/GameEnums.h"

struct Sprite;

// These functions show a number, if the player has battle effects switched on. A critical hit can cause extra
// hits: `upperCriticalNo` counts them from 1, and each is shown larger and further up than the one before.
// With `slight`, the number is small and grey. The function for the whole screen spreads numbers more widely
// than the one for a place in the world.
void ShowDamageTextAtWorld(double value, Vec2 point, DamageType type, int32 upperCriticalNo = 0,
                           bool slight = false);
void ShowDamageTextAtScreen(double value, Vec2 point, DamageType type, int32 upperCriticalNo = 0,
                            bool slight = false);

void TextNotify(const std::string& content, Vec2 point);
void SpriteNotify(const Sprite* sprite, Vec2 point, Vec2 size);
