/*
 * Plays a rig's clips on several tracks and draws the figure. update() moves the tracks forward
 * and reports events, but only marks the pose as outdated; pose() works it out when draw() or
 * bone() needs it. Tracks are applied in order, so a later one wins where both move the same
 * thing. All positions stay in the units and directions of the rig's file until upright() converts
 * them.
 */
#include "engine/motion/Skeleton.h"

#include <algorithm>

#include "engine/window/Painter.h"

namespace {
constexpr float blendSeconds = 0.08f;

// Converts from the drawing, where y grows downwards, to the canvas.
Placement upright(const Placement& p, float scale) {
  // Turning y around changes the sign of b, c and y, so a clockwise turn with b = 1 gets b = -1.
  // Only the position is scaled here, because Rig::picture() already asks for its pictures at this
  // scale.
  return {p.a, -p.b, -p.c, p.d, p.x * scale, -p.y * scale};
}
}  // namespace

float angleOf(const Placement& placement) {
  // This is the direction of the x axis, so a mirrored placement with a = -1 and b = 0 gives 180.
  return std::atan2(placement.b, placement.a) * 180 / std::numbers::pi_v<float>;
}

Skeleton::Skeleton(const Rig* rig) : rig_(rig) {
  // Without a rig, the lists stay empty, and the other methods test rig_ or find no clip.
  if (!rig_) return;
  bones_.resize(rig_->bones().size());
  before_.resize(bones_.size());
  placed_.resize(bones_.size());
  slots_.resize(rig_->slots().size());
  events_.reserve(8);
}

float Skeleton::seconds(std::string_view name) const {
  const Rig::Clip* clip = rig_ ? rig_->clip(name) : nullptr;
  return clip ? clip->seconds : 0;
}

bool Skeleton::wear(std::span<const std::string_view> skins) {
  std::string worn;
  // Gives " red hat" for the skins "red" and "hat". The leading space lets ready() put the text
  // straight behind always_.
  for (std::string_view skin : skins) (worn += ' ') += skin;
  if (worn == worn_) return false;
  worn_ = std::move(worn);
  look_ = nullptr;
  return true;
}
void Skeleton::alwaysWear(std::string_view skins) {
  always_ = skins;
  look_ = nullptr;
}

bool Skeleton::ready() {
  if (!rig_) return true;
  // Skins from wear() come last and so cover those from alwaysWear(). The words point into a
  // temporary string, so they can't be used after this statement.
  if (!look_) look_ = &rig_->look(splitWords(always_ + worn_));
  return std::all_of(look_->begin(), look_->end(),
                     [](const Sprite* sprite) { return !sprite || sprite->place; });
}

// Shared by play() and by advance(), which starts queued clips.
void Skeleton::start(Track& track, const Playing& playing) {
  // Blends into the new clip from the last visible pose, if the figure was visible just now.
  if (unseen_ < 2) {
    // bones_ still holds the pose as it was last shown, with any unfinished blend in it, so a clip
    // that interrupts a blend doesn't make the figure jump.
    before_ = bones_;
    blend_ = blendSeconds;
  }
  track.now = playing;
  track.time = 0;
  track.over = false;
  posed_ = false;
}

// Starts the clip from the beginning even if it is playing already, and drops the track's queue.
// If the clip or track doesn't exist, nothing changes.
bool Skeleton::play(std::string_view name, bool loop, float speed, int track) {
  const Rig::Clip* clip = rig_ ? rig_->clip(name) : nullptr;
  if (!clip || track < 0 || track >= trackCount) return false;
  tracks_[track].queue.clear();
  start(tracks_[track], {clip, loop, speed});
  return true;
}

