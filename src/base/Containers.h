// Containers of records. An empty one can be absent or present; both read as empty. It is absent until it is
// filled or made present, and one that was emptied stays present.
#pragma once

#include <algorithm>
#include <memory>
#include <unordered_map>
#include <utility>
#include <vector>

#include "base/Types.h"

// A record that others refer to: collections hold it by reference, null included.
template <class T>
using Ref = std::shared_ptr<T>;

template <class T>
class Sequence : public std::vector<T> {
 public:
  using std::vector<T>::vector;
  Sequence() = default;
  Sequence(const Sequence& other) : std::vector<T>(other), present_(!other.absent()) {}
  Sequence(Sequence&& other) = default;
  Sequence& operator=(const Sequence& other) { return *this = Sequence(other); }
  Sequence& operator=(Sequence&& other) = default;

  bool absent() const { return !present_ && this->capacity() == 0; }
  void makePresent() { present_ = true; }

 private:
  bool present_ = false;
};

// The two travel in different forms: a list grows, an array has a fixed number of places.
template <class T>
struct List : Sequence<T> {
  using Sequence<T>::Sequence;
};
template <class T>
struct Array : Sequence<T> {
  using Sequence<T>::Sequence;
};

// A map that keeps the order in which its keys came. Entries move when it changes: hold what a Ref points to,
// not the place in the map.
template <class K, class V>
class Map {
 public:
  struct Entry {
    K key;
    V value;
  };
  using iterator = typename std::vector<Entry>::iterator;
  using const_iterator = typename std::vector<Entry>::const_iterator;

  Map() = default;
  // No two entries may have one key.
  explicit Map(std::vector<Entry> entries) : entries_(std::move(entries)), present_(true) {}

  iterator begin() { return entries_.begin(); }
  iterator end() { return entries_.end(); }
  const_iterator begin() const { return entries_.begin(); }
  const_iterator end() const { return entries_.end(); }
  std::size_t size() const { return entries_.size(); }
  bool empty() const { return entries_.empty(); }

  bool absent() const { return entries_.empty() && !present_; }
  void makePresent() { present_ = true; }
  // Whether it held entries and holds none: that shows on the wire.
  bool emptied() const { return entries_.empty() && filled_; }
  void makeEmptied() { *this = Map(), present_ = filled_ = true; }
  void reserve(std::size_t count) { entries_.reserve(count); }

  V* find(const K& key) { return const_cast<V*>(std::as_const(*this).find(key)); }
  const V* find(const K& key) const {
    std::size_t at = position(key);
    return at == none ? nullptr : &entries_[at].value;
  }
  bool contains(const K& key) const { return position(key) != none; }

  // The value of the key, made when missing.
  V& operator[](const K& key) {
    std::size_t at = position(key);
    if (at != none) return entries_[at].value;
    entries_.push_back({key, V{}});
    if (!index_.empty()) index_.emplace(key, entries_.size() - 1);
    return entries_.back().value;
  }

  bool erase(const K& key) {
    std::size_t at = position(key);
    if (at == none) return false;
    present_ = filled_ = true;
    entries_.erase(entries_.begin() + static_cast<std::ptrdiff_t>(at));
    index_.clear();
    return true;
  }

  void clear() {
    if (!entries_.empty()) present_ = filled_ = true;
    entries_.clear();
    index_.clear();
  }

 private:
  static constexpr std::size_t none = static_cast<std::size_t>(-1);
  static constexpr std::size_t indexedFrom = 24;  // below this, looking through all entries is faster

  std::size_t position(const K& key) const {
    if (entries_.size() < indexedFrom) {
      for (std::size_t i = 0; i < entries_.size(); ++i)
        if (entries_[i].key == key) return i;
      return none;
    }
    if (index_.empty())
      for (std::size_t i = 0; i < entries_.size(); ++i) index_.emplace(entries_[i].key, i);
    auto found = index_.find(key);
    return found == index_.end() ? none : found->second;
  }

  std::vector<Entry> entries_;
  mutable std::unordered_map<K, std::size_t> index_;
  bool present_ = false;
  bool filled_ = false;
};
