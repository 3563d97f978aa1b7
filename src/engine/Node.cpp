#include "engine/Node.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/Templates.h"
#include "engine/window/Painter.h"

Node::Node(Engine& engine, Node* parent, std::string name)
    : name(std::move(name)), engine_(engine), parent_(parent) {}

// A node owns its children, except destroyed ones: those belong to the engine until the end of the frame.
Node::~Node() {
  for (Node* child : children_) delete child;
}

Node& Node::addChild(std::string name) {
  Node* child = new Node(engine_, this, std::move(name));
  children_.push_back(child);
  child->shown_ = shown_;
  return *child;
}

Node& Node::addLayer(std::string name) {
  Node& layer = addChild(std::move(name));
  layer.resize(size_);
  layer.anchorLow = {0, 0};
  layer.anchorHigh = {1, 1};
  return layer;
}

void Node::setParent(Node& parent, Keep keep) {
  Placement before = keep == Keep::World ? onCanvas() : Placement();
  if (parent_ != &parent) {
    std::erase(parent_->children_, this);
    parent.children_.push_back(this);
    parent_ = &parent;
  } else {
    toFront();
  }
  if (keep == Keep::World) {
    Placement outer = parent.onCanvas();
    if (outer.determinant() != 0) {
      position = outer.back({before.x, before.y});
      Vec2 along = outer.back(before({1, 0})) - position, across = outer.back(before({0, 1})) - position;
      float turned = along.x * across.y - along.y * across.x;
      scale = {along.length(), std::copysign(across.length(), turned)};
      rotation = std::atan2(along.y, along.x) * 180 / std::numbers::pi_v<float>;
      if (turned < 0 && std::abs(rotation) > 90) {  // the same look, but mirrored the other way
        scale = scale * -1.f;
        rotation += rotation > 0 ? -180.f : 180.f;
      }
    }
  }
  if (active_ && parent.shown_ != shown_) setShown(parent.shown_);
}

void Node::setSibling(int place) {
  auto& all = parent_->children_;
  std::erase(all, this);
  if (place < 0 || place > static_cast<int>(all.size())) place = static_cast<int>(all.size());
  all.insert(all.begin() + place, this);
}

int Node::sibling() const {
  const auto& all = parent_->children_;
  return static_cast<int>(std::find(all.begin(), all.end(), this) - all.begin());
}

Node* Node::child(std::string_view path) const {
  const Node* node = this;
  while (!path.empty()) {
    std::string_view step = path.substr(0, path.find('/'));
    path.remove_prefix(std::min(path.size(), step.size() + 1));
    auto found = std::find_if(node->children_.begin(), node->children_.end(),
                              [step](const Node* child) { return child->name == step; });
    if (found == node->children_.end()) return nullptr;
    node = *found;
  }
  return const_cast<Node*>(node);
}

Node* Node::find(std::string_view wanted) const {
  for (Node* child : children_) {
    if (child->name == wanted) return child;
    if (Node* found = child->find(wanted)) return found;
  }
  return nullptr;
}

std::string Node::path() const { return parent_ && parent_->parent_ ? parent_->path() + "/" + name : name; }

void Node::setActive(bool active) {
  if (active_ == active || !alive()) return;
  active_ = active;
  if (!parent_ || parent_->shown_) setShown(active);
}

void Node::setShown(bool shown) {
  if (shown)
    appear();
  else
    vanish();
}

void Node::collect(std::vector<Weak<Node>>& into, bool onlyActive) const {
  into.push_back(const_cast<Node*>(this));
  for (const Node* child : children_)
    if (!onlyActive || child->active_) child->collect(into, onlyActive);
}

void Node::create() {
  for (std::size_t i = 0; i < components_.size(); ++i) {
    Component& component = *components_[i];
    if (std::exchange(component.created_, true)) continue;
    Engine::guard("created", [&] { component.created(); });
  }
}

void Node::appear() {
  std::vector<Weak<Node>> nodes;
  collect(nodes, true);
  for (Weak<Node>& node : nodes) node->shown_ = true;
  for (Weak<Node>& node : nodes)
    if (node && node->shown_) node->create();
  for (Weak<Node>& node : nodes) {
    for (std::size_t i = 0; node && node->shown_ && i < node->components_.size(); ++i) {
      Component& component = *node->components_[i];
      if (std::exchange(component.shown_, true)) continue;
      component.appeared_ = true;
      engine_.list(component);
      Engine::guard("shown", [&] { component.shown(); });
    }
  }
}

