// An event with its subscribers. Raising it calls them in the order of subscription. A subscriber that ends
// its subscription during the raise isn't called any more; one that subscribes during the raise is called
// from the next time on.
//
// Widely included headers declare some hundred events. So everything that doesn't depend on the arguments is
// compiled once, in Event.cpp.
#pragma once

#include <functional>
#include <memory>
#include <tuple>
#include <utility>

#include "base/Log.h"
#include "base/Types.h"

struct Subscribers;

// Keeps a handler subscribed to an event until this object is destroyed.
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
  AnyEvent(const AnyEvent&);  // a copy has no subscribers
  AnyEvent& operator=(const AnyEvent&) { return *this; }
  ~AnyEvent();

  void clear();  // ends all subscriptions, from the next raise on
  bool hasListeners() const;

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
