// Gives a reward after an advert was watched to its end, or at once if the player has paid for a game without
// adverts.
//
//   adOrFree(*this, [this] { spin(); });
//
// If the screen was hidden during the advert, `earned` is still called, but the screen's routines have ended.
// If the screen was destroyed, `earned` isn't called. Conditions may have changed during the advert, so the
// rule that gives the reward has to check them again.
//
// <image class="FilmSign" .../> on the button is only shown if there will be an advert.
#pragma once

#include <functional>

class Component;

void adOrFree(Component& screen, std::function<void()> earned);
