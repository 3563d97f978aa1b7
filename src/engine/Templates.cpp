#include "engine/Templates.h"

#include <algorithm>
#include <pugixml.hpp>

#include "base/Files.h"
#include "base/Log.h"
#include "engine/AssetXml.h"
#include "engine/Attributes.h"
#include "engine/Engine.h"

ComponentClasses::List& ComponentClasses::byClass() {
  static List classes;
  return classes;
}
ComponentClasses::List& ComponentClasses::byTag() {
  static List tags;
  return tags;
}

std::string_view Blueprint::attribute(std::string_view name) const {
  for (const Attribute& attribute : attributes)
    if (attribute.name == name) return attribute.value;
  return {};
}

namespace {

// Sets where the node is anchored in its parent: left is 0, right is 1.
void anchor(Node& node, std::string_view value) {
  auto says = [value](std::string_view word) { return value.find(word) != value.npos; };
  if (says("left")) node.anchorLow.x = node.anchorHigh.x = 0;
  if (says("right")) node.anchorLow.x = node.anchorHigh.x = 1;
  if (says("bottom")) node.anchorLow.y = node.anchorHigh.y = 0;
  if (says("top")) node.anchorLow.y = node.anchorHigh.y = 1;
  if (says("wide") || says("fill")) node.anchorLow.x = 0, node.anchorHigh.x = 1;
  if (says("high") || says("fill")) node.anchorLow.y = 0, node.anchorHigh.y = 1;
}

bool setPlace(Node& node, std::string_view name, std::string_view value) {
  if (name == "name")
    node.name = value;
  else if (name == "tag")
    node.tag = value;
  else if (name == "at")
    node.position = pairOf(value);
  else if (name == "size")
    node.resize(pairOf(value));
  else if (name == "pivot")
    node.pivot = pairOf(value);
  else if (name == "anchor")
    anchor(node, value);
  else if (name == "turn")
    node.rotation = numberOf(value);
  else if (name == "scale")
    node.scale = pairOf(value);
  else if (name == "alpha")
    node.opacity = numberOf(value);
  else if (name == "depth")
    node.depth = numberOf(value);
  else if (name == "touch")
    node.touchable = isOn(value);
  else if (name == "clip")
    node.clips = isOn(value);
  else
    return name == "active" || name == "class";
  return true;
}

void attachNamed(Node& node, const Blueprint& blueprint, std::string_view name,
                 const ComponentClasses::List& classes) {
  auto found = classes.find(name);
  if (found == classes.end()) return logError("{}: there is no {}", blueprint.place, name);
  found->second(node);
}

// In a blueprint's list of children, these tags aren't elements but building steps: resize the node, and
// build children into its node "Content". No element can have these names, because they contain spaces.
constexpr std::string_view growsTo = "grows to", content = "into Content";

Vec2 stretched(const Node& node, Vec2 size, Vec2 outer) {
  return {node.anchorLow.x != node.anchorHigh.x ? outer.x : size.x,
          node.anchorLow.y != node.anchorHigh.y ? outer.y : size.y};
}

Node& buildHidden(Node& parent, const std::shared_ptr<const Blueprint>& blueprint);

void buildChildren(Node& node, const Blueprint& blueprint) {
  for (const auto& child : blueprint.children) {
    if (child->tag == growsTo) {
      node.resize(pairOf(child->attribute("size")));
    } else if (child->tag == content) {
      Node* inner = node.find("Content");
      buildChildren(inner ? *inner : node, *child);
    } else {
      Node& built = buildHidden(node, child);
      if (child->attribute("active") != "no") built.setActive(true);
    }
  }
}

// Builds the node while it is inactive, so that its components' created() and shown() only run when
// everything is built.
Node& buildHidden(Node& parent, const std::shared_ptr<const Blueprint>& blueprint) {
  Node& node = parent.addChild();
  node.setActive(false);
  node.blueprint = blueprint;
  if (blueprint->tag != "group") attachNamed(node, *blueprint, blueprint->tag, ComponentClasses::byTag());
  if (std::string_view name = blueprint->attribute("class"); !name.empty())
    attachNamed(node, *blueprint, name, ComponentClasses::byClass());

  for (const auto& [name, value] : blueprint->attributes) {
    // Widgets get each attribute before the node does, because names can be the same: `clip` is an animation
    // for a figure, but cuts off a node's children.
    bool known = false;
    for (const auto& component : node.components()) known = known || component->set(name, value);
    if (!known && !setPlace(node, name, value))
      logError("{}: <{}> has no attribute {}", blueprint->place, blueprint->tag, name);
  }
  Vec2 given = pairOf(blueprint->attribute("size")), whole = stretched(node, node.size(), parent.size());
  node.resize({given.x == 0 ? whole.x : node.size().x, given.y == 0 ? whole.y : node.size().y});
  buildChildren(node, *blueprint);
  for (const auto& component : node.components()) component->bind();
  return node;
}

std::shared_ptr<const Blueprint> sourceOf(const pugi::xml_node& element, const std::string& xml,
                                          const std::string& file) {
  auto source = std::make_shared<Blueprint>();
  source->tag = element.name();
  source->place = file + ":" + std::to_string(lineAt(xml, element.offset_debug()));
  for (const pugi::xml_attribute& attribute : element.attributes())
    source->attributes.push_back({attribute.name(), attribute.value()});
  for (const pugi::xml_node& child : element.children())
    if (child.type() == pugi::node_element) source->children.push_back(sourceOf(child, xml, file));
  return source;
}

}  // namespace

