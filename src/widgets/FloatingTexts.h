// Short texts and pictures that pop up over the field. Points are those of the canvas, such as
// unit.node().canvasPosition(). They come from pools: when too much happens at once, some aren't shown.
#pragma once

#include <string>

#include "engine/Geometry.h"
#include "records/GameEnums.h"

struct Sprite;

// Numbers are shown while the player wants to see battle effects. The higher the step of a critical hit, the
// higher and larger its number; one that is `slight` is small and grey. Over a whole screen they scatter
// differently than over a unit.
void ShowDamageTextAtWorld(double value, Vec2 point, DamageType type, int32 upperCriticalNo = 0,
                           bool slight = false);
void ShowDamageTextAtScreen(double value, Vec2 point, DamageType type, int32 upperCriticalNo = 0,
                            bool slight = false);

void TextNotify(const std::string& content, Vec2 point);
void SpriteNotify(const Sprite* sprite, Vec2 point, Vec2 size);
