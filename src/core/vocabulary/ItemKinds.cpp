/*
 * Converts driver items between the names in content and a tab with a number. `Named` and `Name`
 * share one table of prefixes and counts, and `ValueFormat` reads and writes JSON through them.
 */
#include "core/vocabulary/ItemKinds.h"

#include <charconv>

#include "platform/data/Json.h"
#include "platform/data/JsonWriter.h"

namespace InventorySystem {

namespace {
// The order must follow `ItemType`, because the tab's number is the index here.
struct Tab {
    std::string_view prefix;
    int count;
};
/// By `ItemType`.
constexpr Tab tabs[] = {{"Hat", 24},    {"Outfit", 29}, {"Accessory", 27},
                        {"Gloves", 24}, {"Shoes", 29},  {"Charm", 20}};
}  // namespace

std::optional<ItemKind> ItemKind::Named(std::string_view name) {
    for (int tab = 0; tab < static_cast<int>(std::size(tabs)); tab++) {
        if (!name.starts_with(tabs[tab].prefix)) continue;
        int number = 0;
        std::from_chars(name.data() + tabs[tab].prefix.size(), name.data() + name.size(), number);
        const ItemKind kind{static_cast<ItemType>(tab), number - 1};
        // Writing the kind back checks the whole input: "Hat3" becomes number 2 and returns as
        // "Hat3", while "Hat03", "Hat3x" and "Hat25" don't match and are refused.
        if (kind.Name() == name) return kind;
    }
    return {};
}

std::string ItemKind::Name() const {
    const auto index = static_cast<size_t>(tab);
    if (index >= std::size(tabs) || value < 0 || value >= tabs[index].count) return {};
    return std::string(tabs[index].prefix) + std::to_string(value + 1);
}

}  // namespace InventorySystem

using InventorySystem::ItemKind;

bool ValueFormat<ItemKind>::Read(const Json& from, ItemKind& to) {
    // Without a valid name `to` keeps its old value.
    const std::optional<ItemKind> kind = from.AsText() ? ItemKind::Named(*from.AsText()) : std::nullopt;
    if (kind) to = *kind;
    return kind.has_value();
}
void ValueFormat<ItemKind>::Write(JsonWriter& to, const ItemKind& value) { to.Value(value.Name()); }
