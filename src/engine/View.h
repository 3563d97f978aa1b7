// Views are components that show the game's state. Their widgets and rows are declared once and found by
// name.
//
//   class UIGrowthArtifact : public View {
//     PARTS((Button, summonBtn1), (Label, drawCost1, "summonBtn1/Text_Value"))
//     ROW(ItemWiget, (Image, icon), (Label, name), (Button, actionBtn))
//     ROWS((ItemWiget, itemList))
//
//     void created() override {
//       summonBtn1->clicked = [this] { draw(1); };
//     }
//     void redraw() override {
//       itemList.fill(artifacts, [&](ItemWiget& row, const Artifact& artifact) {
//         row.name->setText(artifact.name);
//       });
//     }
//   };
//
// A part is the first node of that name below the component's node, or the node at the given path. If it is
// missing, template and path are logged, and an invisible widget replaces it.
#pragma once

#include <deque>
#include <string>
#include <type_traits>
#include <vector>

#include "base/Each.h"
#include "engine/Node.h"

class PartBase;

// The base class of views and rows. It finds their widgets in the template.
class PartHolder {
 public:
  void bindParts(Node& root);
  void bindToNothing(Node& unseen);

 private:
  friend class PartBase;
  std::vector<PartBase*> parts_;
};

class PartBase {
 public:
  PartBase(PartHolder& holder, const char* name, const char* path = nullptr) : name_(name), path_(path) {
    holder.parts_.push_back(this);
  }
  PartBase(const PartBase&) = delete;
  virtual ~PartBase() = default;

 private:
  friend class PartHolder;
  virtual bool bindTo(Node& node) = 0;  // returns false if the node has no such widget or rows
  virtual void bindToNothing(Node& unseen) = 0;
  const char* name_;
  const char* path_;
};

// A widget of the template, or with Part<Node> the node itself.
template <class T>
class Part : public PartBase {
 public:
  using PartBase::PartBase;
  T* operator->() const { return thing_; }
  T& operator*() const { return *thing_; }
  T* get() const { return thing_; }

 private:
  bool bindTo(Node& node) override {
    if constexpr (std::is_same_v<T, Node>)
      thing_ = &node;
    else
      thing_ = node.get<T>();
    return thing_;
  }
  void bindToNothing(Node& unseen) override {
    if constexpr (std::is_same_v<T, Node>)
      thing_ = &unseen;
    else
      thing_ = &unseen.add<T>();
    if constexpr (std::is_base_of_v<PartHolder, T>) thing_->PartHolder::bindToNothing(unseen);
  }
  T* thing_ = nullptr;
};

// One row of a list. Declare it with ROW.
class Row : public PartHolder {
 public:
  Node& node() const { return *node_; }

 private:
  template <class>
  friend class Rows;
  Node* node_ = nullptr;
};

// The rows of a list, which are children of the list's node. If there are too few rows, the first one is
// copied.
template <class RowType>
class Rows : public PartBase {
 public:
  using PartBase::PartBase;

  // Shows one row for each element and hides the rest.
  template <class List, class Fill>
  void fill(const List& elements, Fill fill) {
    std::size_t i = 0;
    for (const auto& element : elements) fill(row(i++), element);
    show(i);
  }
  template <class Fill>
  void fill(int count, Fill fill) {
    for (int i = 0; i < count; ++i) fill(row(static_cast<std::size_t>(i)), i);
    show(static_cast<std::size_t>(std::max(count, 0)));
  }

  RowType& operator[](std::size_t i) { return row(i); }
  std::size_t size() const { return rows_.size(); }  // all rows that exist, also hidden ones
  auto begin() { return rows_.begin(); }
  auto end() { return rows_.end(); }
  Node& node() const { return *list_; }

 private:
  bool bindTo(Node& node) override {
    list_ = &node;
    for (Node* child : node.children()) add(*child);
    return !rows_.empty();
  }
  void bindToNothing(Node& unseen) override {
    missing_ = true;
    list_ = &unseen;
    RowType& row = rows_.emplace_back();
    row.node_ = &unseen.addChild("Row");
    row.PartHolder::bindToNothing(*row.node_);
  }
  void add(Node& node) {
    RowType& row = rows_.emplace_back();
    row.node_ = &node;
    row.bindParts(node);
  }
  RowType& row(std::size_t i) {
    if (missing_) return rows_.front();
    while (rows_.size() <= i) add(rows_.front().node().clone());
    return rows_[i];
  }
  void show(std::size_t count) {
    for (std::size_t i = 0; i < rows_.size(); ++i) rows_[i].node().setActive(i < count);
  }

  Node* list_ = nullptr;
  bool missing_ = false;
  std::deque<RowType> rows_;  // a deque never moves its rows: handlers keep references to them
};

#define PART(Type, Name, ...) Part<Type> Name{*this, #Name __VA_OPT__(, ) __VA_ARGS__};
#define PARTS(...) EACH(PART, __VA_ARGS__)
#define ROW(Name, ...)      \
  struct Name : Row {       \
    EACH(PART, __VA_ARGS__) \
  };
#define ROW_LIST(Type, Name, ...) Rows<Type> Name{*this, #Name __VA_OPT__(, ) __VA_ARGS__};
#define ROWS(...) EACH(ROW_LIST, __VA_ARGS__)

class View : public Component, public PartHolder {
 public:
  // Call this when something that the view shows has changed. It is redrawn once, before the next frame is
  // drawn. A view that appears is redrawn in any case.
  void dirty() { dirty_ = true; }
  // Redraws all visible views before the next frame is drawn. The game calls this after each change of the
  // player's state and after each message from the server. If a view shows anything else, call its dirty()
  // when that changes.
  static void allDirty() { ++changes_; }
  static uint32 changes() { return changes_; }  // grows with each call of allDirty()
  template <class... Args>
  void redrawOn(Event<Args...>& event) {
    listen(event, [this] { dirty(); });
  }

  void bind() override { bindParts(node()); }
  void settle() final {
    bool appeared = std::exchange(appeared_, false);
    const bool changed = std::exchange(seen_, changes_) != changes_;
    if (std::exchange(dirty_, false) || appeared || changed) redraw();
  }

 protected:
  // Shows the current state. This function runs often, also while a finger is on the screen, so don't start
  // animations, scrolling or sounds here.
  virtual void redraw() {}

 private:
  inline static uint32 changes_ = 1;
  uint32 seen_ = 0;  // changes_ at the last redraw
  bool dirty_ = true;
};
