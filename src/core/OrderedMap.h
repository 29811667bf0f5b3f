#pragma once

// A dictionary that keeps the order in which its keys were added. What is stored or sent depends on that
// order, so neither std::map nor std::unordered_map will do. Replacing a value leaves it in its place. Some
// keys come from other players, so the index is a sorted map: in a hash map, keys made to collide would slow
// down every search.

#include <algorithm>
#include <initializer_list>
#include <map>
#include <utility>
#include <vector>

namespace velmora {

template <class Key, class Value>
class OrderedMap {
public:
    using Entry = std::pair<Key, Value>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> list) {
        for (const Entry& entry : list) (*this)[entry.first] = entry.second;
    }

    size_t Size() const { return entries.size(); }
    bool Empty() const { return entries.empty(); }
    void Clear() {
        entries.clear();
        places.clear();
    }

    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }
    /// Change values only, never keys.
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }

    bool Has(const Key& key) const { return Place(key) != kNowhere; }
    const Value* Find(const Key& key) const {
        const size_t place = Place(key);
        return place == kNowhere ? nullptr : &entries[place].second;
    }
    Value* Find(const Key& key) { return const_cast<Value*>(std::as_const(*this).Find(key)); }
    Value Get(const Key& key, Value fallback = {}) const {
        const Value* value = Find(key);
        return value ? *value : fallback;
    }

    /// Adds the key with an empty value when it is missing.
    Value& operator[](const Key& key) {
        const size_t place = Place(key);
        if (place != kNowhere) return entries[place].second;
        entries.emplace_back(key, Value{});
        if (!places.empty())
            places.emplace(key, entries.size() - 1);
        else if (entries.size() > kFewEntries)
            Index();
        return entries.back().second;
    }

    bool Remove(const Key& key) {
        const size_t place = Place(key);
        if (place == kNowhere) return false;
        entries.erase(entries.begin() + static_cast<std::ptrdiff_t>(place));
        places.clear();
        if (entries.size() > kFewEntries) Index();
        return true;
    }

    bool operator==(const OrderedMap& other) const { return entries == other.entries; }

private:
    // Up to this size a linear search is faster than the index.
    static constexpr size_t kFewEntries = 16, kNowhere = static_cast<size_t>(-1);

    size_t Place(const Key& key) const {
        if (!places.empty()) {
            const auto found = places.find(key);
            return found == places.end() ? kNowhere : found->second;
        }
        for (size_t i = 0; i < entries.size(); ++i)
            if (entries[i].first == key) return i;
        return kNowhere;
    }

    void Index() {
        for (size_t i = 0; i < entries.size(); ++i) places.emplace(entries[i].first, i);
    }

    std::vector<Entry> entries;
    std::map<Key, size_t> places;
};

/// Of all values.
template <class Key, class Number>
Number SumOf(const OrderedMap<Key, Number>& map) {
    Number sum = 0;
    for (const auto& [key, number] : map) sum += number;
    return sum;
}

}  // namespace velmora
