#include "base/Event.h"

#include <algorithm>
#include <deque>
#include <exception>

struct Subscribers {
  struct Slot {
    uint64 id;
    std::function<void(void*)> handler;
    bool live = true;
  };
  std::deque<Slot> slots;  // a deque: a new slot doesn't move the handler that is running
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
    if (std::exchange(left, false)) std::erase_if(slots, [](const Slot& slot) { return !slot.live; });
  }
};

Subscription::Subscription() = default;
Subscription::Subscription(Subscription&& other) noexcept = default;
Subscription::~Subscription() { end(); }

Subscription& Subscription::operator=(Subscription&& other) noexcept {
  if (this == &other) return *this;
  end();
  subscribers_ = std::move(other.subscribers_);
  id_ = other.id_;
  return *this;
}

void Subscription::end() {
  if (auto subscribers = std::exchange(subscribers_, {}).lock()) subscribers->remove(id_);
}

AnyEvent::AnyEvent() = default;
AnyEvent::AnyEvent(const AnyEvent&) {}
AnyEvent::~AnyEvent() = default;

void AnyEvent::clear() { subscribers_.reset(); }

bool AnyEvent::hasListeners() const {
  return subscribers_ && std::ranges::any_of(subscribers_->slots, &Subscribers::Slot::live);
}

Subscription AnyEvent::add(std::function<void(void*)> handler) {
  if (!subscribers_) subscribers_ = std::make_shared<Subscribers>();
  Subscription subscription;
  subscription.subscribers_ = subscribers_;
  subscription.id_ = ++subscribers_->lastId;
  subscribers_->slots.push_back({subscription.id_, std::move(handler)});
  return subscription;
}

void AnyEvent::raise(void* arguments) const {
  std::shared_ptr<Subscribers> all = subscribers_;  // a handler may destroy the event
  if (!all) return;
  uint64 last = all->lastId;
  ++all->raising;
  for (std::size_t i = 0; i < all->slots.size() && all->slots[i].id <= last; ++i) {
    if (!all->slots[i].live) continue;
    try {
      all->slots[i].handler(arguments);
    } catch (const std::exception& error) {
      logError("error in an event handler: {}", error.what());
    }
  }
  if (--all->raising == 0) all->sweep();
}
