// Tags in texts: <color=#RRGGBB>, <color=#RRGGBBAA>, <color=red>, <size=24>, <b>, each closed by its </...>
// or by the end of the text. Everything else is shown as it is written.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"

struct Markup {
  explicit Markup(std::string_view source);

  struct Span {
    std::size_t begin, end;  // bytes of `text`
    std::optional<Color> color;
    float size = 0;  // canvas units; 0: unchanged
    bool bold = false;
  };
  std::string text;         // what is seen
  std::vector<Span> spans;  // a later one covers an earlier one
};

// Returns the text with < > { } as plain characters. Use it for everything that other players have written.
std::string literal(std::string_view text);
