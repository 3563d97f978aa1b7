#include "widgets/StandOut.h"

#include <algorithm>

void standOut(Label& text, Color ink) {
  constexpr float dark = 0.45f, width = 0.1f;
  const float light = 0.3f * ink.r + 0.59f * ink.g + 0.11f * ink.b;
  text.color = ink;
  text.outlineColor = Color::rgb(light < dark ? 0xf3efff : 0x1d2238);
  text.style().outline = std::max(text.style().outline, width);
}
