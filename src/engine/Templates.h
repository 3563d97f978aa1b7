// Templates: what nodes are built from. A file under assets/templates holds one or more:
//
//   <template name="PriceButton" is="button" sprite="UI_Common/Button_Gold" size="300,110">
//     <default label="" price="0"/>
//     <text name="Text_Label" at="-60,0" size="160,60" font="34" text="$label"/>
//     <text name="Text_Value" at="80,0" size="120,60" font="34" text="$price"/>
//   </template>
//
//   <template name="UIShopDraw" class="UIShopDraw" size="1080,1200" active="no">
//     <PriceButton name="summonBtn1" at="-200,-500" label="TEXT_PURCHASE" price="150"/>
//     <column name="itemList" gap="12"> ... </column>
//   </template>
//
// An element creates a node. Its tag is a widget (group, image, text, button ...: classes registered with a
// tag) or another template. <default> lists a template's parameters: where the template contains "$label",
// the value of `label` is inserted. Other attributes go to the template's root, and replace its own.
// Children of the element are added after those of the template, or into its node "Content" if it has one. A
// template that `is` another one also has that one's parameters.
//
// pool="30" creates 30 objects for the ObjectPool before the game begins. More than these can't be shown at
// the same time.
//
// Attributes of every node: name, tag (a word by which code recognises the node; not the element's tag),
// at="x,y" (from the parent's pivot, usually its middle), size, pivot, anchor (left, right, top, bottom, and
// wide, high or fill to grow with the parent), turn, scale, alpha, depth, active, touch, clip, class (a
// component of the game). Widgets and components have their own attributes, too. If one has the same name as
// a node's attribute, the widget's counts.
//
// If a template is used in another size than its own, its nodes move and grow as their anchors say. A node
// that grows with its parent is as large as the parent if it has no size. A screen's root is written for
// size="1080,1920" with anchor="fill" and covers the whole canvas, whatever the window's shape.
#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Node.h"

struct Blueprint {
  struct Attribute {
    std::string name, value;
  };
  std::string tag;
  std::vector<Attribute> attributes;
  std::vector<std::shared_ptr<const Blueprint>> children;
  std::string place;  // file and line, for messages

  std::string_view attribute(std::string_view name) const;
};

// Returns file and line of the element that the node was built from, or "code", for messages.
inline std::string_view placeOf(const Node& node) {
  return node.blueprint ? std::string_view(node.blueprint->place) : "code";
}

// Builds the node as the parent's last child, and finds the widgets that the views in it declare with PARTS
// (see View.h). The node is inactive if `hidden` is true or the template says so.
Node& build(Node& parent, const std::shared_ptr<const Blueprint>& blueprint, bool hidden);

class Templates {
 public:
  // Reads all files of the folder. A file that isn't valid XML is logged with the line of the mistake, and
  // skipped.
  void load(const std::filesystem::path& folder);
  void read(const std::string& xml, const std::string& file);

  bool has(std::string_view name) const { return sources_.contains(name); }
  std::vector<std::string> names() const;
  bool isBase(std::string_view name) const;                           // another template `is` this one
  const std::map<std::string, int>& pools() const { return pools_; }  // the number of objects in each pool
  // Returns the template with this name. If there is none, logs an error and returns null.
  std::shared_ptr<const Blueprint> find(std::string_view name);
  Node* make(std::string_view name, Node& parent, bool hidden = false);

 private:
  using Parameters = std::vector<Blueprint::Attribute>;
  std::shared_ptr<const Blueprint> expand(const Blueprint& source, const Parameters& parameters, int depth);

  std::map<std::string, std::shared_ptr<const Blueprint>, std::less<>> sources_;
  std::map<std::string, std::shared_ptr<const Blueprint>, std::less<>> ready_;
  std::map<std::string, int> pools_;
};

// Registers the components that templates can use. In the .cpp file of a component of the game, write
// COMPONENT(UIShopDraw); for a widget, TAG("button", Image, Button) with the components that it consists of.
class ComponentClasses {
 public:
  using Attach = void (*)(Node&);
  using List = std::map<std::string, Attach, std::less<>>;
  static List& byClass();
  static List& byTag();

  template <class... Classes>
  static bool add(List& list, const char* name) {
    return list.emplace(name, [](Node& node) { (node.attach(std::make_unique<Classes>()), ...); }).second;
  }
};

#define COMPONENT(Class) REGISTER_CLASS(byClass, #Class, __COUNTER__, Class)
#define TAG(Tag, ...) REGISTER_CLASS(byTag, Tag, __COUNTER__, __VA_ARGS__)
#define REGISTER_CLASS(list, name, number, ...) REGISTER_CLASS_AS(list, name, number, __VA_ARGS__)
#define REGISTER_CLASS_AS(list, name, number, ...)        \
  [[maybe_unused]] static const bool registered##number = \
      ComponentClasses::add<__VA_ARGS__>(ComponentClasses::list(), name);
