// What drawings call by name: colours, sizes, signs. $cloth stands for the value of `cloth`, $cloth- for the
// shade and $cloth+ for the light of that colour, ${cloth} where a letter follows. A value may be the name of
// another one, which it stands for then.
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Geometry.h"

class ArtNames {
 public:
  // Names that are missing here are looked up in `outer`, which has to live as long.
  explicit ArtNames(const ArtNames* outer = nullptr) : outer_(outer) {}

  void set(std::string_view name, std::string_view value);  // the value may use names, too
  bool has(std::string_view name) const;                    // itself, without `outer`

  // Puts the values in place of the names. An unknown name becomes a colour that nobody overlooks, and is
  // told in `unknown`.
  std::string paint(std::string_view text, std::string* unknown = nullptr) const;
  // The same for texts that name things: a value is taken as it is written.
  std::string fill(std::string_view text) const;

  // #rgb, #rrggbb or #rrggbbaa
  static Color color(std::string_view text);

 private:
  const std::string* find(std::string_view name) const;
  std::string replace(std::string_view text, bool follows, std::string* unknown) const;

  const ArtNames* outer_;
  std::vector<std::pair<std::string, std::string>> values_;
};
