/*
 * Answers questions about a finished rig: where a bone or clip is, and which pictures or SVG text
 * a list of skins gives. Both look() and still() let worn() choose a part and its colours for each
 * slot, then turn the parts into pictures or into one drawing. Looks are kept by their list of
 * skins, and Rigs keeps the rigs themselves, so pointers to either can be held while their owner
 * lives.
 */
#include "engine/motion/Rig.h"

#include <algorithm>

#include "engine/art/Art.h"
#include "engine/motion/RigReader.h"

namespace {
template <class T>
const T* named(const std::vector<T>& all, std::string_view name) {
  auto found = std::find_if(all.begin(), all.end(), [&](const T& one) { return one.name == name; });
  return found == all.end() ? nullptr : &*found;
}
}  // namespace

int Rig::bone(std::string_view name) const {
  // The result points into bones_, so its distance from the start is the index.
  const Bone* found = named(bones_, name);
  return found ? static_cast<int>(found - bones_.data()) : -1;
}
const Rig::Clip* Rig::clip(std::string_view name) const { return named(clips_, name); }

std::vector<std::string> Rig::clipNames() const {
  std::vector<std::string> names;
  for (const Clip& clip : clips_) names.push_back(clip.name);
  return names;
}
std::vector<std::string> Rig::skinNames() const {
  std::vector<std::string> names;
  for (const auto& [name, skin] : skins_) names.push_back(name);
  return names;
}

// Begins with each slot's own part in the rig's colours, then lets each skin overwrite the slots
// that it covers. A covered slot for which the later skin has no part goes back to the slot's own
// part, not to that of the earlier skin.
std::vector<Rig::Worn> Rig::worn(std::span<const std::string_view> names) const {
  std::vector<Worn> all;
  for (const Slot& slot : slots_) all.push_back({&slot.part, &colors_});
  for (std::string_view name : names) {
    auto found = skins_.find(name);
    if (found == skins_.end()) continue;
    const Skin& skin = found->second;
    for (int slot : skin.slots) {
      auto own = skin.parts.find(slots_[slot].name);
      all[slot] = {own == skin.parts.end() ? &slots_[slot].part : &own->second, &skin.colors};
    }
  }
  return all;
}

const Rig::Look& Rig::look(std::span<const std::string_view> names) const {
  // Only known skins enter the key, each closed by a line break, so an unknown name doesn't lead
  // to a second copy of the same look.
  std::string key;
  for (std::string_view name : names)
    if (hasSkin(name)) key.append(name) += '\n';
  if (auto made = looks_.find(key); made != looks_.end()) return made->second;

  std::vector<Worn> all = worn(names);
  Look look;
  // Adds the worn part, then one entry for each swap. Slot::firstPicture counts on this order.
  for (std::size_t i = 0; i < slots_.size(); ++i) {
    auto [part, colors] = all[i];
    look.push_back(picture(*part, *colors));
    // If a skin says "none", nothing is visible in this slot, whatever a clip puts there.
    bool never = part != &slots_[i].part && *part == "none";
    for (const std::string& swap : slots_[i].swaps) {
      // If a clip puts "face_blink" on a part called beak, use "beak_blink" if there is one.
      std::string own = part->substr(0, part->find('_')) + swap.substr(std::min(swap.find('_'), swap.size()));
      look.push_back(never ? nullptr : picture(parts_.contains(own) ? own : swap, *colors));
    }
  }
  // A map doesn't move its entries, so references that were given out earlier stay valid.
  return looks_.emplace(std::move(key), std::move(look)).first->second;
}

std::string Rig::still(std::span<const std::string_view> skins,
                       std::span<const std::string_view> slots) const {
  std::vector<std::string> places;
  // Parents come first in bones_, so the parent's text is complete when a child puts its own step
  // behind it.
  for (const Bone& bone : bones_)
    places.push_back(fmt::format("{}translate({} {}) rotate({}) ", bone.parent < 0 ? "" : places[bone.parent],
                                 bone.at.x, bone.at.y, bone.turn));
  std::vector<Worn> all = worn(skins);
  // Shapes that all parts share use the colours of the first slot.
  std::string result = (all.empty() ? colors_ : *all.front().colors).paint(before_);
  for (std::size_t i = 0; i < slots_.size(); ++i) {
    auto drawing = parts_.find(*all[i].part);
    bool shown = slots.empty() || std::find(slots.begin(), slots.end(), slots_[i].name) != slots.end();
    if (!shown || drawing == parts_.end()) continue;
    result += fmt::format("<g transform='{}'>{}</g>", places[slots_[i].bone],
                          all[i].colors->paint(drawing->second));
  }
  return result + after_;
}

const Sprite* Rig::picture(const std::string& part, const ArtNames& colors) const {
  auto drawing = parts_.find(part);
  if (!art_ || drawing == parts_.end()) return nullptr;
  return art_->picture(colors.paint(before_ + drawing->second + after_), scale_);
}

const Rig* Rigs::find(const std::string& name) {
  auto found = rigs_.find(name);
  // A null result is stored too, so a missing file is looked for only once.
  if (found == rigs_.end()) found = rigs_.emplace(name, RigReader(folder_).read(name, art_)).first;
  return found->second.get();
}
