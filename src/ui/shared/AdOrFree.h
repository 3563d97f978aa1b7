// Gives a reward after an advert was watched to its end, or at once if the player has bought the adverts off.
//
//   adOrFree(*this, [this] { spin(); });
//
// The screen may be hidden by then, and its routines have ended. If it was destroyed, nothing is called.
// Conditions may have changed during the advert, so the rule that gives the reward has to check them again.
//
// <image class="FilmSign" .../> on the button is only shown if there will be an advert.
#pragma once

#include <functional>

class Component;

void adOrFree(Component& screen, std::function<void()> earned);
