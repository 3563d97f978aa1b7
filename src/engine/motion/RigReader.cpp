/*
 * Builds a Rig in two passes. gather() walks through the rig's file and the files it refers to,
 * bases first, and collects bones, parts, colours and the nodes of slots, skins and clips. Then
 * read() turns names into indexes, which works only when everything they can refer to is known.
 * The collected nodes point into files_, a deque, because its elements stay in place as more are
 * added. The collections aren't emptied, so a reader serves for one rig.
 */
#include "engine/motion/RigReader.h"

#include <algorithm>

namespace {
// Connects an attribute of a clip's node with a kind of motion. `rest` is the value that changes
// nothing: 0 where Skeleton::pose() adds the value to the rig's own, 1 for scale and alpha, which
// it sets directly.
struct Channel {
  std::string_view attribute;
  Rig::Motion::What what;
  float rest;
};
constexpr Channel channels[] = {{"x", Rig::Motion::X, 0},       {"y", Rig::Motion::Y, 0},
                                {"turn", Rig::Motion::Turn, 0}, {"sx", Rig::Motion::ScaleX, 1},
                                {"sy", Rig::Motion::ScaleY, 1}, {"alpha", Rig::Motion::Alpha, 1},
                                {"part", Rig::Motion::Part, 0}};
}  // namespace

// The order of the steps matters. Slots need the indexes of bones, skins need the final slots, and
// clips need both. The result is null only if the rig's own file has no root; a base rig that
// can't be read is passed over.
std::unique_ptr<Rig> RigReader::read(const std::string& name, Art* art) {
  rig_ = std::make_unique<Rig>();
  if (!gather(name, false, 0)) return nullptr;
  orderBones();
  for (Source source : slots_) readSlots(source);
  for (Source source : skins_) readSkins(source);
  for (const NamedClip& clip : clips_) readClip(clip);

  // Reading the clips adds swaps to the slots, so pictures can be counted only now. Slots with 0,
  // 2 and 0 swaps begin at 0, 1 and 4, as Rig::look() lays them out.
  int pictures = 0;
  for (Rig::Slot& slot : rig_->slots_) {
    slot.firstPicture = pictures;
    pictures += 1 + static_cast<int>(slot.swaps.size());
  }
  rig_->before_ = fmt::format(
      R"(<defs>{}</defs><g stroke="#1d2238" stroke-width="{}" stroke-linejoin="round" stroke-linecap="round">)",
      shapes_, line_);
  rig_->after_ = "</g>";
  rig_->art_ = art;
  // rig_ is a member, so it has to be moved explicitly.
  return std::move(rig_);
}

// Collects one file after those it builds on, so that its own values replace theirs. With
// `onlyClips`, nothing but clips is taken. The file is added to files_ before the others are
// visited, which makes files_.front() the rig's own file; readSkins() and orderBones() rely on
// that.
bool RigReader::gather(const std::string& name, bool onlyClips, int depth) {
  const AssetXml& file = files_.emplace_back(folder_ / (name + ".xml"));
  pugi::xml_node root = file.root();
  if (!root) return false;
  // The rig itself has depth 0, so eight levels below it are allowed and a circle ends at the
  // ninth.
  if (depth > 8) {
    file.complain(root, "rigs are built on each other in a circle");
    return false;
  }
  // Passes on `onlyClips`, so the bases of a rig in `clips` lend only their clips too. Clips from
  // `clips` come after those from `from` and replace them if the names are equal; this file's own
  // clips come last.
  if (auto from = root.attribute("from")) gather(from.value(), onlyClips, depth + 1);
  for (std::string_view other : splitWords(root.attribute("clips").value()))
    gather(std::string(other), true, depth + 1);

  if (!onlyClips) {
    // Without the attribute, the value from the base rig stays.
    rig_->scale_ = root.attribute("scale").as_float(rig_->scale_);
    if (auto faces = root.attribute("faces")) rig_->facesLeft_ = faces.value() == std::string_view("left");
    line_ = root.attribute("line").as_float(line_);
  }
  for (pugi::xml_node node : root.children()) {
    std::string_view kind = node.name();
    if (kind == "clip") {
      gatherClip({&file, node, onlyClips});
    } else if (onlyClips || node.type() != pugi::node_element) {
      // Also skips XML comments and text between the elements.
      continue;
    } else if (kind == "colors") {
      for (pugi::xml_attribute color : node.attributes()) rig_->colors_.set(color.name(), color.value());
    } else if (kind == "bone") {
      readBone(file, node, "");
    } else if (kind == "shapes") {
      shapes_ += AssetXml::inside(node);
    } else if (kind == "part") {
      rig_->parts_[node.attribute("name").value()] = AssetXml::inside(node);
    } else if (kind == "slots") {
      // Only noted for now, because bones have no final index until all files are gathered.
      slots_.push_back({&file, node});
    } else if (kind == "skins") {
      skins_.push_back({&file, node});
    } else {
      file.complain(node, "<{}> isn't allowed here", kind);
    }
  }
  return true;
}

