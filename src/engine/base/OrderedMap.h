// A map that keeps the order in which its keys came, for tables and saved records whose order players or
// files see. Look-up walks the entries: meant for tens of them.
#pragma once

#include <algorithm>
#include <stdexcept>
#include <utility>
#include <vector>

namespace Engine {

template <class K, class V>
class OrderedMap {
public:
    using key_type = K;
    using mapped_type = V;
    using value_type = std::pair<K, V>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> entries) {
        for (const auto& [key, value] : entries) insert_or_assign(key, value);
    }

    auto begin() { return entries_.begin(); }
    auto end() { return entries_.end(); }
    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }
    size_t size() const { return entries_.size(); }
    bool empty() const { return entries_.empty(); }
    void clear() { entries_.clear(); }

    auto find(const K& key) {
        return std::find_if(begin(), end(), [&](auto& entry) { return entry.first == key; });
    }
    auto find(const K& key) const {
        return std::find_if(begin(), end(), [&](auto& entry) { return entry.first == key; });
    }
    bool contains(const K& key) const { return find(key) != end(); }

    // Made new, at the end, when the key is not there.
    V& operator[](const K& key) {
        auto found = find(key);
        return found != end() ? found->second : entries_.emplace_back(key, V()).second;
    }
    const V& at(const K& key) const {
        auto found = find(key);
        if (found == end()) throw std::out_of_range("OrderedMap: no such key");
        return found->second;
    }
    void insert_or_assign(K key, V value) {
        auto found = find(key);
        if (found != end()) {
            found->second = std::move(value);
        } else {
            entries_.emplace_back(std::move(key), std::move(value));
        }
    }
    bool erase(const K& key) {
        auto found = find(key);
        if (found == end()) return false;
        entries_.erase(found);
        return true;
    }

    bool operator==(const OrderedMap&) const = default;

private:
    std::vector<value_type> entries_;
};

}  // namespace Engine
