// An object of the scene: a name, a position, children and components.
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

// What a node keeps when it gets another parent: its position, rotation and scale in the parent, or those on
// the canvas.
enum class Keep { Local, World };

class Node final : public Living {
 public:
  std::string name;
  std::string tag;

  // The position in the parent, from the parent's pivot to this node's own.
  Vec2 position;
  float depth = 0;  // smaller is nearer, if the parent draws its children by depth
  float rotation = 0;
  Vec2 scale{1, 1};   // negative mirrors, 0 hides
  float opacity = 1;  // multiplied with the opacity of all parents
  // Widgets use these factors for short effects, such as a button that shrinks while it is pressed. They are
  // multiplied with `scale` and `opacity`, which don't change.
  float squeeze = 1, dim = 1;

  bool clips = false;           // children are only drawn within this node's rectangle
  bool drawsByDepth = false;    // children are drawn by depth, not in their order
  bool touchable = true;        // false: neither this node nor its children take touches
  bool runsInRealTime = false;  // this node and its children go on while game time stands still

  // The tree
  Node* parent() const { return parent_; }
  const std::vector<Node*>& children() const { return children_; }
  Node& addChild(std::string name = {});
  Node& addLayer(std::string name);                       // a child that is always as large as this node
  void setParent(Node& parent, Keep keep = Keep::Local);  // as last child
  void toFront() { setSibling(-1); }
  void setSibling(int place);  // -1: last
  int sibling() const;
  // Returns the node at the path "A/B/C" from here, also an inactive one. "" is this node.
  Node* child(std::string_view path) const;
  // Returns the first node with this name below, at any depth, also an inactive one.
  Node* find(std::string_view name) const;
  std::string path() const;

  // Activity
  bool active() const { return active_; }
  bool shown() const { return shown_; }  // this node and all its parents are active
  void setActive(bool active);
  // Calls `created` of this node's own components now, and not only when the node is first shown. So they can
  // already receive events while the node is hidden.
  void create();

  // The size, for interface nodes. A child keeps its distance to the part of the parent's rectangle that it
  // is anchored to (0 is left or bottom, 1 right or top), and grows with the parent if it is anchored to two
  // parts.
  Vec2 size() const { return size_; }
  void resize(Vec2 size);
  Vec2 pivot{0.5f, 0.5f};
  Vec2 anchorLow{0.5f, 0.5f}, anchorHigh{0.5f, 0.5f};
  Rect box() const { return {-pivot.x * size_.x, -pivot.y * size_.y, size_.x, size_.y}; }

  // The place in the parent and on the canvas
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

  // Destroys the node and everything below it, except nodes below that have a `keeper`. Weak references to
  // destroyed nodes become empty at once; the memory is freed at the end of the frame.
  void destroy();
  // Destroys all children. Nodes below that have a `keeper` are passed to that function instead.
  void clear();
  // Builds the node again from its template, as the last sibling, at this node's position. If it wasn't built
  // from a template, the copy is empty.
  Node& clone() const;

  // Called with this node when one of its parents is destroyed or cleared, so that the node can be used
  // again. If `keeper` is empty, the node is destroyed, too.
  std::function<void(Node&)> keeper;

  Engine& engine() const { return engine_; }
  const std::vector<std::unique_ptr<Component>>& components() const { return components_; }
  std::shared_ptr<const Blueprint> blueprint;  // the template's element that this node was built from
  Arranger* arranger = nullptr;                // sets sizes and positions in this node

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