// Adds a clip, or replaces the one with its name.
void RigReader::gatherClip(Source source) {
  auto named = [&](std::string_view wanted) { return std::ranges::find(clips_, wanted, &NamedClip::name); };
  NamedClip clip{source.node.attribute("name").value(), {}};
  // Copies the layers that the model has at this moment, before the old clip is replaced. So a
  // clip named "walk" with like="walk" extends the base rig's "walk", while one without `like`
  // drops the old layers.
  if (auto like = source.node.attribute("like")) {
    auto model = named(like.value());
    if (model == clips_.end())
      source.file->complain(source.node, "there is no clip {} to copy", like.value());
    else
      clip.layers = model->layers;
  }
  clip.layers.push_back(source);
  // Replacing in place keeps the names unique, so Rig::clip() can stop at the first match.
  if (auto old = named(clip.name); old != clips_.end())
    *old = std::move(clip);
  else
    clips_.push_back(std::move(clip));
}

// Creates the bone, or changes the one that a base rig or an earlier node has made. Attributes
// that are missing leave the old values alone. The parent is kept by name, as its index isn't
// known yet.
void RigReader::readBone(const AssetXml& file, pugi::xml_node node, const std::string& parent) {
  std::string name = node.attribute("name").value();
  auto bone = std::find_if(bones_.begin(), bones_.end(), [&](auto& one) { return one.first.name == name; });
  if (bone == bones_.end()) {
    bone = bones_.emplace(bone);
    bone->first.name = name;
  }
  // A bone at the top level keeps the parent it has, so a rig can adjust a bone without repeating
  // those above it.
  if (!parent.empty()) bone->second = parent;
  if (auto at = node.attribute("at")) {
    auto words = splitWords(at.value());
    // y is read only if there are two words and x is a number, so testing y covers everything.
    auto x = words.size() == 2 ? toNumber(words[0]) : std::nullopt, y = x ? toNumber(words[1]) : std::nullopt;
    if (y)
      bone->first.at = {*x, *y};
    else
      file.complain(node, "at=\"{}\" should be two numbers", at.value());
  }
  bone->first.turn = node.attribute("turn").as_float(bone->first.turn);
  // This may add to bones_ and invalidate `bone`, so it must come after the last use of it.
  for (pugi::xml_node child : node.children("bone")) readBone(file, child, name);
}

// Sorts the bones so that parents come before their children.
void RigReader::orderBones() {
  for (bool found = true; found;) {
    found = false;
    // Each round adds the bones whose parent is already in the rig, until a round adds none. If
    // "hand" is listed before its parent "arm", the first round adds "arm" and the second "hand".
    for (auto& [bone, parent] : bones_) {
      if (rig_->bone(bone.name) >= 0) continue;
      bone.parent = rig_->bone(parent);
      // An empty parent name means a root, which keeps -1. Others wait for a later round.
      if (!parent.empty() && bone.parent < 0) continue;
      rig_->bones_.push_back(bone);
      found = true;
    }
  }
  if (rig_->bones_.size() < bones_.size())
    files_.front().complain(files_.front().root(), "bones are attached to each other in a circle");
}