Node& build(Node& parent, const std::shared_ptr<const Blueprint>& blueprint, bool hidden) {
  Node& node = buildHidden(parent, blueprint);
  if (parent.size() != Vec2{}) node.resize(stretched(node, node.size(), parent.size()));
  if (!hidden && blueprint->attribute("active") != "no") node.setActive(true);
  return node;
}

void Templates::load(const std::filesystem::path& folder) {
  std::vector<std::filesystem::path> files;
  std::error_code error;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error))
    if (entry.path().extension() == ".xml") files.push_back(entry.path());
  if (error) logError("{}: {}", folder.string(), error.message());
  std::sort(files.begin(), files.end());
  for (const auto& file : files)
    if (auto xml = readFile(file)) read(*xml, std::filesystem::relative(file, folder).string());
}

void Templates::read(const std::string& xml, const std::string& file) {
  pugi::xml_document document;
  pugi::xml_parse_result result = document.load_buffer(xml.data(), xml.size());
  if (!result) return logError("{}:{}: {}", file, lineAt(xml, result.offset), result.description());
  for (pugi::xml_node element : document.document_element().children("template")) {
    std::string name = element.attribute("name").value();
    if (const pugi::xml_attribute pool = element.attribute("pool")) {
      if (pool.as_int() > 0)
        pools_[name] = pool.as_int();
      else
        logError("{}:{}: {} isn't a number of objects for a pool", file, lineAt(xml, element.offset_debug()),
                 pool.value());
      element.remove_attribute(pool);
    }
    if (!sources_.emplace(name, sourceOf(element, xml, file)).second)
      logError("{}:{}: there are two templates {}", file, lineAt(xml, element.offset_debug()), name);
  }
}

std::vector<std::string> Templates::names() const {
  std::vector<std::string> names;
  for (const auto& [name, source] : sources_) names.push_back(name);
  return names;
}

bool Templates::isBase(std::string_view name) const {
  return std::ranges::any_of(sources_,
                             [&](const auto& other) { return other.second->attribute("is") == name; });
}

