// A figure that plays the clips of a rig. It calculates its pose only when it is drawn or asked for a bone,
// so hidden figures cost almost nothing. Clips, skins and bones that the rig doesn't have are ignored.
#pragma once

#include <initializer_list>
#include <optional>
#include <string_view>
#include <vector>

#include "base/Event.h"
#include "engine/motion/Rig.h"

class Painter;

// Something that happened while a clip was playing. The texts belong to the rig.
struct SkeletonEvent {
  std::string_view clip;
  std::string_view name;  // empty: the clip has ended, or a loop has finished a round
  std::string_view text;
  int number = 0;
  bool completed() const { return name.empty(); }
};

class Skeleton {
 public:
  explicit Skeleton(const Rig* rig = nullptr);

  bool hasSkin(std::string_view name) const { return rig_ && rig_->hasSkin(name); }
  float seconds(std::string_view clip) const;  // 0 when missing

  // Replaces the figure's skins by these, except those of alwaysWear(). Clips continue. Returns false if the
  // figure already wears them.
  bool wear(std::span<const std::string_view> skins);
  bool wear(std::initializer_list<std::string_view> skins) {
    return wear(std::span(skins.begin(), skins.size()));
  }
  bool wear(std::string_view skin) { return wear({skin}); }
  // Sets skins, separated by spaces, that the figure always wears below all others, such as a mount.
  void alwaysWear(std::string_view skins);

  // Requests the figure's pictures before it is drawn for the first time. Returns whether all of them are
  // ready.
  bool ready();

  // play() starts a clip. Where clips on several tracks move the same bone, the highest track counts. Returns
  // false if there is no such clip; then the current clip goes on.
  static constexpr int trackCount = 3;
  bool play(std::string_view clip, bool loop, float speed = 1, int track = 0);
  // Plays the clip after the current one has ended. A loop ends with its current round.
  bool queue(std::string_view clip, bool loop, float speed = 1, int track = 0);
  void seek(float seconds, int track = 0);
  void clearTracks();
  // Removes all clips and returns to the setup pose and to speed 1. Skins and tint are kept.
  void restart();

  std::string_view current(int track = 0) const;  // empty without a clip
  float currentSeconds(int track = 0) const;      // the whole length of that clip
  float played(int track = 0) const;              // seconds of it

  float speed = 1;  // of all tracks
  Color tint;

  void update(float seconds);
  // Returns what happened in the last update, in order. After the update, `happened` is raised for each of
  // these events.
  std::span<const SkeletonEvent> events() const { return events_; }
  Event<const SkeletonEvent&> happened;

  void draw(Painter& painter, const Placement& at, float opacity = 1);
  // Returns the bone's placement in the figure, in canvas units, or nothing if the rig has no such bone.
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
    bool over = false;  // has reached its end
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
  std::string always_, worn_;        // skins, each after a space
  const Rig::Look* look_ = nullptr;  // for the current skins; set when the figure is first seen
  Track tracks_[trackCount];
  std::vector<BonePose> bones_, before_;  // now; when the last clip began
  std::vector<SlotPose> slots_;
  std::vector<Placement> placed_;
  std::vector<SkeletonEvent> events_;
  float blend_ = 0;  // seconds left until the new clip has fully replaced the pose `before_`
  bool posed_ = false;
  int unseen_ = 2;  // updates since the last pose was calculated, at most 2
};

// Returns the angle in degrees, counterclockwise.
float angleOf(const Placement& placement);
