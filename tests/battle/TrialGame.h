// A game on its own, without a server, whose player has come to some stage: for whoever looks at fights.
#pragma once

#include <functional>

#include "app/Application.h"
#include "engine/Engine.h"

// Makes the managers, the player, all pools and the field, and hunts. `frame` lets the engine run for one.
void beginTrial(Engine& engine, Settings settings, Clock& clock, int32 stage,
                const std::function<void()>& frame);
