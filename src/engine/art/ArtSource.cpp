#include "engine/art/ArtSource.h"

#include <algorithm>
#include <sstream>

namespace {
constexpr std::string_view svgElements[] = {
    "a",    "circle",  "clipPath", "defs",           "ellipse",        "filter",
    "g",    "image",   "line",     "linearGradient", "marker",         "mask",
    "path", "pattern", "polygon",  "polyline",       "radialGradient", "rect",
    "stop", "svg",     "symbol",   "text",           "tspan",          "use"};

bool isSvg(std::string_view name) {
  return (name.starts_with("fe") && name.size() > 2 && name[2] < 'a') ||
         std::find(std::begin(svgElements), std::end(svgElements), name) != std::end(svgElements);
}

std::vector<float> numbers(const std::string& text) {
  std::istringstream stream(text);
  std::vector<float> all;
  for (float number; stream >> number;) all.push_back(number);
  return all;
}
// Reads one or two numbers. A single number is used for both values.
Vec2 pair(const std::string& text) {
  auto all = numbers(text);
  if (all.empty()) return {};
  return {all[0], all.back()};
}
// Reads the sizes of the four edges: one number for all of them; or two numbers, one for left and right, one
// for top and bottom; or four numbers, for left, top, right and bottom.
Sprite::Edges edges(const std::string& text) {
  auto all = numbers(text);
  if (all.size() == 4) return {all[0], all[3], all[2], all[1]};
  Vec2 both = pair(text);
  return {both.x, both.y, both.x, both.y};
}

std::string escaped(std::string_view text) {
  std::string result;
  for (char sign : text) {
    if (sign == '&')
      result += "&amp;";
    else if (sign == '<')
      result += "&lt;";
    else if (sign == '"')
      result += "&quot;";
    else
      result += sign;
  }
  return result;
}
}  // namespace

// Writes a drawing as plain SVG: parts and icons are replaced by their drawings, and names such as $gold by
// their values. A fill of several colours, "$gold+ > $gold > $gold-", becomes a gradient from top to bottom.
struct ArtSource::Writer {
  const ArtSource& source;
  const AssetXml* file = nullptr;
  std::string body{}, definitions{};
  int ids = 0, depth = 0;

  void complain(pugi::xml_node at, const std::string& what) const {
    if (file)
      file->complain(at, "{}", what);
    else
      logWarning("a drawing: {}", what);
  }

  std::string value(pugi::xml_node node, const char* attribute, const ArtNames& names) const {
    std::string unknown, text = names.paint(node.attribute(attribute).value(), &unknown);
    if (!unknown.empty()) complain(node, fmt::format("there is no value ${}", unknown));
    return text;
  }

  void children(pugi::xml_node node, const ArtNames& names) {
    for (pugi::xml_node child : node.children()) element(child, names);
  }

  void element(pugi::xml_node node, const ArtNames& names) {
    if (node.type() == pugi::node_pcdata) body += escaped(names.paint(node.value()));
    if (node.type() != pugi::node_element) return;
    std::string_view name = node.name();
    if (name == "icon") return icon(node, names);
    if (name == "figure") return figure(node, names);
    if (const Part* part = source.part(name)) return use(*part, node, names);
    if (!isSvg(name)) return complain(node, fmt::format("there is no part and no element \"{}\"", name));

    body += fmt::format("<{}", name);
    for (pugi::xml_attribute attribute : node.attributes()) {
      std::string text = value(node, attribute.name(), names);
      if (text.find('>') != text.npos) text = gradient(text);
      body += fmt::format(" {}=\"{}\"", attribute.name(), escaped(text));
    }
    body += ">";
    children(node, names);
    body += fmt::format("</{}>", name);
  }

  std::string gradient(std::string_view colors) {
    std::vector<std::string_view> stops;
    for (std::size_t at = 0; at <= colors.size();) {
      std::size_t end = std::min(colors.find('>', at), colors.size());
      std::string_view color = colors.substr(at, end - at);
      color.remove_prefix(std::min(color.find_first_not_of(' '), color.size()));
      stops.push_back(color.substr(0, color.find(' ')));
      at = end + 1;
    }
    std::string id = fmt::format("fill{}", ids++);
    definitions += fmt::format(R"(<linearGradient id="{}" x2="0" y2="1">)", id);
    for (std::size_t i = 0; i < stops.size(); ++i)
      definitions += fmt::format(R"(<stop offset="{:.3f}" stop-color="{}"/>)",
                                 static_cast<double>(i) / static_cast<double>(stops.size() - 1), stops[i]);
    definitions += "</linearGradient>";
    return fmt::format("url(#{})", id);
  }

