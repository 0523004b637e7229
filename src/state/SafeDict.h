#pragma once
#include <unordered_map>

// A map that answers a missing key with 0, false, an empty text or none, and does not add it.
template <class K, class V>
class SafeDict : public std::unordered_map<K, V> {
 public:
  using std::unordered_map<K, V>::unordered_map;
  const V operator[](const K& key) const {  // const: what is assigned to it would be lost
    auto it = this->find(key);
    return it == this->end() ? V() : it->second;
  }
  void Set(const K& key, V value) { this->insert_or_assign(key, std::move(value)); }
};
