// Names that stand for a colour, a size or a text in drawings. $cloth is replaced by the value of `cloth`,
// $cloth- by the darker and $cloth+ by the lighter shade of that colour. Write ${cloth} if a letter follows.
// If the value is itself a name, it is replaced, too.
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Geometry.h"

class ArtNames {
 public:
  // Names that are missing here are looked up in `outer`, which must exist as long as this object.
  explicit ArtNames(const ArtNames* outer = nullptr) : outer_(outer) {}

  void set(std::string_view name, std::string_view value);  // the value may use names, too
  bool has(std::string_view name) const;                    // without looking in `outer`

  // Replaces the names by their values. An unknown name becomes a very bright colour, and is returned in
  // `unknown`.
  std::string paint(std::string_view text, std::string* unknown = nullptr) const;
  // Like paint(), but for the names of pictures and parts, such as Frame_$cloth: the value `gold` isn't
  // replaced by the colour `gold`. Only $cloth- and $cloth+ are always colours.
  std::string fill(std::string_view text) const;

  // Reads a colour: #rgb, #rrggbb or #rrggbbaa.
  static Color color(std::string_view text);

 private:
  const std::string* find(std::string_view name) const;
  std::string replace(std::string_view text, bool follows, std::string* unknown) const;

  const ArtNames* outer_;
  std::vector<std::pair<std::string, std::string>> values_;
};
