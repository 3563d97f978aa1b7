// Ready-made objects, a pool for each template that has one: see `pool` in engine/Templates.h. A pool never
// grows: while it is empty, nobody gets anything.
//
//   if (Lease effect = ObjectPool::Instance->GetObject("UIEffect/MagicEnchantRed", icon.node())) {
//     effect->position = {0, 20};
//     effect.endAfter(1.2).endWhenHidden();
//   }
//
// An object goes home once for each time it was handed out: when its lease ends, or when a parent of it is
// destroyed. It comes back from the pool where its template has put it.
#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>

#include "app/SingletonObject.h"

class ObjectPoolTag;

// A pooled object in use. Copies stand for the same use; once that is over, all of them are empty.
class Lease {
 public:
  Lease() = default;

  Node* get() const;
  Node* operator->() const { return get(); }
  Node& operator*() const { return *get(); }
  explicit operator bool() const { return get() != nullptr; }

  void end();
  Lease& endAfter(double seconds);  // of game time, at the earliest in the next frame
  Lease& endWhenHidden();           // with whatever it hangs under

 private:
  friend class ObjectPool;
  explicit Lease(ObjectPoolTag& tag);
  Weak<ObjectPoolTag> tag_;
  uint32 use_ = 0;
};

class ObjectPool : public SingletonObject<ObjectPool> {
 public:
  // Fills the pool of a template up to so many idle objects, a few in each frame, beside all other pools.
  void CreatePool(const std::string& address, int capacity, std::function<void()> createCompleted = {},
                  int perFrame = 1);
  void DeletePool(std::string_view address);

  // The object that has been idle for longest, as last child of the parent, shown. `autoSetZeroScale` turns a
  // scale of 0 into 1 and a negative one around.
  Lease GetObject(std::string_view address, Node& parent, bool autoSetZeroScale = false);
  // For whoever has the object but not its lease; others than pooled objects in use are left alone.
  void ReleaseObject(Node* object);
  void ReleaseObject(Node* object, double delay);

  bool ContainsPool(std::string_view address) const { return pools_.contains(address); }
  int GetPoolCount(std::string_view address) const;  // idle ones

  void Init() override;
  void Release() override;
  void frame() override;

 private:
  friend class Lease;
  using Pool = std::deque<Weak<ObjectPoolTag>>;
  struct Due {
    Lease lease;
    double seconds;  // left, in the time that the object runs in
    double since;
  };
  Routine fill(std::string address, int count, int perFrame, std::function<void()> completed);

  std::map<std::string, Pool, std::less<>> pools_;
  std::vector<Due> due_;
  Node* home_ = nullptr;  // never shown, so that idle objects cost nothing
};
