#include "widgets/StandOut.h"

#include <algorithm>

void standOut(Label& text, Color ink) {
  constexpr float width = 0.1f;
  text.color = brightened(ink);
  text.style().bold = true;
  text.style().outline = std::max(text.style().outline, width);
}