  // Draws a part, or an emoji if there is no such part. Draws nothing if `of` is empty.
  void icon(pugi::xml_node node, const ArtNames& names) {
    std::string which = names.fill(node.attribute("of").value());
    if (which.empty()) return;
    if (const Part* part = source.part(which)) return use(*part, node, names);
    auto [x, y, size, middle] = placed(node, names, 100);
    body += fmt::format(
        "<image x='{}' y='{}' width='{}' height='{}' transform='rotate({} {} {})' xlink:href='emoji:{}'/>", x,
        y, size, size, numberOr(value(node, "turn", names), 0), x + middle, y + middle, escaped(which));
  }

  // Draws a figure in its setup pose, standing on x, y. `size` is in percent: 100 is the size in the rig's
  // file.
  void figure(pugi::xml_node node, const ArtNames& names) {
    auto text = [&](const char* attribute) { return names.fill(node.attribute(attribute).value()); };
    const Rig* rig = source.rig(text("rig"));
    if (!rig) return complain(node, fmt::format("there is no rig \"{}\"", text("rig")));
    std::string skins = text("skins"), slots = text("slots");
    std::string elements = rig->still(splitWords(skins), splitWords(slots));
    pugi::xml_document drawing;
    drawing.load_buffer(elements.data(), elements.size(), pugi::parse_default | pugi::parse_fragment);
    auto [x, y, size, middle] = placed(node, names, 100);
    body += fmt::format("<g transform='translate({} {}) scale({}) rotate({})'>", x, y, size / 100,
                        numberOr(value(node, "turn", names), 0));
    children(drawing, source.colors_);
    body += "</g>";
  }

  struct Placed {
    float x, y, size, middle;
  };
  static float numberOr(const std::string& text, float otherwise) {
    auto all = numbers(text);
    return all.empty() ? otherwise : all[0];
  }
  Placed placed(pugi::xml_node node, const ArtNames& names, float natural) const {
    float size = numberOr(value(node, "size", names), natural);
    return {numberOr(value(node, "x", names), 0), numberOr(value(node, "y", names), 0), size, size / 2};
  }

  // Draws the part at x, y, as wide as `size` and turned around its middle. The node's attributes are the
  // values for the names in the part. If `whole` is true, the part fills the whole picture instead.
  void use(const Part& part, pugi::xml_node node, const ArtNames& names, bool whole = false) {
    if (depth > 16) return complain(node, "a part contains itself");
    ArtNames own(&source.colors_);
    for (pugi::xml_attribute attribute : node.attributes())
      own.set(attribute.name(), names.fill(attribute.value()));
    for (pugi::xml_attribute attribute : part.node.attributes())
      if (!own.has(attribute.name())) own.set(attribute.name(), attribute.value());
    own.set("id", std::to_string(ids++));

    if (!whole) {
      Vec2 natural = pair(part.node.attribute("size").value());
      auto [x, y, size, middle] = placed(node, names, natural.x);
      float scale = natural.x > 0 ? size / natural.x : 1;
      body += fmt::format("<g transform='translate({} {}) scale({}) rotate({} {} {})'>", x, y, scale,
                          numberOr(value(node, "turn", names), 0), natural.x / 2, natural.y / 2);
    }
    const AssetXml* outside = std::exchange(file, part.file);
    ++depth;
    children(part.node, own);
    --depth;
    file = outside;
    if (!whole) body += "</g>";
  }

  std::string result() const { return "<defs>" + definitions + "</defs>" + body; }
};

ArtSource::ArtSource(const std::filesystem::path& folder) : rigs_(folder / "../rigs", nullptr) {
  auto files = [](const std::filesystem::path& place) {
    std::vector<std::filesystem::path> found;
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(place, error))
      if (entry.path().extension() == ".xml") found.push_back(entry.path());
    if (error) logWarning("{}: {}", place.string(), error.message());
    std::sort(found.begin(), found.end());
    return found;
  };
  for (const auto& path : files(folder / "parts")) {
    const AssetXml& file = files_.emplace_back(path);
    readShared(file, file.root());
  }
  auto paths = files(folder);
  std::size_t first = files_.size();
  for (const auto& path : paths) {
    const AssetXml& file = files_.emplace_back(path);
    readShared(file, file.root());
  }
  for (std::size_t i = 0; i < paths.size(); ++i) {
    const AssetXml& file = files_[first + i];
    Atlas& atlas = atlases_.emplace_back();
    atlas.name = paths[i].stem().string();
    atlas.group = file.root().attribute("group").as_string(atlas.name.c_str());
    readDrawings(file, file.root(), ArtNames(&colors_), atlas);
  }
}

