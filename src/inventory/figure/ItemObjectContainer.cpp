/*
 * Finds the look of a kind by its name in one wardrobe asset, and derives from it the materials
 * and the icon. Reading the asset also checks that each model's shapes name parts that figures
 * have.
 */
#include "inventory/figure/ItemObjectContainer.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/data/tables/ContentCheck.h"
#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"

namespace InventorySystem {

REGISTER(ItemObjectContainer)

std::vector<Material> ItemObject::Materials() const {
    std::vector<Material> materials = Model->materials;
    // Works on a copy, so the shared model keeps its colours. With two colours and three materials
    // the third stays as it is, and surplus colours are ignored.
    for (size_t i = 0; i < std::min(materials.size(), Colours.size()); i++) materials[i].colour = Colours[i];
    return materials;
}

Sprite ItemObject::Icon() const {
    std::string words = Model->Key();
    // Hands are too far apart to show both.
    if (std::ranges::all_of(Model->shapes, [](const Shape& shape) { return shape.part == "Forearm"; }))
        words += '~';
    // The colours are part of the words, so that one model in two colourings gives two different
    // icons.
    for (const Colour& colour : Colours) words += ToText(colour);
    return std::string_view(words);
}

/// What has no place on people would never be seen. An arm or a leg is one of two, or mirrored.
void ItemObjectContainer::Read(const Json& content, DataReader& reader) {
    // Has to come first, as the loop below goes through the Items that it fills.
    Asset::Read(content, reader);
    const auto hasPlace = [](const Shape& shape) {
        constexpr std::string_view places[] = {"Hips",    "Torso",    "Head",        "Eyes",
                                               "ArmLeft", "ArmRight", "ForearmLeft", "ForearmRight",
                                               "LegLeft", "LegRight"};
        // A mirrored "Arm" passes because there is an "ArmLeft"; an unmirrored "Arm" doesn't.
        return std::ranges::count(places, shape.part) > 0 ||
               (shape.mirrored && std::ranges::count(places, shape.part + "Left") > 0);
    };
    for (const auto& [key, item] : Items) {
        if (!item.Model) continue;
        // Stops at the first such shape, so an item gets one message at a time.
        const auto lost = std::ranges::find_if_not(item.Model->shapes, hasPlace);
        if (lost != item.Model->shapes.end())
            ContentCheck(content, reader)
                .That(false, "Items/" + key,
                      fmt::format("people have no \"{}\" for {}", lost->part, item.Model->Key()));
    }
}

const ItemObjectContainer* ItemObjectContainer::Instance() {
    return Assets::Load<ItemObjectContainer>("driver/Wardrobe").get();
}

const ItemObject* ItemObjectContainer::GetItemObjectByTypeKey(std::string_view typeKey) const {
    for (const auto& [key, item] : Items) {
        // An entry without a model counts as no look, so callers may use Model unchecked.
        if (key == typeKey) return item.Model ? &item : nullptr;
    }
    return nullptr;
}

}  // namespace InventorySystem
