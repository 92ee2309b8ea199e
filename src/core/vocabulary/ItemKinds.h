#pragma once
#include <compare>
#include <optional>
#include <string>
#include <string_view>

#include "core/vocabulary/Items.h"
#include "platform/data/ValueFormat.h"

namespace InventorySystem {

/// Which thing of which tab. Tables and content call it by its name, "Outfit12"; saves hold the tab and the
/// number, which counts from 0.
struct ItemKind {
    ItemType tab{};
    int value = 0;

    /// None when there is no such thing: every tab has its own prefix and number of things.
    static std::optional<ItemKind> Named(std::string_view name);
    /// Empty when the tab has no such thing.
    std::string Name() const;

    auto operator<=>(const ItemKind&) const = default;
};

}  // namespace InventorySystem

template <>
struct ValueFormat<InventorySystem::ItemKind> {
    static constexpr auto expected = "a thing for the driver, such as \"Hat3\"";
    static bool Read(const Json& from, InventorySystem::ItemKind& to);
    static void Write(JsonWriter& to, const InventorySystem::ItemKind& value);
};
