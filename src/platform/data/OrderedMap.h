#pragma once
#include <initializer_list>
#include <memory>
#include <utility>
#include <vector>

#include "platform/data/Type.h"

/// A map that keeps the order in which its keys came, since game rules go by the order in content and saves.
/// Finding is quick also among thousands, and values stay in their place while others come and go.
template <class K, class V>
class OrderedMap {
public:
    using Entry = std::pair<const K, V>;
    /// Texts are looked up without making a `std::string`.
    using Lookup = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, const K&>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> list) {
        for (const Entry& entry : list) (*this)[entry.first] = entry.second;
    }
    OrderedMap(const OrderedMap& other) { *this = other; }
    OrderedMap(OrderedMap&&) noexcept = default;
    OrderedMap& operator=(const OrderedMap& other) {
        if (this == &other) return *this;
        Clear();
        for (const Entry& entry : other) (*this)[entry.first] = entry.second;
        return *this;
    }
    OrderedMap& operator=(OrderedMap&&) noexcept = default;

    size_t Count() const { return entries.size(); }
    bool IsEmpty() const { return entries.empty(); }
    bool Contains(Lookup key) const { return Find(key); }
    /// None when there is no such key.
    V* Find(Lookup key) {
        const size_t place = PlaceOf(key);
        return Holds(place, key) ? &byKey[place]->second : nullptr;
    }
    const V* Find(Lookup key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    /// An empty value when there is no such key.
    const V& Get(Lookup key) const {
        static const V& empty = *new V{};
        const V* found = Find(key);
        return found ? *found : empty;
    }
    /// A new key comes last, with an empty value.
    V& operator[](Lookup key) {
        const size_t place = PlaceOf(key);
        if (!Holds(place, key)) {
            entries.push_back(
                std::make_unique<Entry>(std::piecewise_construct, std::forward_as_tuple(key), std::tuple()));
            byKey.insert(byKey.begin() + place, entries.back().get());
        }
        return byKey[place]->second;
    }
    /// Answers whether it was there.
    bool Erase(Lookup key) {
        const size_t place = PlaceOf(key);
        if (!Holds(place, key)) return false;
        auto entry = entries.begin();
        while (entry->get() != byKey[place]) ++entry;
        byKey.erase(byKey.begin() + place);
        entries.erase(entry);
        return true;
    }
    void Clear() {
        byKey.clear();
        entries.clear();
    }
    /// The entry that came as number `index`, from 0.
    Entry& At(size_t index) { return *entries[index]; }
    const Entry& At(size_t index) const { return *entries[index]; }

    // `for (auto& [key, value] : map)`

    template <class E>
    struct Iterator {
        const std::unique_ptr<Entry>* place;
        E& operator*() const { return **place; }
        Iterator& operator++() {
            ++place;
            return *this;
        }
        bool operator==(const Iterator&) const = default;
    };
    Iterator<Entry> begin() { return {entries.data()}; }
    Iterator<Entry> end() { return {entries.data() + entries.size()}; }
    Iterator<const Entry> begin() const { return {entries.data()}; }
    Iterator<const Entry> end() const { return {entries.data() + entries.size()}; }

private:
    /// In `byKey`: where the key is, or would be.
    size_t PlaceOf(Lookup key) const {
        size_t begin = 0, end = byKey.size();
        while (begin < end) {
            const size_t middle = (begin + end) / 2;
            if (byKey[middle]->first < key) {
                begin = middle + 1;
            } else {
                end = middle;
            }
        }
        return begin;
    }
    bool Holds(size_t place, Lookup key) const { return place < byKey.size() && byKey[place]->first == key; }

    std::vector<std::unique_ptr<Entry>> entries;
    std::vector<Entry*> byKey;
};

template <class K, class V>
struct Description<OrderedMap<K, V>> {
    using Map = OrderedMap<K, V>;
    static constexpr MapAccess access = {
        .size = [](const void* map) { return static_cast<const Map*>(map)->Count(); },
        .clear = [](void* map) { static_cast<Map*>(map)->Clear(); },
        .keyAt = [](const void* map, size_t index) -> const void* {
            return &static_cast<const Map*>(map)->At(index).first;
        },
        .valueAt = [](void* map, size_t index) -> void* { return &static_cast<Map*>(map)->At(index).second; },
        .add = [](void* map, std::string_view key) -> void* {
            K read{};
            return ReadKey(key, typeOf<K>, &read) ? &(*static_cast<Map*>(map))[read] : nullptr;
        }};
    static constexpr Type Make() {
        return {.kind = Type::Kind::Map,
                .size = sizeof(Map),
                .info = &typeid(Map),
                .assign = AssignValue<Map>,
                .element = &typeOf<V>,
                .key = &typeOf<K>,
                .map = &access};
    }
};