void ArtSource::readShared(const AssetXml& file, pugi::xml_node parent) {
  for (pugi::xml_node node : parent.children("colors"))
    for (pugi::xml_attribute color : node.attributes()) colors_.set(color.name(), color.value());
  for (pugi::xml_node node : parent.children("part")) {
    std::string name = node.attribute("name").value();
    if (name.empty() || isSvg(name))
      file.complain(node, "a part needs a name of its own");
    else if (!parts_.try_emplace(name, Part{node, &file}).second)
      file.complain(node, "there are two parts \"{}\"", name);
  }
}

void ArtSource::readDrawings(const AssetXml& file, pugi::xml_node parent, const ArtNames& names,
                             Atlas& atlas) {
  for (pugi::xml_node node : parent.children()) {
    std::string_view kind = node.name();
    if (node.type() != pugi::node_element || kind == "colors" || kind == "part") continue;
    if (kind == "each") {  // <each color="Red Blue"> draws its content once with each value
      pugi::xml_attribute loop = node.first_attribute();
      std::istringstream values(loop.value());
      for (std::string value; values >> value;) {
        ArtNames inner = names;
        inner.set(loop.name(), value);
        readDrawings(file, node, inner, atlas);
      }
      continue;
    }
    const Part* shared = kind == "sprite" ? nullptr : part(kind);
    if (!shared && kind != "sprite") {
      file.complain(node, "there is no part \"{}\"", kind);
      continue;
    }
    auto value = [&](const char* attribute) {
      if (auto own = node.attribute(attribute)) return names.paint(own.value());
      return std::string(shared ? shared->node.attribute(attribute).value() : "");
    };
    Drawing drawing{names.fill(node.attribute("name").value()),
                    pair(value("size")),
                    1,
                    edges(value("slices")),
                    names,
                    node,
                    &file};
    if (Vec2 natural = shared ? pair(shared->node.attribute("size").value()) : Vec2();
        natural.x > 0 && natural.y > 0 && !node.attribute("slices")) {
      Sprite::Edges& edges = drawing.slices;
      edges.left *= drawing.size.x / natural.x, edges.right *= drawing.size.x / natural.x;
      edges.top *= drawing.size.y / natural.y, edges.bottom *= drawing.size.y / natural.y;
    }
    if (auto detail = numbers(value("detail")); !detail.empty()) drawing.detail = detail[0];
    if (drawing.name.empty() || drawing.size.x <= 0 || drawing.size.y <= 0)
      file.complain(node, "a sprite needs a name and a size");
    else
      atlas.drawings.push_back(std::move(drawing));
  }
}

const ArtSource::Part* ArtSource::part(std::string_view name) const {
  auto found = parts_.find(name);
  return found == parts_.end() ? nullptr : &found->second;
}

const Rig* ArtSource::rig(const std::string& name) const {
  std::lock_guard lock(rigMutex_);
  return rigs_.find(name);
}

std::string ArtSource::svg(const Drawing& drawing) const {
  Writer writer{*this, drawing.file};
  const Part* shared = part(drawing.node.name());
  Vec2 view = drawing.size;
  if (shared) {
    if (shared->node.attribute("size")) view = pair(shared->node.attribute("size").value());
    writer.use(*shared, drawing.node, drawing.names, true);
  } else {
    writer.children(drawing.node, drawing.names);
  }
  return fmt::format(R"(<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" )"
                     R"(viewBox="0 0 {} {}" preserveAspectRatio="none" stroke-linejoin="round" )"
                     R"(stroke-linecap="round">{}</svg>)",
                     view.x, view.y, writer.result());
}

std::string ArtSource::plain(const std::string& elements) const {
  pugi::xml_document document;
  auto result =
      document.load_buffer(elements.data(), elements.size(), pugi::parse_default | pugi::parse_fragment);
  if (!result) logWarning("a drawing can't be read: {}: {:.120}", result.description(), elements);
  Writer writer{*this};
  writer.children(document, colors_);
  return writer.result();
}
