// An object of the scene: a name, a place, children and components.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Living.h"

class Component;
class Engine;
class Arranger;
class Painter;
struct Blueprint;

enum class Keep { Local, World };  // what a change of the parent leaves as it was

class Node final : public Living {
 public:
  std::string name;
  std::string tag;

  // The place among its siblings. `position` runs from the parent's pivot to this node's own.
  Vec2 position;
  float depth = 0;  // smaller is nearer, where a parent draws its children by depth
  float rotation = 0;
  Vec2 scale{1, 1};            // negative mirrors, 0 hides
  float opacity = 1;           // multiplies down the tree
  float squeeze = 1, dim = 1;  // as scale and opacity, for the eye only: how a widget answers the finger

  bool clips = false;           // children are seen within this node's rectangle only
  bool drawsByDepth = false;    // children are drawn by depth, not in their order
  bool touchable = true;        // false: neither this node nor its children take touches
  bool runsInRealTime = false;  // this node and its children go on while game time stands still

  // The tree
  Node* parent() const { return parent_; }
  const std::vector<Node*>& children() const { return children_; }
  Node& addChild(std::string name = {});
  Node& addLayer(std::string name);                       // always as large as this node
  void setParent(Node& parent, Keep keep = Keep::Local);  // as last child
  void toFront() { setSibling(-1); }
  void setSibling(int place);  // -1: last
  int sibling() const;
  // By path "A/B/C" from here, inactive ones included; "" is the node itself.
  Node* child(std::string_view path) const;
  // The first one of that name below, at any depth, inactive ones included.
  Node* find(std::string_view name) const;
  std::string path() const;

  // Activity
  bool active() const { return active_; }
  bool shown() const { return shown_; }  // active with all its parents
  void setActive(bool active);
  // Runs `created` of this node's own components though it is not shown yet.
  void create();

  // Size, for interface nodes. Children keep their distance to the part of the rectangle that they are
  // anchored to (0 left or bottom, 1 right or top), and grow when they are anchored to two.
  Vec2 size() const { return size_; }
  void resize(Vec2 size);
  Vec2 pivot{0.5f, 0.5f};
  Vec2 anchorLow{0.5f, 0.5f}, anchorHigh{0.5f, 0.5f};
  Rect box() const { return {-pivot.x * size_.x, -pivot.y * size_.y, size_.x, size_.y}; }

  // On the canvas
  Placement placement() const { return Placement::of(position, rotation, scale); }
  Placement onCanvas() const;
  Vec2 canvasPosition() const { return onCanvas()({0, 0}); }
  void setCanvasPosition(Vec2 point);

  // Components
  template <class T, class... Args>
  T& add(Args&&... args) {
    auto component = std::make_unique<T>(std::forward<Args>(args)...);
    T& added = *component;
    attach(std::move(component));
    return added;
  }
  void attach(std::unique_ptr<Component> component);
  template <class T>
  T* get() const;  // on this node
  template <class T>
  T* below() const;  // here or below, inactive ones included
  template <class T>
  T* above() const;  // here or in the nearest parent
  template <class T, class Call>
  void eachBelow(Call&& call) const;

  // Gone for everyone at once; the memory goes at the end of the frame.
  void destroy();
  // Destroys all children; those that somebody keeps go back to him.
  void clear();
  // Builds the node anew from its template, as last sibling, where this one stands.
  Node& clone() const;

  // Who takes this node back when a parent of it is destroyed; others go with their parent.
  std::function<void(Node&)> keeper;

  Engine& engine() const { return engine_; }
  const std::vector<std::unique_ptr<Component>>& components() const { return components_; }
  std::shared_ptr<const Blueprint> blueprint;  // the template's element that this node was built from
  Arranger* arranger = nullptr;                // what settles sizes and places in it

  void draw(Painter& painter, const Placement& parent, float opacity);
  bool runsOnRealTime() const;

  ~Node() override;

 private:
  friend class Engine;
  Node(Engine& engine, Node* parent, std::string name);
  void appear();
  void vanish();
  void collect(std::vector<Weak<Node>>& into, bool onlyActive) const;
  void rescueKept();
  void setShown(bool shown);

  Engine& engine_;
  Node* parent_;
  std::vector<Node*> children_;
  std::vector<std::unique_ptr<Component>> components_;
  Vec2 size_;
  bool active_ = true;
  bool shown_ = false;
};

#include "engine/Component.h"

template <class T>
T* Node::get() const {
  for (const auto& component : components_)
    if (T* found = dynamic_cast<T*>(component.get())) return found;
  return nullptr;
}
template <class T>
T* Node::below() const {
  if (T* found = get<T>()) return found;
  for (const Node* child : children_)
    if (T* found = child->below<T>()) return found;
  return nullptr;
}
template <class T>
T* Node::above() const {
  for (const Node* node = this; node; node = node->parent_)
    if (T* found = node->get<T>()) return found;
  return nullptr;
}
template <class T, class Call>
void Node::eachBelow(Call&& call) const {
  if (T* found = get<T>()) call(*found);
  for (const Node* child : std::vector<Node*>(children_)) child->eachBelow<T>(call);
}
