// Living is the base of all objects that a Weak reference can point to. When such an object is destroyed, the
// Weak references to it become empty.
#pragma once

#include <memory>

class Living {
 public:
  Living() = default;
  Living(const Living&) = delete;
  virtual ~Living() { endLife(); }

  // False as soon as the object is destroyed, even if its memory is kept until the end of the frame.
  bool alive() const { return *alive_; }

 protected:
  void endLife() { *alive_ = false; }

 private:
  template <class>
  friend class Weak;
  std::shared_ptr<bool> alive_ = std::make_shared<bool>(true);
};

template <class T>
class Weak {
 public:
  Weak() = default;
  Weak(std::nullptr_t) {}
  Weak(T* thing) : thing_(thing), alive_(thing ? static_cast<const Living*>(thing)->alive_ : nullptr) {}
  template <class Other>
  Weak(const Weak<Other>& other) : Weak(other.get()) {}

  T* get() const { return alive_ && *alive_ ? thing_ : nullptr; }
  explicit operator bool() const { return get() != nullptr; }
  T* operator->() const { return get(); }
  T& operator*() const { return *get(); }
  friend bool operator==(const Weak& a, const Weak& b) { return a.get() == b.get(); }
  friend bool operator==(const Weak& a, const T* b) { return a.get() == b; }

 private:
  T* thing_ = nullptr;
  std::shared_ptr<bool> alive_;
};
