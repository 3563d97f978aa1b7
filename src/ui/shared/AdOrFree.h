// What an advert earns is given when it was watched to its end, or at once to a player who has bought freedom
// from adverts.
//
//   adOrFree(*this, [this] { spin(); });
//
// The screen may be hidden by then, where no routine runs; when it is gone, nothing is called. Whatever was
// checked before the advert may have changed: the rule that gives the reward checks again.
//
// <image class="FilmSign" .../> on the button is seen only where an advert comes.
#pragma once

#include <functional>

class Component;

void adOrFree(Component& screen, std::function<void()> earned);
