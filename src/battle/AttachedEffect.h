// An effect from a pool. While it is switched on, it follows a bone of the figure that it belongs to, and
// turns with the bone.
//
//   <attached name="Skill/eff_Dragon_FireBreath" bone="mouth" delay=".3" seconds="clip"/>
//
//   name      its name for SetEffectActive, and its pool unless `effect` names another one
//   offset    from the bone; angle: in degrees; scales="no": it doesn't grow with the bone
//   delay     seconds until it is visible
//   seconds   from switching it on to its end; "clip": as long as the figure's clip;
//             if missing: until it is switched off
//   plays     the clip, if the effect is a figure; loop: repeat it
#pragma once

#include <optional>
#include <string>

#include "app/ObjectPool.h"
#include "engine/Node.h"

class AttachedEffect : public Component {
 public:
  // Switches the unit's effect with this name on or off, if it has one. Switching on an effect that is
  // already visible plays it from its beginning, but doesn't postpone its end.
  static void SetEffectActive(Node& unit, std::string_view name, bool active);

  void lateFrame() override;
  void hidden() override { Hide(); }
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  void Show();
  void Hide();
  Routine run();
  void replay();
  std::optional<Placement> boneNow() const;  // relative to the figure's node

  std::string pool_, bone_, clip_ = "skeleton";
  Vec2 offset_;
  float angle_ = 0, delay_ = 0;
  bool scales_ = true, loops_ = false, endsWithClip_ = false;
  std::optional<float> seconds_;

  bool waiting_ = false;
  Lease effect_;
  float baseAngle_ = 0;  // the effect's angle minus the bone's angle when the effect appeared
};
