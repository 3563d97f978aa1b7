// What a visual effect is made of, read from a file of assets/effects. hit.xml tells how such a file is
// written. Particles plays it.
//
// In the files x grows to the right, y DOWN and angles turn with the clock, as in every drawing.
#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/AssetXml.h"
#include "engine/art/ArtNames.h"
#include "engine/art/Sprite.h"
#include "engine/motion/Curve.h"

class Art;

class Effect {
 public:
  struct Span {
    float low = 0, high = 0;
  };
  // Throws out pictures: a shower of sparks, or a single ring that grows and fades.
  struct Emitter {
    const Sprite* sprite = nullptr;
    float spriteSize = 1;  // drawn for this `size`, the largest one
    Vec2 at;
    float after = 0, lasts = 0;       // when, in seconds from the start of the effect
    int count = 0;                    // at once, when it begins
    float rate = 0;                   // then so many a second
    Span life{0.5f, 0.5f};            // seconds
    Span ring;                        // how far from `at` they begin
    float direction = 0, spread = 0;  // degrees: the middle and the whole width
    Span speed, turn, spin, size{1, 1};
    float gravity = 0;   // units a second, each second
    float drag = 0;      // the part of the speed that is lost in a second, roughly
    float flat = 1;      // of a ring on the ground: its height as a part of its width
    float glow = 0;      // 1: only adds light to what is below
    bool aimed = false;  // points where it flies
    bool lying = false;  // the drawing, too, is as flat as the ring
    bool world = false;  // stays behind when the effect moves
    std::optional<Curve> grow, wide, high, fade;  // factors over the life, which goes from 0 to 1
    std::vector<Color> colors;                    // spread over the life
  };

  const std::vector<Emitter>& emitters() const { return emitters_; }
  float seconds() const { return seconds_; }  // until all is gone; of a loop: a round
  bool loops() const { return loops_; }
  float warm() const { return warm_; }  // seconds that have passed when it is first seen

 private:
  friend class Effects;
  std::vector<Emitter> emitters_;
  float seconds_ = 0, warm_ = 0;
  bool loops_ = false;
};

// All effects of a folder. A file holds one, and its variants: the same in other colours.
class Effects {
 public:
  Effects(std::filesystem::path folder, Art* art) : folder_(std::move(folder)), art_(art) {}
  // "hit", or "hit/blue" for a variant. Null, with a line in the log, when missing.
  const Effect* find(const std::string& name);

 private:
  struct Place {  // of an effect within another one
    Vec2 at;
    float after = 0;
    std::vector<pugi::xml_node> colors{};  // elements whose colours go before those of the file
  };
  bool read(const std::string& name, Effect& effect, const Place& place);
  void readEmitter(const AssetXml& file, pugi::xml_node node, Effect& effect, const ArtNames& colors,
                   const Place& place);
  void readShapes();

  std::filesystem::path folder_;
  Art* art_;
  std::map<std::string, std::string, std::less<>> shapes_;  // drawings that all effects share, by name
  std::map<std::string, std::unique_ptr<Effect>> effects_;
};
