// Shows a rig on a node: a fighter on the battlefield, or a preview on a screen.
#pragma once

#include <optional>
#include <string>

#include "engine/Node.h"
#include "engine/motion/Skeleton.h"

class Figure : public Component {
 public:
  // Replaces the skeleton by a new one with this rig. Subscribe to the new skeleton's events again. If there
  // is no such rig, nothing is shown.
  void setRig(std::string_view name);
  Skeleton& skeleton() { return *skeleton_; }

  float unit = 1;  // scale of the drawings: about 0.01 on the battlefield, which is enlarged 100 times

  // Makes the figure red and a little squashed for a moment, whatever it plays. `strength` is at most 1.
  void flinch(float strength) { flinch_ = strength; }

  // Returns the bone's placement on the canvas, or nothing if there is no such bone.
  std::optional<Placement> bone(std::string_view name);

  void shown() override;
  void frame() override;
  void draw(Painter& painter, const Placement& at, float opacity) override;
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  std::optional<Skeleton> skeleton_{std::in_place};
  std::string clip_;  // from the template; starts again each time the figure is shown
  bool loops_ = true;
  float flinch_ = 0;  // from 1 down to 0
};

// Keeps its node on a bone of the figure that contains it. If `turns` is set, the node also turns with the
// bone.
class BoneFollower : public Component {
 public:
  std::string bone;
  bool turns = false;

  void lateFrame() override;
  bool set(std::string_view attribute, std::string_view value) override;
};