void Node::vanish() {
  std::vector<Weak<Node>> nodes;
  collect(nodes, true);
  for (Weak<Node>& node : nodes) node->shown_ = false;
  for (std::size_t n = nodes.size(); n-- > 0;) {
    for (std::size_t i = 0; nodes[n] && !nodes[n]->shown_ && i < nodes[n]->components_.size(); ++i) {
      Component& component = *nodes[n]->components_[i];
      if (!std::exchange(component.shown_, false)) continue;
      component.stopRoutines();
      Engine::guard("hidden", [&] { component.hidden(); });
    }
  }
}

void Node::attach(std::unique_ptr<Component> component) {
  Component& added = *component;
  added.node_ = this;
  components_.push_back(std::move(component));
  if (!shown_) return;
  create();
  if (!shown_ || std::exchange(added.shown_, true)) return;
  engine_.list(added);
  Engine::guard("shown", [&] { added.shown(); });
}

void Node::rescueKept() {
  for (Node* child : std::vector<Node*>(children_)) {
    if (child->keeper)
      child->keeper(*child);
    else
      child->rescueKept();
  }
}

void Node::destroy() {
  if (!alive()) return;
  rescueKept();
  if (shown_) vanish();
  if (!alive()) return;  // hidden() of a component has already destroyed it
  std::vector<Weak<Node>> nodes;
  collect(nodes, false);
  for (std::size_t n = nodes.size(); n-- > 0;) {
    if (!nodes[n]) continue;
    Node& node = *nodes[n];
    for (auto& component : node.components_) {
      if (component->created_) Engine::guard("destroyed", [&] { component->destroyed(); });
      component->endLife();
      component->subscriptions_.clear();
    }
    node.endLife();
  }
  if (parent_) {
    std::erase(parent_->children_, this);
    engine_.gone_.emplace_back(this);
  }
}

void Node::clear() {
  rescueKept();
  for (Node* child : std::vector<Node*>(children_)) child->destroy();
}

Node& Node::clone() const {
  Node& copy = blueprint ? build(*parent_, blueprint, false) : parent_->addChild(name);
  copy.position = position;
  copy.depth = depth;
  copy.rotation = rotation;
  copy.scale = scale;
  copy.resize(size_);
  copy.setActive(active_);
  return copy;
}

void Node::resize(Vec2 size) {
  Vec2 grown = size - size_;
  if (grown == Vec2{}) return;
  size_ = size;
  for (Node* child : children_) {
    Vec2 held{lerp(child->anchorLow.x, child->anchorHigh.x, child->pivot.x),
              lerp(child->anchorLow.y, child->anchorHigh.y, child->pivot.y)};
    child->position += (held - pivot) * grown;
    if (child->anchorLow != child->anchorHigh)
      child->resize(child->size_ + (child->anchorHigh - child->anchorLow) * grown);
  }
}

Placement Node::onCanvas() const { return parent_ ? parent_->onCanvas() * placement() : placement(); }

void Node::setCanvasPosition(Vec2 point) {
  Placement outer = parent_->onCanvas();
  if (outer.determinant() != 0) position = outer.back(point);
}

bool Node::runsOnRealTime() const {
  for (const Node* node = this; node; node = node->parent_)
    if (node->runsInRealTime) return true;
  return false;
}

void Node::draw(Painter& painter, const Placement& parent, float inherited) {
  float seen = inherited * opacity * dim;
  if (!shown_ || seen <= 0 || scale.x == 0 || scale.y == 0) return;
  Placement at = parent * Placement::of(position, rotation, scale * squeeze);
  for (auto& component : components_) component->draw(painter, at, seen);
  if (children_.empty()) return;

  if (clips) {
    Vec2 low = at({box().x, box().y}), high = at({box().x + size_.x, box().y + size_.y});
    painter.pushClip({std::min(low.x, high.x), std::min(low.y, high.y), std::abs(high.x - low.x),
                      std::abs(high.y - low.y)});
  }
  if (drawsByDepth)
    std::stable_sort(children_.begin(), children_.end(),
                     [](const Node* a, const Node* b) { return a->depth > b->depth; });
  for (Node* child : children_) child->draw(painter, at, seen);
  if (clips) painter.popClip();
}