// Reads a rig's list of slots. If the rig builds on another one, the new list replaces the old one. A slot
// with an old name keeps the old values, except those that it sets itself.
void RigReader::readSlots(Source source) {
  std::vector<Rig::Slot> before = std::move(rig_->slots_);
  rig_->slots_.clear();
  for (pugi::xml_node node : source.node.children("slot")) {
    Rig::Slot slot;
    slot.name = node.attribute("name").value();
    bool known = false;
    for (const Rig::Slot& old : before)
      if (old.name == slot.name) slot = old, known = true;
    // A new slot without `on` hangs on the bone that has the slot's name. A known slot without
    // `on` keeps its bone.
    if (auto on = node.attribute("on"); on || !known) {
      slot.bone = rig_->bone(on ? on.value() : slot.name);
      if (slot.bone < 0) {
        source.file->complain(node, "there is no bone {}", on ? on.value() : slot.name);
        continue;
      }
    }
    if (auto part = node.attribute("part")) slot.part = part.value();
    checkPart({source.file, node}, slot.part);
    // The order of the list is kept, and Skeleton::draw() paints in this order, later slots over
    // earlier ones.
    rig_->slots_.push_back(std::move(slot));
  }
}

void RigReader::readSkins(Source source) {
  // Skins of another rig may cover slots that this rig doesn't have. In the rig's own file, that is a
  // mistake.
  bool own = source.file == &files_.front();
  auto slotIndex = [&](std::string_view name) {
    for (std::size_t i = 0; i < rig_->slots_.size(); ++i)
      if (rig_->slots_[i].name == name) return static_cast<int>(i);
    return -1;
  };
  std::vector<int> covered;
  for (std::string_view name : splitWords(source.node.attribute("slots").value())) {
    int slot = slotIndex(name);
    if (slot >= 0)
      covered.push_back(slot);
    else if (own)
      source.file->complain(source.node, "there is no slot {}", name);
  }
  // Without the attribute, the skins cover all slots. An empty slots="" covers none.
  if (!source.node.attribute("slots"))
    for (std::size_t i = 0; i < rig_->slots_.size(); ++i) covered.push_back(static_cast<int>(i));

  for (pugi::xml_node node : source.node.children("skin")) {
    Rig::Skin skin{{}, ArtNames(&rig_->colors_), {}};
    if (auto like = node.attribute("like")) {
      auto model = rig_->skins_.find(std::string_view(like.value()));
      if (model == rig_->skins_.end())
        source.file->complain(node, "there is no skin {} to copy", like.value());
      else
        skin = model->second;
    }
    // `like` copies colours and parts, but the slots covered are those of the surrounding <skins>,
    // not the model's.
    skin.slots = covered;
    for (pugi::xml_attribute attribute : node.attributes()) {
      std::string_view name = attribute.name(), value = attribute.value();
      if (name == "name" || name == "like") continue;
      if (value.starts_with('#')) {
        skin.colors.set(name, value);
      } else if (slotIndex(name) >= 0) {
        checkPart({source.file, node}, value);
        // Has an effect only if the skin covers this slot, because Rig::worn() looks just at
        // covered slots.
        skin.parts[std::string(name)] = value;
      } else if (own) {
        source.file->complain(node, "{}=\"{}\" is neither a slot's part nor a colour", name, value);
      }
    }
    rig_->skins_[node.attribute("name").value()] = std::move(skin);
  }
}

// Only reports. The name stays in the rig, and Rig::picture() gives null for it. An empty name and
// "none" are allowed ways to show nothing.
void RigReader::checkPart(Source source, std::string_view part) const {
  if (!part.empty() && part != "none" && !rig_->parts_.contains(part))
    source.file->complain(source.node, "there is no part {}", part);
}

