#include "engine/motion/Effect.h"

#include <algorithm>

#include "engine/art/Art.h"

namespace {
using Emitter = Effect::Emitter;

struct Setting {
  std::string_view name;
  float Emitter::*number;
};
constexpr Setting settings[] = {
    {"after", &Emitter::after},         {"lasts", &Emitter::lasts},   {"rate", &Emitter::rate},
    {"direction", &Emitter::direction}, {"spread", &Emitter::spread}, {"gravity", &Emitter::gravity},
    {"drag", &Emitter::drag},           {"flat", &Emitter::flat},     {"glow", &Emitter::glow}};
struct Flag {
  std::string_view name;
  bool Emitter::*flag;
};
constexpr Flag flags[] = {{"aimed", &Emitter::aimed}, {"lying", &Emitter::lying}, {"world", &Emitter::world}};
struct Ranged {
  std::string_view name;
  Effect::Span Emitter::*span;
};
constexpr Ranged ranges[] = {{"life", &Emitter::life}, {"ring", &Emitter::ring}, {"speed", &Emitter::speed},
                             {"turn", &Emitter::turn}, {"spin", &Emitter::spin}, {"size", &Emitter::size}};
struct Curved {
  std::string_view name;
  std::optional<Curve> Emitter::*curve;
};
constexpr Curved curves[] = {
    {"grow", &Emitter::grow}, {"wide", &Emitter::wide}, {"high", &Emitter::high}, {"fade", &Emitter::fade}};

template <class Row, std::size_t count>
const Row* row(const Row (&table)[count], std::string_view name) {
  auto found =
      std::find_if(std::begin(table), std::end(table), [&](const Row& row) { return row.name == name; });
  return found == std::end(table) ? nullptr : found;
}

// Reads one or two numbers; a single one counts for both.
std::optional<Effect::Span> numbers(std::string_view text) {
  auto words = splitWords(text);
  if (words.empty() || words.size() > 2) return std::nullopt;
  auto low = toNumber(words.front()), high = toNumber(words.back());
  if (!low || !high) return std::nullopt;
  return Effect::Span{*low, *high};
}
}  // namespace

const Effect* Effects::find(const std::string& name) {
  auto found = effects_.find(name);
  if (found != effects_.end()) return found->second.get();
  if (shapes_.empty()) readShapes();
  auto effect = std::make_unique<Effect>();
  if (!read(name, *effect, {})) effect.reset();
  return effects_.emplace(name, std::move(effect)).first->second.get();
}

void Effects::readShapes() {
  AssetXml file(folder_ / "shapes.xml");
  for (pugi::xml_node node : file.root().children("shape"))
    shapes_[node.attribute("name").value()] = AssetXml::inside(node);
  shapes_[""];
}

bool Effects::read(const std::string& name, Effect& effect, const Place& place) {
  std::string fileName = name.substr(0, name.find('/'));
  AssetXml file(folder_ / (fileName + ".xml"));
  pugi::xml_node root = file.root();
  if (!root) return false;
  bool inner = !place.colors.empty();
  if (place.colors.size() > 8) {
    file.complain(root, "effects contain each other in a circle");
    return false;
  }

  // Sets the effect's own colours first, then the variant's, then those of the effects that contain it. Later
  // ones replace earlier ones.
  std::vector<pugi::xml_node> givers{root};
  if (fileName.size() < name.size()) {
    givers.push_back(root.find_child_by_attribute("variant", "name", name.c_str() + fileName.size() + 1));
    if (!givers.back()) file.complain(root, "there is no variant {}", name);
  }
  givers.insert(givers.end(), place.colors.begin(), place.colors.end());
  ArtNames colors;
  for (pugi::xml_node giver : givers)
    for (pugi::xml_attribute attribute : giver.attributes()) colors.set(attribute.name(), attribute.value());

  if (!inner) {
    effect.loops_ = static_cast<bool>(root.attribute("loop"));
    effect.seconds_ = std::max(root.attribute("loop").as_float(), 0.f);
    effect.warm_ = std::clamp(root.attribute("warm").as_float(), 0.f, 10.f);
  }
  for (pugi::xml_node node : root.children()) {
    std::string_view kind = node.name();
    if (kind == "emit") {
      readEmitter(file, node, effect, colors, place);
    } else if (kind == "effect") {
      auto at = numbers(node.attribute("at").as_string("0"));
      read(node.attribute("name").value(), effect,
           {place.at + (at ? Vec2{at->low, at->high} : Vec2()),
            place.after + node.attribute("after").as_float(), givers});
    } else if (node.type() == pugi::node_element && kind != "variant") {
      file.complain(node, "<{}> isn't allowed here", kind);
    }
  }
  if (!effect.loops_)
    for (const Emitter& emitter : effect.emitters_)
      effect.seconds_ = std::max(effect.seconds_, emitter.after + emitter.lasts + emitter.life.high);
  return true;
}

void Effects::readEmitter(const AssetXml& file, pugi::xml_node node, Effect& effect, const ArtNames& colors,
                          const Place& place) {
  Emitter emitter;
  std::string shape;
  for (pugi::xml_attribute attribute : node.attributes()) {
    std::string_view name = attribute.name(), text = attribute.value();
    auto pair = numbers(text);
    bool understood = pair.has_value();
    if (name == "shape") {
      shape = colors.fill(text);
      understood = shapes_.contains(shape);
    } else if (name == "colors") {
      for (std::string_view color : splitWords(text, " ,"))
        emitter.colors.push_back(ArtNames::color(colors.paint(color)));
      understood = !emitter.colors.empty();
    } else if (name == "at") {
      if (pair) emitter.at = {pair->low, pair->high};
    } else if (name == "count") {
      if (pair) emitter.count = static_cast<int>(std::clamp(pair->low, 0.f, 1000.f));
    } else if (const Flag* flag = row(flags, name)) {
      emitter.*flag->flag = understood = text == "yes";
    } else if (const Setting* setting = row(settings, name)) {
      if (pair) emitter.*setting->number = pair->low;
    } else if (const Ranged* range = row(ranges, name)) {
      if (pair) emitter.*range->span = *pair;
    } else if (const Curved* curved = row(curves, name)) {
      emitter.*curved->curve = Curve::read(text, 1, 1);
      understood = (emitter.*curved->curve).has_value();
    } else {
      understood = false;
    }
    if (!understood) file.complain(node, "{}=\"{}\" isn't valid", name, text);
  }
  emitter.life.high = std::max(emitter.life.high, 0.01f);
  emitter.life.low = std::clamp(emitter.life.low, 0.01f, emitter.life.high);
  emitter.rate = std::clamp(emitter.rate, 0.f, 1000.f);
  if (effect.loops_ && emitter.rate > 0 && emitter.lasts <= 0) emitter.lasts = effect.seconds_;
  emitter.at += place.at;
  emitter.after += place.after;
  emitter.spriteSize = std::max(emitter.size.high, 0.1f);
  if (auto drawing = shapes_.find(shape); art_ && drawing != shapes_.end())
    emitter.sprite = art_->picture(colors.paint(drawing->second), emitter.spriteSize);
  effect.emitters_.push_back(std::move(emitter));
}