namespace {

// Replaces "$name" by the parameter's value. A name ends at the first character that can't be part of one.
std::string filled(std::string_view value, const std::vector<Blueprint::Attribute>& parameters) {
  std::string result;
  while (!value.empty()) {
    std::size_t sign = value.find('$');
    result += value.substr(0, sign);
    if (sign == value.npos) break;
    value.remove_prefix(sign + 1);
    std::size_t length = 0;
    while (length < value.size() &&
           (std::isalnum(static_cast<unsigned char>(value[length])) || value[length] == '_'))
      ++length;
    std::string_view name = value.substr(0, length);
    auto found = std::ranges::find(parameters, name, &Blueprint::Attribute::name);
    if (found != parameters.end())
      result += found->value;
    else
      result.append("$").append(name);
    value.remove_prefix(length);
  }
  return result;
}

void put(std::vector<Blueprint::Attribute>& attributes, const std::string& name, std::string value) {
  auto found = std::ranges::find(attributes, name, &Blueprint::Attribute::name);
  if (found == attributes.end())
    attributes.push_back({name, std::move(value)});
  else
    found->value = std::move(value);
}

// How an element uses a template.
struct Use {
  std::vector<Blueprint::Attribute> parameters;
  Blueprint root;    // the template's root, with the element's other attributes
  std::string size;  // the element's size if the template has one, too
};

Use useOf(const Blueprint& base, const std::vector<Blueprint::Attribute>& given) {
  Use use{.root = base};
  for (const auto& child : base.children)
    if (child->tag == "default") use.parameters = child->attributes;
  for (const auto& [name, value] : given) {
    auto parameter = std::ranges::find(use.parameters, name, &Blueprint::Attribute::name);
    if (parameter != use.parameters.end())
      parameter->value = value;
    else if (name == "size" && !base.attribute("size").empty())
      use.size = value;
    else
      put(use.root.attributes, name, value);
  }
  use.root.tag = filled(base.attribute("is"), use.parameters);
  if (use.root.tag.empty()) use.root.tag = "group";
  std::erase_if(use.root.attributes, [](const auto& attribute) { return attribute.name == "is"; });
  return use;
}

}  // namespace

// Replaces all parameters and templates in advance, so that building a node only reads finished values.
std::shared_ptr<const Blueprint> Templates::expand(const Blueprint& source, const Parameters& parameters,
                                                   int depth) {
  auto result = std::make_shared<Blueprint>();
  result->place = source.place;
  result->tag = source.tag;
  for (const auto& [name, value] : source.attributes)
    result->attributes.push_back({name, filled(value, parameters)});
  for (const auto& child : source.children)
    if (child->tag != "default") result->children.push_back(expand(*child, parameters, depth));

  auto used = sources_.find(source.tag);
  if (used == sources_.end()) return result;
  if (depth > 20) {
    logError("{}: {} contains itself", source.place, source.tag);
    return result;
  }

  const Use use = useOf(*used->second, result->attributes);
  auto built = std::make_shared<Blueprint>(*expand(use.root, use.parameters, depth + 1));
  built->place = source.place;
  auto step = [&](std::string_view tag) {
    auto made = std::make_shared<Blueprint>(Blueprint{.tag = std::string(tag), .place = source.place});
    built->children.push_back(made);
    return made;
  };
  // The template is built in its own size and then resized, so that its children move with its edges.
  if (!use.size.empty()) step(growsTo)->attributes = {{"size", use.size}};
  if (!result->children.empty()) step(content)->children = result->children;
  return built;
}

std::shared_ptr<const Blueprint> Templates::find(std::string_view name) {
  if (auto ready = ready_.find(name); ready != ready_.end()) return ready->second;
  if (!has(name)) {
    logError("there is no template {}", name);
    return nullptr;
  }
  Blueprint use{.tag = std::string(name), .place = sources_.find(name)->second->place};
  return ready_[std::string(name)] = expand(use, {}, 0);
}

Node* Templates::make(std::string_view name, Node& parent, bool hidden) {
  auto blueprint = find(name);
  return blueprint ? &build(parent, blueprint, hidden) : nullptr;
}
