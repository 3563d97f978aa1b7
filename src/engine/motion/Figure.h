// A rig on a node: a unit on the field, or a preview on a screen.
#pragma once

#include <optional>
#include <string>

#include "engine/Node.h"
#include "engine/motion/Skeleton.h"

class Figure : public Component {
 public:
  // A new figure, with nobody listening to it yet. Nothing is shown when there is no such rig.
  void setRig(std::string_view name);
  Skeleton& skeleton() { return *skeleton_; }

  float unit = 1;  // canvas units for one unit of the node: on the field 0.01

  // Red and a little squashed for a moment, whatever it plays. Strength: up to 1.
  void flinch(float strength) { flinch_ = strength; }

  // The bone's place on the canvas.
  std::optional<Placement> bone(std::string_view name);

  void shown() override;
  void frame() override;
  void draw(Painter& painter, const Placement& at, float opacity) override;
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  std::optional<Skeleton> skeleton_{std::in_place};
  std::string clip_;  // the template's, which begins anew each time the figure is shown
  bool loops_ = true;
  float flinch_ = 0;  // from 1 down
};

// Keeps its node on a bone of the figure that the node hangs under. It turns with the bone when asked to.
class BoneFollower : public Component {
 public:
  std::string bone;
  bool turns = false;

  void lateFrame() override;
  bool set(std::string_view attribute, std::string_view value) override;
};
