// A figure on the stage: a rig in some skins that plays clips. It poses only when it is drawn or asked for a
// bone, so hidden figures cost next to nothing. Clips, skins and bones that the rig lacks are passed over.
#pragma once

#include <initializer_list>
#include <optional>
#include <string_view>
#include <vector>

#include "base/Event.h"
#include "engine/motion/Rig.h"

class Painter;

// What a clip told while it ran. The texts belong to the rig.
struct SkeletonEvent {
  std::string_view clip;
  std::string_view name;  // empty: the clip has ended, or a looping one has come round
  std::string_view text;
  int number = 0;
  bool completed() const { return name.empty(); }
};

class Skeleton {
 public:
  explicit Skeleton(const Rig* rig = nullptr);

  bool hasSkin(std::string_view name) const { return rig_ && rig_->hasSkin(name); }
  float seconds(std::string_view clip) const;  // 0 when missing

  // Puts on these skins in place of all others and returns the slots to the setup pose; clips play on.
  // Returns false if the figure wears them already.
  bool wear(std::span<const std::string_view> skins);
  bool wear(std::initializer_list<std::string_view> skins) {
    return wear(std::span(skins.begin(), skins.size()));
  }
  bool wear(std::string_view skin) { return wear({skin}); }
  // Skins, by spaces, that stay under all that it wears, such as a mount.
  void alwaysWear(std::string_view skins);

  // Asks for the pictures that it needs, as the first drawing does, and tells whether all are there.
  bool ready();

  // A clip on a higher track covers the lower ones where it moves something. False when there is no such
  // clip; then the old one plays on.
  static constexpr int trackCount = 3;
  bool play(std::string_view clip, bool loop, float speed = 1, int track = 0);
  // After the current clip, which gets to its end first; a looping one ends with its present round.
  bool queue(std::string_view clip, bool loop, float speed = 1, int track = 0);
  void seek(float seconds, int track = 0);
  void clearTracks();
  // Clips gone, setup pose, speed 1; skins and tint stay.
  void restart();

  std::string_view current(int track = 0) const;  // empty without a clip
  float currentSeconds(int track = 0) const;      // the whole length of that clip
  float played(int track = 0) const;              // seconds of it

  float speed = 1;  // of all tracks
  Color tint;

  void update(float seconds);
  // What happened in the last update, in order; raised, too, once the update is done.
  std::span<const SkeletonEvent> events() const { return events_; }
  Event<const SkeletonEvent&> happened;

  void draw(Painter& painter, const Placement& at, float opacity = 1);
  // The bone's place within the figure, in canvas units. Nothing when the rig has no such bone.
  std::optional<Placement> bone(std::string_view name);

 private:
  struct Playing {
    const Rig::Clip* clip = nullptr;
    bool loop = false;
    float speed = 1;
  };
  struct Track {
    Playing now;
    std::vector<Playing> queue;
    float time = 0;
    bool over = false;  // stands at its end
  };
  struct BonePose {
    Vec2 at, scale;
    float turn;
  };
  struct SlotPose {
    float alpha;
    int picture;
  };
  void advance(Track& track, float seconds);
  void start(Track& track, const Playing& playing);
  void pose();
  Placement mirror() const;

  const Rig* rig_;
  std::string always_, worn_;        // skins, by spaces
  const Rig::Look* look_ = nullptr;  // of what it wears, from when it is first seen
  Track tracks_[trackCount];
  std::vector<BonePose> bones_, before_;  // now; when the last clip began
  std::vector<SlotPose> slots_;
  std::vector<Placement> placed_;
  std::vector<SkeletonEvent> events_;
  float blend_ = 0;  // seconds left of the way from `before_` into the clip
  bool posed_ = false;
  int unseen_ = 2;  // updates since it last posed, up to 2
};

// Degrees against the clock.
float angleOf(const Placement& placement);
