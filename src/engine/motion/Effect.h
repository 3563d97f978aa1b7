// A visual effect, read from a file of assets/effects. hit.xml explains how such a file is written. Particles
// plays the effect.
//
// In the files, x grows to the right, y grows DOWNWARDS and angles are clockwise, as in every drawing.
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
  // Creates pictures that fly: a shower of sparks, or a single ring that grows and fades.
  struct Emitter {
    const Sprite* sprite = nullptr;
    float spriteSize = 1;  // the largest `size`: the picture is drawn for it, and scaled for others
    Vec2 at;
    float after = 0, lasts = 0;       // seconds until it starts, and how long it works
    int count = 0;                    // created together when the emitter starts
    float rate = 0;                   // created per second after that
    Span life{0.5f, 0.5f};            // seconds
    Span ring;                        // how far from `at` they start
    float direction = 0, spread = 0;  // degrees: the middle and the whole width
    Span speed, turn, spin, size{1, 1};
    float gravity = 0;   // downward speed gained per second
    float drag = 0;      // roughly the share of the speed that is lost per second
    float flat = 1;      // for a ring on the ground: its height as a share of its width
    float glow = 0;      // 1: only adds light to what is below it
    bool aimed = false;  // points in the direction of its flight
    bool lying = false;  // the drawing is as flat as the ring, too
    bool world = false;  // stays where it is when the effect moves
    std::optional<Curve> grow, wide, high, fade;  // factors over the lifetime, which runs from 0 to 1
    std::vector<Color> colors;                    // over the lifetime
  };

  const std::vector<Emitter>& emitters() const { return emitters_; }
  float seconds() const { return seconds_; }  // until everything is gone; for a loop, the length of one round
  bool loops() const { return loops_; }
  float warm() const { return warm_; }  // how many seconds of the effect have passed when it is first seen

 private:
  friend class Effects;
  std::vector<Emitter> emitters_;
  float seconds_ = 0, warm_ = 0;
  bool loops_ = false;
};

// All effects of a folder. A file contains an effect and its variants in other colours.
class Effects {
 public:
  Effects(std::filesystem::path folder, Art* art) : folder_(std::move(folder)), art_(art) {}
  // "hit" is an effect, and "hit/blue" is one of its variants. Returns null if there is no such file. If only
  // the variant is missing, returns the effect in its own colours. Both mistakes are logged.
  const Effect* find(const std::string& name);

 private:
  struct Place {  // of an effect within another one
    Vec2 at;
    float after = 0;
    std::vector<pugi::xml_node> colors{};  // these replace the colours of the file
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
