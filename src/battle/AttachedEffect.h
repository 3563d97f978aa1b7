// An effect from a pool that hangs on a bone of the figure above it while it is switched on. It turns by as
// much as the bone has turned since then.
//
//   <attached name="Skill/eff_Dragon_FireBreath" bone="mouth" delay=".3" seconds="clip"/>
//
// name      what SetEffectActive calls it by, and its pool unless `effect` names another
// offset    from the bone; angle: degrees; scales="no": it doesn't take the bone's size
// delay     seconds until it is seen
// seconds   from switching on to its end; "clip": as long as what the figure plays; none: until switched off
// plays     the clip of an effect that is a figure; loop
#pragma once

#include <optional>
#include <string>

#include "app/ObjectPool.h"
#include "engine/Node.h"

class AttachedEffect : public Component {
 public:
  // Nothing happens when the unit has no effect of that name. One that runs begins anew.
  static void SetEffectActive(Node& unit, std::string_view name, bool active);

  void lateFrame() override;
  void hidden() override { Hide(); }
  bool set(std::string_view attribute, std::string_view value) override;

 private:
  void Show();
  void Hide();
  Routine run();
  void replay();
  std::optional<Placement> boneNow() const;  // within the figure's node

  std::string pool_, bone_, clip_ = "skeleton";
  Vec2 offset_;
  float angle_ = 0, delay_ = 0;
  bool scales_ = true, loops_ = false, endsWithClip_ = false;
  std::optional<float> seconds_;

  bool waiting_ = false;
  Lease effect_;
  float baseAngle_ = 0;  // of the effect, less that of the bone when it appeared
};
