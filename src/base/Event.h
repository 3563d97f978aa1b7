// An event with its subscribers. They are called in the order of subscription, without those that left
// meanwhile; who subscribes during a raise hears from the next one on.
//
// Some hundred events stand in headers that everybody includes, so all that doesn't depend on the arguments
// is compiled once, in Event.cpp.
#pragma once

#include <functional>
#include <memory>
#include <tuple>
#include <utility>

#include "base/Log.h"
#include "base/Types.h"

struct Subscribers;

// Ends its subscription when it is destroyed.
class Subscription {
 public:
  Subscription();
  Subscription(Subscription&& other) noexcept;
  Subscription& operator=(Subscription&& other) noexcept;
  ~Subscription();

  void end();

 private:
  friend class AnyEvent;
  std::weak_ptr<Subscribers> subscribers_;
  uint64 id_ = 0;
};

class AnyEvent {
 public:
  AnyEvent();
  AnyEvent(const AnyEvent&);  // nobody listens to a copy
  AnyEvent& operator=(const AnyEvent&) { return *this; }
  ~AnyEvent();

  void clear();  // from now on nobody listens
  bool heard() const;

 protected:
  Subscription add(std::function<void(void* arguments)> handler);
  void raise(void* arguments) const;

 private:
  std::shared_ptr<Subscribers> subscribers_;
};

template <class... Args>
class Event : public AnyEvent {
 public:
  using Handler = std::function<void(Args...)>;

  template <std::invocable<Args&...> Call>
  [[nodiscard]] Subscription subscribe(Call handler) {
    return add([handler = std::move(handler)](void* arguments) mutable {
      std::apply(handler, *static_cast<std::tuple<Args&...>*>(arguments));
    });
  }

  void operator()(Args... args) const {
    std::tuple<Args&...> arguments{args...};
    raise(&arguments);
  }
};