bool Skeleton::queue(std::string_view name, bool loop, float speed, int track) {
  const Rig::Clip* clip = rig_ ? rig_->clip(name) : nullptr;
  if (!clip || track < 0 || track >= trackCount) return false;
  // Nothing on this track would reach an end and fetch the clip from the queue, so it starts at
  // once. Behind a looping clip, it waits for the end of the current round.
  if (!tracks_[track].now.clip || tracks_[track].over) return play(name, loop, speed, track);
  tracks_[track].queue.push_back({clip, loop, speed});
  return true;
}

// Jumps without reporting the events in between. In a clip of 1 second, 2.5 becomes 0.5 if it
// loops, otherwise 1. The blend ends too, so the pose is exactly that of the clip.
void Skeleton::seek(float seconds, int track) {
  Track& sought = tracks_[std::clamp(track, 0, trackCount - 1)];
  if (!sought.now.clip) return;
  float length = sought.now.clip->seconds;
  sought.time =
      sought.now.loop ? std::fmod(std::max(seconds, 0.f), length) : std::clamp(seconds, 0.f, length);
  blend_ = 0;
  posed_ = false;
}

void Skeleton::clearTracks() {
  for (Track& track : tracks_) {
    track.now = {};
    track.queue.clear();
  }
  blend_ = 0;
  posed_ = false;
}

void Skeleton::restart() {
  clearTracks();
  speed = 1;
  // Counts as unseen, so the next clip begins without a blend from the old pose.
  unseen_ = 2;
}

std::string_view Skeleton::current(int track) const {
  const Rig::Clip* clip = tracks_[std::clamp(track, 0, trackCount - 1)].now.clip;
  return clip ? std::string_view(clip->name) : "";
}
float Skeleton::played(int track) const { return tracks_[std::clamp(track, 0, trackCount - 1)].time; }
float Skeleton::currentSeconds(int track) const {
  const Rig::Clip* clip = tracks_[std::clamp(track, 0, trackCount - 1)].now.clip;
  return clip ? clip->seconds : 0;
}

void Skeleton::update(float seconds) {
  events_.clear();
  if (!rig_) return;
  // pose() sets this to 0. At 2, a whole update has passed without the figure being shown, and
  // start() no longer blends.
  unseen_ = std::min(unseen_ + 1, 2);
  // Comes before the tracks advance, so a blend that begins in this update keeps its full time. It
  // runs in real seconds, whatever `speed` is.
  blend_ = std::max(blend_ - seconds, 0.f);
  for (Track& track : tracks_)
    if (track.now.clip && !track.over) advance(track, seconds * speed);
  posed_ = false;
  if (events_.empty() || !happened.hasListeners()) return;
  // Passes a copy of each event, because a handler may call update(), which clears the list.
  for (std::size_t i = 0; i < events_.size(); ++i) happened(SkeletonEvent(events_[i]));
}

// Spends the time piece by piece, as one long step can finish a clip and go on into the next.
// `left` is in the clip's own time.
void Skeleton::advance(Track& track, float seconds) {
  float left = std::max(seconds * track.now.speed, 0.f);
  while (left > 0) {
    const Rig::Clip& clip = *track.now.clip;
    float to = std::min(track.time + left, clip.seconds);
    bool ends = track.time + left >= clip.seconds;
    // A mark exactly at `to` waits for the next step, which begins there, so it isn't reported
    // twice. At the clip's end there is no next step, so it is reported now.
    for (const Rig::Mark& mark : clip.marks)
      if (mark.at >= track.time && (mark.at < to || (ends && mark.at == to)))
        events_.push_back({clip.name, mark.name, mark.text, mark.number});
    left -= to - track.time;
    track.time = to;
    if (!ends) return;

    // An event without a name tells that the clip, or one round of it, has ended.
    events_.push_back({clip.name, {}, {}, 0});
    if (!track.queue.empty()) {
      Playing next = track.queue.front();
      track.queue.erase(track.queue.begin());
      // Converts the rest to the next clip's speed: 0.2 left at speed 2 is 0.1 at speed 1.
      left *= next.speed / track.now.speed;
      start(track, next);
    } else if (track.now.loop) {
      track.time = 0;
      left = std::fmod(left, clip.seconds);  // after a long pause, whole rounds are skipped
    } else {
      track.over = true;
      return;
    }
  }
}

