#include "inventory/figure/ItemObjectContainer.h"

#include <algorithm>

#include "platform/assets/Assets.h"
#include "platform/data/Registry.h"

namespace InventorySystem {

REGISTER(ItemObjectContainer)

std::vector<Material> ItemObject::Materials() const {
    std::vector<Material> materials = Model->materials;
    for (size_t i = 0; i < std::min(materials.size(), Colours.size()); i++) materials[i].colour = Colours[i];
    return materials;
}

Sprite ItemObject::Icon() const {
    std::string words = Model->Key();
    // Hands are too far apart to show both.
    if (std::ranges::all_of(Model->shapes, [](const Shape& shape) { return shape.part == "Forearm"; }))
        words += '~';
    for (const Colour& colour : Colours) words += ToText(colour);
    return std::string_view(words);
}

const ItemObjectContainer* ItemObjectContainer::Instance() {
    return Assets::Load<ItemObjectContainer>("driver/Wardrobe").get();
}

const ItemObject* ItemObjectContainer::GetItemObjectByTypeKey(std::string_view typeKey) const {
    for (const auto& [key, item] : Items) {
        if (key == typeKey) return item.Model ? &item : nullptr;
    }
    return nullptr;
}

}  // namespace InventorySystem
