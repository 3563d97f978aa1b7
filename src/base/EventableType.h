// A value that raises an event before and after it is replaced.
#pragma once

#include <utility>
#include <vector>

#include "base/Event.h"

template <class T>
class EventableType {
 public:
  using Handler = std::function<void(const T&)>;

  EventableType() = default;
  EventableType(T value) : value_(std::move(value)) {}

  const T& Value() const { return value_; }
  const T& OldValue() const { return old_; }
  operator const T&() const { return value_; }

  Event<const T&> OnChangedBefore, OnChangedAfter;

  // Subscribes the handler until ClearEvent() is called. Does nothing if `owner` has already subscribed.
  void AddChangedBeforeEvent(const void* owner, Handler handler) {
    add(OnChangedBefore, before_, owner, handler);
  }
  void AddChangedAfterEvent(const void* owner, Handler handler) {
    add(OnChangedAfter, after_, owner, handler);
  }

  // Replaces the value and raises both events, even if the new value is equal.
  void Dirty(T value) {
    old_ = value_;
    OnChangedBefore(old_);
    value_ = std::move(value);
    OnChangedAfter(value_);
  }

  void ClearEvent() {
    before_.clear();
    after_.clear();
    OnChangedBefore.clear();
    OnChangedAfter.clear();
  }

 private:
  using Owners = std::vector<std::pair<const void*, Subscription>>;

  static void add(Event<const T&>& event, Owners& owners, const void* owner, Handler& handler) {
    for (const auto& known : owners)
      if (known.first == owner) return;
    owners.emplace_back(owner, event.subscribe(std::move(handler)));
  }

  T value_{}, old_{};
  Owners before_, after_;
};
