// An event with its subscribers. They are called in the order of subscription, without those that left
// meanwhile; who subscribes during a raise hears from the next one on.
#pragma once

#include <deque>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

#include "base/Log.h"
#include "base/Types.h"

// Ends its subscription when it is destroyed.
class Subscription {
 public:
  Subscription() = default;
  Subscription(Subscription&& other) noexcept : end_(std::exchange(other.end_, nullptr)) {}
  Subscription& operator=(Subscription&& other) noexcept {
    if (this != &other) {
      end();
      end_ = std::exchange(other.end_, nullptr);
    }
    return *this;
  }
  ~Subscription() { end(); }

  void end() {
    if (auto call = std::exchange(end_, nullptr)) call();
  }

 private:
  template <class...>
  friend class Event;
  explicit Subscription(std::function<void()> end) : end_(std::move(end)) {}
  std::function<void()> end_;
};

template <class... Args>
class Event {
 public:
  using Handler = std::function<void(Args...)>;

  Event() = default;
  Event(const Event&) {}  // nobody listens to a copy
  Event& operator=(const Event&) { return *this; }

  [[nodiscard]] Subscription subscribe(Handler handler) {
    uint64 id = ++state_->lastId;
    state_->slots.push_back({id, std::move(handler)});
    return Subscription([weak = std::weak_ptr<State>(state_), id] {
      if (auto state = weak.lock()) state->remove(id);
    });
  }

  void operator()(Args... args) const {
    std::shared_ptr<State> state = state_;
    uint64 last = state->lastId;
    ++state->raising;
    for (std::size_t i = 0; i < state->slots.size() && state->slots[i].id <= last; ++i) {
      Slot& slot = state->slots[i];
      if (!slot.live) continue;
      try {
        slot.handler(args...);
      } catch (const std::exception& error) {
        logError("event handler: {}", error.what());
      }
    }
    if (--state->raising == 0) state->sweep();
  }

  // From now on nobody listens.
  void clear() { state_ = std::make_shared<State>(); }

  bool heard() const {
    for (const Slot& slot : state_->slots)
      if (slot.live) return true;
    return false;
  }

 private:
  struct Slot {
    uint64 id;
    Handler handler;
    bool live = true;
  };
  struct State {
    std::deque<Slot> slots;  // a deque: subscribing during a raise must not move the running handler
    uint64 lastId = 0;
    int raising = 0;
    bool left = false;

    void remove(uint64 id) {
      for (Slot& slot : slots)
        if (slot.id == id) slot.live = false;
      left = true;
      if (raising == 0) sweep();
    }
    void sweep() {
      if (!std::exchange(left, false)) return;
      std::erase_if(slots, [](const Slot& slot) { return !slot.live; });
    }
  };
  std::shared_ptr<State> state_ = std::make_shared<State>();
};
