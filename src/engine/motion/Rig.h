// A figure's bones, drawn parts, skins and clips, read from a file of assets/rigs. hero.xml explains how such
// a file is written. A Skeleton plays the clips.
//
// In the files, x grows to the right, y grows DOWNWARDS and angles are clockwise, as in every drawing.
// Figures look to the right, unless the file says faces="left".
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
    int parent = -1;  // index of an earlier bone; -1: none
    Vec2 at;          // the position in the parent
    float turn = 0;
  };
  struct Slot {
    std::string name;
    int bone = 0;
    std::string part;                // used if no skin has another part for the slot
    std::vector<std::string> swaps;  // other parts that clips can show here
    int firstPicture = 0;            // where its pictures begin in a Look: `part`, then `swaps`
  };
  struct Motion {
    enum What : uint8 { X, Y, Turn, ScaleX, ScaleY, Alpha, Part };
    What what;
    int of;  // index of the bone, or of the slot for Alpha and Part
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

  // Returns the pictures of all slots in these skins. A later skin covers an earlier one; unknown skins are
  // skipped.
  const Look& look(std::span<const std::string_view> skins) const;
  // Returns an SVG drawing of the figure in these skins, as it stands without a clip. Its units are those of
  // the rig's file. It contains only these slots, or all if `slots` is empty.
  std::string still(std::span<const std::string_view> skins, std::span<const std::string_view> slots) const;

 private:
  friend class RigReader;
  struct Skin {
    std::vector<int> slots;  // slots that the skin covers
    ArtNames colors;
    std::map<std::string, std::string, std::less<>> parts;  // by slot; without an entry, the slot's own part
  };
  struct Worn {
    const std::string* part;
    const ArtNames* colors;
  };
  std::vector<Worn> worn(std::span<const std::string_view> skins) const;  // one for each slot
  const Sprite* picture(const std::string& part, const ArtNames& colors) const;

  float scale_ = 1;
  bool facesLeft_ = false;
  std::vector<Bone> bones_;
  std::vector<Slot> slots_;
  std::vector<Clip> clips_;
  std::map<std::string, Skin, std::less<>> skins_;
  std::map<std::string, std::string, std::less<>> parts_;  // drawings by name
  std::string before_, after_;                             // SVG before and after every drawing
  ArtNames colors_;
  Art* art_ = nullptr;
  mutable std::map<std::string, Look, std::less<>> looks_;
};

// All rigs of a folder. Each is read when it is first used.
class Rigs {
 public:
  // If `art` is null, the rigs have no pictures.
  Rigs(std::filesystem::path folder, Art* art) : folder_(std::move(folder)), art_(art) {}
  // Returns null and logs a warning if there is no such file.
  const Rig* find(const std::string& name);

 private:
  std::filesystem::path folder_;
  Art* art_;
  std::map<std::string, std::unique_ptr<Rig>> rigs_;
};
