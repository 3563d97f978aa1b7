// A figure's bones, drawn parts, skins and clips, read from a file of assets/rigs. hero.xml tells how such a
// file is written. A Skeleton brings it to life.
//
// In the files x grows to the right, y DOWN and angles turn with the clock, as in every drawing; figures look
// to the right.
#pragma once

#include <filesystem>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/art/ArtNames.h"
#include "engine/art/Sprite.h"
#include "engine/motion/Curve.h"

class Art;

class Rig {
 public:
  Rig() = default;
  Rig(const Rig&) = delete;

  struct Bone {
    std::string name;
    int parent = -1;  // an earlier one
    Vec2 at;          // in the parent
    float turn = 0;
  };
  struct Slot {
    std::string name;
    int bone = 0;
    std::string part;                // without a skin
    std::vector<std::string> swaps;  // parts that clips put here
    int firstPicture = 0;            // in a Look: the skin's part, then the swaps
  };
  struct Motion {
    enum What : uint8 { X, Y, Turn, ScaleX, ScaleY, Alpha, Part };
    What what;
    int of;  // the bone; for Alpha and Part the slot
    Curve curve;
  };
  struct Mark {
    float at;
    std::string name;
    std::string text;
    int number;
  };
  struct Clip {
    std::string name;
    float seconds = 1;
    std::vector<Motion> motions;
    std::vector<Mark> marks;
  };
  using Look = std::vector<const Sprite*>;  // null where nothing is drawn

  const std::vector<Bone>& bones() const { return bones_; }
  const std::vector<Slot>& slots() const { return slots_; }
  float scale() const { return scale_; }  // canvas units per unit of the file
  bool facesLeft() const { return facesLeft_; }

  int bone(std::string_view name) const;          // -1 when missing
  const Clip* clip(std::string_view name) const;  // null when missing
  bool hasSkin(std::string_view name) const { return skins_.contains(name); }
  std::vector<std::string> clipNames() const;
  std::vector<std::string> skinNames() const;

  // The pictures of all slots in these skins. A later skin covers an earlier one; missing ones are skipped.
  const Look& look(std::span<const std::string_view> skins) const;
  // The figure at rest in these skins, as SVG in units of the file. `slots` are those to show; none: all.
  std::string still(std::span<const std::string_view> skins, std::span<const std::string_view> slots) const;

 private:
  friend class RigReader;
  struct Skin {
    std::vector<int> slots;  // those that it covers
    ArtNames colors;
    std::map<std::string, std::string, std::less<>> parts;  // by slot, where it's not the slot's own
  };
  struct Worn {
    const std::string* part;
    const ArtNames* colors;
  };
  std::vector<Worn> worn(std::span<const std::string_view> skins) const;  // by slot
  const Sprite* picture(const std::string& part, const ArtNames& colors) const;

  float scale_ = 1;
  bool facesLeft_ = false;
  std::vector<Bone> bones_;
  std::vector<Slot> slots_;
  std::vector<Clip> clips_;
  std::map<std::string, Skin, std::less<>> skins_;
  std::map<std::string, std::string, std::less<>> parts_;  // drawings by name
  std::string before_, after_;                             // what stands around every drawing
  ArtNames colors_;
  Art* art_ = nullptr;
  mutable std::map<std::string, Look, std::less<>> looks_;
};

// All rigs of a folder, each read when it is first asked for.
class Rigs {
 public:
  // Without art there is everything but pictures.
  Rigs(std::filesystem::path folder, Art* art) : folder_(std::move(folder)), art_(art) {}
  // Null, with a line in the log, when there is no such file.
  const Rig* find(const std::string& name);

 private:
  std::filesystem::path folder_;
  Art* art_;
  std::map<std::string, std::unique_ptr<Rig>> rigs_;
};