void RigReader::readClip(const NamedClip& source) {
  Rig::Clip clip;
  clip.name = source.name;
  // The last layer with a length decides. This has to be settled before the loop below, because
  // curves and events are read against the length.
  for (Source layer : source.layers) clip.seconds = layer.node.attribute("seconds").as_float(clip.seconds);
  // Written this way, the test also catches NaN. A length of 0 would make fmod() in Skeleton
  // return NaN.
  if (!(clip.seconds > 0)) clip.seconds = 1;
  for (Source layer : source.layers) {
    // A layer with events of its own replaces all earlier events; one without keeps them.
    if (layer.node.child("event")) clip.marks.clear();
    for (pugi::xml_node node : layer.node.children()) {
      if (node.type() != pugi::node_element) continue;
      if (node.name() == std::string_view("event")) {
        // An event outside the clip moves to its nearer end: at="2" in a clip of 1 second happens
        // at 1.
        clip.marks.push_back({std::clamp(node.attribute("at").as_float(), 0.f, clip.seconds),
                              node.attribute("name").as_string("event"), node.attribute("text").value(),
                              node.attribute("number").as_int()});
        continue;
      }
      for (pugi::xml_attribute attribute : node.attributes())
        readMotion({layer.file, node, layer.borrowed}, attribute, clip);
    }
  }
  // Skeleton reports marks in list order, so they must be sorted by time. A stable sort keeps the
  // file's order for equal times.
  std::stable_sort(clip.marks.begin(), clip.marks.end(), [](auto& a, auto& b) { return a.at < b.at; });
  rig_->clips_.push_back(std::move(clip));
}

void RigReader::readMotion(Source source, pugi::xml_attribute attribute, Rig::Clip& clip) {
  std::string_view target = source.node.name(), name = attribute.name();
  auto add = [&](const Channel& channel, int of, std::string_view text) {
    auto curve = Curve::read(text, channel.rest, clip.seconds);
    if (!curve) {
      if (!source.borrowed)
        source.file->complain(source.node, "{}=\"{}\" isn't valid", name, attribute.value());
      return;
    }
    // A later layer replaces the curve of an earlier one, so a clip has at most one motion for
    // each kind and target.
    std::erase_if(clip.motions, [&](auto& old) { return old.what == channel.what && old.of == of; });
    clip.motions.push_back({channel.what, of, std::move(*curve)});
  };
  bool both = name == "scale", known = both;
  for (const Channel& channel : channels) {
    // "scale" isn't a channel itself. It passes here twice, for "sx" and "sy", and gives both the
    // same curve.
    if (name != channel.attribute && !(both && (channel.attribute == "sx" || channel.attribute == "sy")))
      continue;
    known = true;
    // Relies on the order of Motion::What: the kinds before Alpha belong to bones, the others to
    // slots.
    if (channel.what < Rig::Motion::Alpha) {
      int bone = rig_->bone(target);
      if (bone >= 0)
        add(channel, bone, attribute.value());
      else if (!source.borrowed)
        source.file->complain(source.node, "there is no bone {}", target);
      continue;
    }
    bool found = false;
    for (std::size_t i = 0; i < rig_->slots_.size(); ++i) {
      Rig::Slot& slot = rig_->slots_[i];
      if (slot.name != target) continue;
      found = true;
      add(channel, static_cast<int>(i),
          channel.what == Rig::Motion::Part ? swapCurve(attribute.value(), slot)
                                            : std::string(attribute.value()));
    }
    if (!found && !source.borrowed) source.file->complain(source.node, "there is no slot {}", target);
  }
  if (!known) source.file->complain(source.node, "{}=\"{}\" has no effect", name, attribute.value());
}

// Turns ".1 shut, .2 own" (the part "shut" after 0.1 seconds, the skin's own part after 0.2) into a curve of
// picture numbers. 0 is the skin's own part.
std::string RigReader::swapCurve(std::string_view text, Rig::Slot& slot) const {
  // If "shut" is the slot's first swap, the example becomes "0 0 hold,.1 1 hold,.2 0 hold,1e6 0
  // hold".
  std::string curve = "0 0 hold";
  for (std::string_view key : splitWords(text, ",")) {
    auto words = splitWords(key);
    if (words.size() != 2 || (words[1] != "own" && words[1] != "none" && !rig_->parts_.contains(words[1])))
      return "?";
    std::size_t picture = 0;
    if (words[1] != "own") {
      auto swap = std::find(slot.swaps.begin(), slot.swaps.end(), words[1]);
      // For a new part, the distance is the number of swaps so far, which is just the index that
      // it gets below. With two swaps, the new one is picture 3.
      picture = 1 + static_cast<std::size_t>(swap - slot.swaps.begin());
      if (swap == slot.swaps.end()) slot.swaps.emplace_back(words[1]);
    }
    curve += fmt::format(",{} {} hold", words[0], picture);
  }
  return curve + ",1e6 0 hold";
}
