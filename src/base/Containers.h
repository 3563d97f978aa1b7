// Containers for the fields of records. In messages, "empty" and "absent" differ; in code, both read as
// empty. A container is absent until it is filled or made present, and stays present when it is emptied.
#pragma once

#include <algorithm>
#include <bit>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "base/Types.h"

// A record that several places may share. Collections hold records this way, and the pointer may be null.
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

// Lists and arrays are written differently in messages: a list can grow, an array has a fixed length.
template <class T>
struct List : Sequence<T> {
  using Sequence<T>::Sequence;
};
template <class T>
struct Array : Sequence<T> {
  using Sequence<T>::Sequence;
};

// A map that keeps the order in which its keys were added. Entries move in memory when the map changes, so
// keep a Ref to a value, not its address in the map.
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
  // Makes `count` new entries. The caller must set their keys at once, each a different one.
  explicit Map(std::size_t count) : entries_(count) {}

  iterator begin() { return entries_.begin(); }
  iterator end() { return entries_.end(); }
  const_iterator begin() const { return entries_.begin(); }
  const_iterator end() const { return entries_.end(); }
  std::size_t size() const { return entries_.size(); }
  bool empty() const { return entries_.empty(); }

  bool absent() const { return empty() && past_ == Past::None; }
  void makePresent() { past_ = std::max(past_, Past::Present); }
  // Whether the map has lost all its entries. In messages, it differs from a map that never had any.
  bool emptied() const { return empty() && past_ == Past::Filled; }
  void makeEmptied() { clear(), past_ = Past::Filled; }
  void reserve(std::size_t count) { entries_.reserve(count); }

  V* find(const K& key) { return const_cast<V*>(std::as_const(*this).find(key)); }
  const V* find(const K& key) const {
    std::size_t at = position(key);
    return at == none ? nullptr : &entries_[at].value;
  }
  bool contains(const K& key) const { return position(key) != none; }

  // Returns the value of the key, and adds the key if it is missing.
  V& operator[](const K& key) {
    std::size_t at = position(key);
    if (at != none) return entries_[at].value;
    entries_.push_back({key, V{}});
    if (index_.size() < entries_.size() * 2)
      index_.clear();
    else
      addToIndex(entries_.size() - 1);
    return entries_.back().value;
  }

  bool erase(const K& key) {
    std::size_t at = position(key);
    if (at == none) return false;
    past_ = Past::Filled;
    entries_.erase(entries_.begin() + static_cast<std::ptrdiff_t>(at));
    index_.clear();
    return true;
  }

  void clear() {
    if (!empty()) past_ = Past::Filled;
    entries_.clear();
    index_.clear();
  }

 private:
  enum class Past : uint8 { None, Present, Filled };  // Filled: entries were removed
  static constexpr std::size_t none = static_cast<std::size_t>(-1);
  static constexpr std::size_t indexedFrom = 24;  // with fewer entries, comparing all keys is faster

  std::size_t position(const K& key) const {
    if (entries_.size() < indexedFrom) {
      for (std::size_t i = 0; i < entries_.size(); ++i)
        if (entries_[i].key == key) return i;
      return none;
    }
    if (index_.empty()) {
      index_.resize(std::bit_ceil(entries_.size() * 4));
      for (std::size_t i = 0; i < entries_.size(); ++i) addToIndex(i);
    }
    std::size_t at = place(key);
    while (index_[at] && !(entries_[index_[at] - 1].key == key)) at = next(at);
    return index_[at] ? index_[at] - 1 : none;
  }
  void addToIndex(std::size_t entry) const {
    std::size_t at = place(entries_[entry].key);
    while (index_[at]) at = next(at);
    index_[at] = static_cast<uint32>(entry + 1);
  }
  std::size_t place(const K& key) const {
    return (std::hash<K>()(key) * 0x9E3779B97F4A7C15 >> 32) & (index_.size() - 1);
  }
  std::size_t next(std::size_t at) const { return (at + 1) & (index_.size() - 1); }

  std::vector<Entry> entries_;
  mutable std::vector<uint32> index_;  // hash table of positions in entries_, plus 1; 0: free
  Past past_ = Past::None;
};
