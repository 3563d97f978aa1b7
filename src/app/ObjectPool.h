// Ready-made objects, a pool for each template that has one: see `pool` in engine/Templates.h. A pool never
// grows by itself: while it is empty, GetObject() returns an empty lease.
//
//   if (Lease effect = ObjectPool::Instance->GetObject("UIEffect/MagicEnchantRed", icon.node())) {
//     effect->position = {0, 20};
//     effect.endAfter(1.2).endWhenHidden();
//   }
//
// An object returns to its pool exactly once for each use: when its lease ends, or when one of its parents is
// destroyed. Each use begins with the position, scale and rotation from the object's template.
#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>

#include "app/SingletonObject.h"

class ObjectPoolTag;

// A pooled object in use. When the use ends, all copies of its lease become empty.
class Lease {
 public:
  Lease() = default;

  Node* get() const;
  Node* operator->() const { return get(); }
  Node& operator*() const { return *get(); }
  explicit operator bool() const { return get() != nullptr; }

  void end();
  Lease& endAfter(double seconds);  // in the next frame at the earliest; real time on Canvas Top
  Lease& endWhenHidden();           // when it or one of its parents is hidden

 private:
  friend class ObjectPool;
  explicit Lease(ObjectPoolTag& tag);
  Weak<ObjectPoolTag> tag_;
  uint32 use_ = 0;
};

class ObjectPool : public SingletonObject<ObjectPool> {
 public:
  // Creates a pool, or fills an existing one, until it has `capacity` idle objects. Makes `perFrame` objects
  // in each frame. Several pools are filled at the same time.
  void CreatePool(const std::string& address, int capacity, std::function<void()> createCompleted = {},
                  int perFrame = 1);
  void DeletePool(std::string_view address);

  // Returns the object that has been idle for longest, shown as the parent's last child. `autoSetZeroScale`
  // changes a scale of 0 to 1 and a negative one to positive.
  Lease GetObject(std::string_view address, Node& parent, bool autoSetZeroScale = false);
  // Ends the use of an object, for code that doesn't have its lease. Ignores nodes that aren't pooled objects
  // in use.
  void ReleaseObject(Node* object);
  void ReleaseObject(Node* object, double delay);

  bool ContainsPool(std::string_view address) const { return pools_.contains(address); }
  int GetPoolCount(std::string_view address) const;  // number of idle objects

  void Init() override;
  void Release() override;
  void frame() override;

 private:
  friend class Lease;
  using Pool = std::deque<Weak<ObjectPoolTag>>;
  struct Due {
    Lease lease;
    double seconds;  // seconds left: real time on Canvas Top, otherwise game time
    double since;
  };
  Routine fill(std::string address, int count, int perFrame, std::function<void()> completed);

  std::map<std::string, Pool, std::less<>> pools_;
  std::vector<Due> due_;
  Node* home_ = nullptr;  // parent of the idle objects; never shown, so they cost nothing
};