void Skeleton::pose() {
  // Set even if the pose is still valid, because the figure is being shown again. Callers must
  // have made sure that there is a rig.
  unseen_ = 0;
  if (posed_) return;
  posed_ = true;
  const auto& bones = rig_->bones();
  for (std::size_t i = 0; i < bones.size(); ++i) bones_[i] = {bones[i].at, {1, 1}, bones[i].turn};
  std::fill(slots_.begin(), slots_.end(), SlotPose{1, 0});

  for (const Track& track : tracks_) {
    if (!track.now.clip) continue;
    // Values are added to the rig's own position and turn, not to what an earlier track has set,
    // so tracks replace each other and don't add up.
    for (const Rig::Motion& motion : track.now.clip->motions) {
      float value = motion.curve.at(track.time);
      switch (motion.what) {
        case Rig::Motion::X:
          bones_[motion.of].at.x = bones[motion.of].at.x + value;
          break;
        case Rig::Motion::Y:
          bones_[motion.of].at.y = bones[motion.of].at.y + value;
          break;
        case Rig::Motion::Turn:
          bones_[motion.of].turn = bones[motion.of].turn + value;
          break;
        case Rig::Motion::ScaleX:
          bones_[motion.of].scale.x = value;
          break;
        case Rig::Motion::ScaleY:
          bones_[motion.of].scale.y = value;
          break;
        case Rig::Motion::Alpha:
          slots_[motion.of].alpha = value;
          break;
        case Rig::Motion::Part:
          slots_[motion.of].picture = static_cast<int>(value);
          break;
      }
    }
  }
  for (std::size_t i = 0; i < bones.size(); ++i) {
    BonePose& bone = bones_[i];
    if (blend_ > 0) {
      // The share of the old pose falls from 1 to 0: with 0.06 of the 0.08 seconds left, it is
      // 0.75. Slots aren't blended.
      float old = blend_ / blendSeconds;
      bone = {lerp(bone.at, before_[i].at, old), lerp(bone.scale, before_[i].scale, old),
              lerp(bone.turn, before_[i].turn, old)};
    }
    Placement own = Placement::of(bone.at, bone.turn, bone.scale);
    // Parents come before their children, so the parent's placement is already that of this pose.
    placed_[i] = bones[i].parent < 0 ? own : placed_[bones[i].parent] * own;
  }
}

void Skeleton::draw(Painter& painter, const Placement& at, float opacity) {
  if (!rig_) return;
  if (!look_) ready();
  pose();
  Placement figure = at * mirror();
  for (std::size_t i = 0; i < slots_.size(); ++i) {
    const Rig::Slot& slot = rig_->slots()[i];
    // Picture 0 is the worn part and higher numbers are the slot's swaps, as
    // RigReader::swapCurve() numbered them.
    const Sprite* sprite = (*look_)[slot.firstPicture + slots_[i].picture];
    float alpha = slots_[i].alpha * opacity;
    if (sprite && alpha > 0)
      painter.sprite(*sprite, figure * upright(placed_[slot.bone], rig_->scale()), sprite->box(),
                     tint.fade(alpha));
  }
}

// Flips figures that are drawn looking left, so that all look to the right before the caller's
// placement is applied.
Placement Skeleton::mirror() const { return {rig_->facesLeft() ? -1.f : 1.f, 0, 0, 1}; }

std::optional<Placement> Skeleton::bone(std::string_view name) {
  int bone = rig_ ? rig_->bone(name) : -1;
  if (bone < 0) return std::nullopt;
  pose();
  // The same steps as in draw() but without `at`, so the result is relative to the figure's
  // placement.
  return mirror() * upright(placed_[bone], rig_->scale());
}
