#pragma once
#include <vector>

#include "platform/data/OrderedMap.h"
#include "platform/objects/Ref.h"

/// Adds what the list does not hold yet.
template <class T>
void AddIfNew(std::vector<T>& list, const std::type_identity_t<T>& item) {
    for (const T& each : list) {
        if (each == item) return;
    }
    list.push_back(item);
}

/// A copy of every element, as its own `Clone` makes it.
template <class T>
std::vector<T> Clone(const std::vector<T>& list) {
    std::vector<T> copies;
    copies.reserve(list.size());
    for (const T& each : list) copies.push_back(each.Clone());
    return copies;
}

/// Forgets what has been destroyed.
template <class K, class T>
void RemoveMissingReferences(OrderedMap<K, Ref<T>>& map) {
    for (size_t i = map.Count(); i-- > 0;) {
        const auto& [key, object] = map.At(i);
        if (!object) map.Erase(K(key));
    }
}
